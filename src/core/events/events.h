#pragma once

#include "core/events/event_args.h"

#include <cstdint>
#include <string>
#include <utility>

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
struct ChangeFightPowerEvent : GameEvent<ChangeFightPowerEvent> {
    explicit ChangeFightPowerEvent(E_FightPowerChangeReason reason) : Reason(reason) {}

    E_FightPowerChangeReason Reason;
};

// The fight power is another one now.
struct FightPowerChangedEvent : GameEvent<FightPowerChangedEvent> {
    FightPowerChangedEvent(E_FightPowerChangeReason reason, int oldFP, int newFP)
        : Reason(reason)
        , OldFightPower(oldFP)
        , NewFightPower(newFP) {}

    E_FightPowerChangeReason Reason;
    int OldFightPower, NewFightPower;

    int ChangedValue() const { return NewFightPower - OldFightPower; }
};

struct ChapterUnlockEvent : GameEvent<ChapterUnlockEvent> {
    ChapterUnlockEvent(int newChapterId, int oldChapterId) : newChapterId(newChapterId), lastChapterId(oldChapterId) {}

    int newChapterId, lastChapterId;
};

// The hero's hit points have changed by so many.
struct EcsAddHeroHp : GameEvent<EcsAddHeroHp> {
    explicit EcsAddHeroHp(std::int64_t num) : Num(num) {}

    std::int64_t Num;
};

struct EcsPickItemEvent : GameEvent<EcsPickItemEvent> {
    EcsPickItemEvent(int itemId, std::int64_t num) : ItemId(itemId), Num(int(num)) {}

    int ItemId, Num;
};

// The result of a fight has reached the server only after the player had left it.
struct LateResultEvent : GameEvent<LateResultEvent> {};

struct UserLoginEvent : GameEvent<UserLoginEvent> {
    explicit UserLoginEvent(std::string uid) : UID(std::move(uid)) {}

    std::string UID;
};
