#pragma once

#include "shell/resources/game_cfg.h"

#include <functional>
#include <string>

namespace GameCfg {

inline bool CloseServer = false;
inline std::string StrCloseServerReason = "例行维护";

// Brings in the game's data, then calls. Without them the only way on is to quit, and so it is when the one who is
// called finds a cell that can't be read and throws a DataError.
void Init(std::function<void()> ac);

}
