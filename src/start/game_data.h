#pragma once

#include <functional>
#include <string>

namespace GameCfg {

inline bool isRelog = false; // a logout leads back to the login: the game's data are there already
inline bool CloseServer = false;
inline std::string StrCloseServerReason = "例行维护";

// Brings in the game's data, then calls. Without them the only way on is to quit.
void Init(std::function<void()> ac);

}
