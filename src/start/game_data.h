#pragma once

#include "shell/game_cfg.h"

#include <functional>
#include <string>

namespace GameCfg {

inline bool CloseServer = false;
inline std::string StrCloseServerReason = "例行维护";

// Brings in the game's data, then calls. Without them the only way on is to quit.
void Init(std::function<void()> ac);

}
