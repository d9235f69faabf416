/*
 * Keeps the life of a single buff: its birth, its repetition, its effect on a set of modifiers and
 * its end. The rules are read from the config row by tid each time, and a buff whose row is
 * missing has no effect and counts as finished and expired.
 */
#include "battle/stage/strength/ins_buff.h"

#include "config/rows/buffs.h"
#include "config/store.h"
#include "engine/clock.h"
#include "player/rules/predicates.h"

#include <algorithm>

static float now() { return float(Clock::sceneTime()); }

Ins_Buff Ins_Buff::of(const sm_buff& row) { return {1, row.id, row.BuffActionType(), now()}; }

const sm_buff* Ins_Buff::Mo() const { return GameConfigData::GetbuffMo(tid); }

float Ins_Buff::LiveTime() const { return now() - BornTime; }

Ins_Buff Ins_Buff::again() const {
    const sm_buff* row = Mo();
    const auto overlap = row ? row->BuffOverlapType() : E_BuffOverlapType::addtive_Max1;
    const bool lastsLonger = overlap == E_BuffOverlapType::addTime;
    const int layers = overlap == E_BuffOverlapType::addtive_Max1 ? 1 : overlapedLayers + 1;
    // With addTime the birth stays and the layers lengthen the life; otherwise the clock starts
    // again. The count and time of effects go back to 0.
    return {layers, tid, effectType, lastsLonger ? BornTime : now()};
}

void Ins_Buff::Effect(ECSAttrBuffInfo& set) const {
    const sm_buff* row = Mo();
    if (effectType != E_BuffEffectType::variable || !row) return;
    const sm_predicate* predicate = GameConfigData::GetpredicateMo(int(row->actionParam1));
    if (!predicate) return;
    // The predicate is added once per layer, up to the row's maximum.
    for (int i = std::min(overlapedLayers, row->MaxOverLapLayer()); i-- > 0;)
        PredicateAndBuffExtensions::AddBuffEffect(*predicate, set);
}

bool Ins_Buff::isFinish() const {
    const sm_buff* row = Mo();
    // An effectTimes below 1 sets no limit.
    return !row || (row->effectTimes >= 1 && effectedTimes > row->effectTimes);
}

bool Ins_Buff::isExpired() const {
    const sm_buff* row = Mo();
    if (!row) return true;
    const bool lastsLonger = row->BuffOverlapType() == E_BuffOverlapType::addTime;
    // For addTime, 5 seconds and 3 layers last 15 seconds from the first birth. A life of 0 or
    // less never runs out.
    const float life = row->lifeTime * float(lastsLonger ? overlapedLayers : 1);
    return life > 0 && LiveTime() > life;
}

ECSAttrBuffInfo PredicateAndBuffExtensions::Buffs(const OrderedMap<int, Ins_Buff>& buffs) {
    ECSAttrBuffInfo set;
    for (const auto& [id, buff] : buffs) buff.Effect(set);
    return set;
}
