#pragma once

#include "config/enums.h"
#include "core/ordered_map.h"
#include "player/rules/modifiers.h"

struct sm_buff;

// A buff that a fighter has for a while.
struct Ins_Buff {
    int overlapedLayers = 1, tid = 0;
    E_BuffEffectType effectType = E_BuffEffectType::none;
    float BornTime = 0; // game seconds of the scene, as all times here
    int effectedTimes = 0;
    float lastEffectTs = 0;

    static Ins_Buff of(const sm_buff& row);
    // The same buff once more: it lasts longer, begins anew or works more strongly, as its row says.
    Ins_Buff again() const;

    const sm_buff* Mo() const;
    float LiveTime() const;
    void Effect(ECSAttrBuffInfo& set) const;
    bool isFinish() const;
    bool isExpired() const;
    bool isFinishOrExpired() const { return isFinish() || isExpired(); }
};

namespace PredicateAndBuffExtensions {
ECSAttrBuffInfo Buffs(const OrderedMap<int, Ins_Buff>& buffs); // what they do together
}
