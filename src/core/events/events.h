#pragma once

#include <cstdint>
#include <string>

// What may have changed the player's fight power.
enum class E_FightPowerChangeReason {
    None,
    Hero_switch,
    Hero_strengthenStar,
    Equip_equiped,
    Equip_remove_equip,
    Equip_compose,
    Equip_downGradingQual,
    Equip_Upgrade,
    Equip_downGradingLevel,
    Gem_Set,
    Gem_Remove,
    Gem_Compose,
    Gem_XiLian,
    QiLing_UpLevel,
};

// A service has done something that may change the fight power. The player's data then compute it anew.
struct ChangeFightPowerEvent {
    E_FightPowerChangeReason Reason;
};

// The fight power is another one now.
struct FightPowerChangedEvent {
    E_FightPowerChangeReason Reason;
    int OldFightPower, NewFightPower;

    int ChangedValue() const { return NewFightPower - OldFightPower; }
};

struct ChapterUnlockEvent {
    int newChapterId, lastChapterId;
};

// The hero's hit points have changed by so many.
struct EcsAddHeroHp {
    std::int64_t Num;
};

struct EcsPickItemEvent {
    int ItemId, Num;
};

struct UserLoginEvent {
    std::string UID;
};
