#pragma once

#include "core/formats/json.h"

#include <string>
#include <string_view>

// What the client remembers on this device, in "Local.conf". Changes reach the file with `SaveLocalSettings`.
namespace GameCfg {

Json& LocalSettings();
void SaveLocalSettings();
void OnReload(); // reads the file anew at the next look

}

namespace LocalSettings {

// A key of the file; a value of another kind than asked for reads as the default.
template<class T> class Key {
public:
    constexpr Key(std::string_view name, T standard, bool saves = false)
        : name(name)
        , standard(standard)
        , saves(saves) {}
    operator T() const;
    const Key& operator=(const T& value) const;

private:
    std::string_view name;
    T standard;
    bool saves;
};

// The account of the last login.
std::string DefaultUserName();
void setDefaultUserName(std::string_view account);
std::string DisplayHeroUID();
void setDisplayHeroUID(std::string_view uid);

inline constexpr Key<bool> IsBeginAnimationPlayed{"BeginAnimationPlayed", false},
    IsAgreementChecked{"IsAgreementChecked", false};
inline constexpr Key<int> LoadingWinSmallTipsIndex{"LoadingWinSmallTipsIndex", 0}, MusicVolume{"MusicVolume", 50},
    EffectVolume{"EffectVolume", 50}, ArenasMapFlag_IsNewPlayer{"ArenasMapFlag", 0},
    PlayerImageBorderId{"PlayerImageBorderId", 0};

// In memory only.
inline int BattleComboCount = 0, MaxCombCount = 0;
inline float BattleRuntime = 0;

}

// What a player has done for the first time; saved at once.
namespace TapDbSwiches {
inline constexpr LocalSettings::Key<bool> FirstMove{"FirstMove", false, true}, FirstKill{"FirstKill", false, true},
    FirstGoto{"FirstGoto", false, true}, FirstLivePos{"FirstLivePos", false, true};
}
