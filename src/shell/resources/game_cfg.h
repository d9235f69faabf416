#pragma once

// The player's language and its texts.

#include <string>
#include <string_view>

enum class GameSeting_Language { zh, en, jp };

namespace GameCfg {

inline bool isRelog = false; // a logout leads back to the login: the game's data are there already

// Texts by key, in the player's language.
inline GameSeting_Language mySettingLanguage = GameSeting_Language::zh;

std::string GetStr(std::string_view tid); // empty for an unknown key, and before the game's data are there
bool CheckIsExistKey(std::string_view key);

}
