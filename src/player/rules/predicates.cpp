/*
 * Turns affix rows into modifiers and battle counters. Affixes with a constant effect go through
 * AddBuffEffect, which looks up the field for the action type and adds the numbers parsed from the
 * row. Affixes that answer to events become PredicateIns objects through Inss, and the second
 * Buffs later reads their counters. A fighter's full set therefore needs both overloads of Buffs,
 * as neither covers what the other adds.
 */
#include "player/rules/predicates.h"

#include "core/texts/str_parser.h"

using enum E_PredicateActionType;

// Shared by all instances made in the process: two copies of one affix have the same tid but
// different uids. The first uid is 0, so 0 doesn't mean "none".
static int lastUid = 0;

PredicateIns PredicateIns::From_sm(const sm_predicate& predicate) { return {lastUid++, predicate.id}; }

// What an action type adds its first number to.
static float ECSAttrBuffInfo::*changedBy(E_PredicateActionType action) {
    using Set = ECSAttrBuffInfo;
    switch (action) {
    case addHp:
        return &Set::addHp;
    case mulHp:
        return &Set::mulHp;
    case addEatFood:
        return &Set::addEatFood;
    case mulEatFood:
        return &Set::mulEatFood;
    case addHpRecover:
        return &Set::addHpRecover;
    case mulHpRecover:
        return &Set::mulHpRecover;
    case addMoveSpeed:
        return &Set::addHeroSpeed;
    case mulMoveSpeed:
        return &Set::mulHeroSpeed;
    case addHeroCollectRadius:
        return &Set::addHeroCollectRadius;
    case mulHeroCollectRadius:
        return &Set::mulHeroCollectRadius;
    case addModerate:
        return &Set::addModerate;
    case mulModerate:
        return &Set::mulModerate;
    case addAtk:
        return &Set::addAtk;
    case mulAtk:
        return &Set::mulAtk;
    case addDamage:
        return &Set::addDamage;
    case mulDamage:
        return &Set::mulDamage;
    case addDecDamage:
        return &Set::addDecDamage;
    case mulDecDamage:
        return &Set::mulDecDamage;
    case addAtkRange:
        return &Set::addAtkRange;
    case mulAtkRange:
        return &Set::mulAtkRange;
    case mulBulletSize:
        return &Set::mulBulletSize;
    case mulCoolTime:
        return &Set::mulCoolTime;
    case addBulletSpeed:
        return &Set::addBullet_speed;
    case mulBulletSpeed:
        return &Set::mulBullet_speed;
    case addBulletEjectInterval:
        return &Set::addBulletEjectInterval;
    case mulBulletEjectInterval:
        return &Set::mulBulletEjectInterval;
    case addBullet_SustainTime:
        return &Set::addBullet_sustainTime;
    case mulBullet_SustainTime:
        return &Set::mulBullet_sustainTime;
    case mulExpGain:
        return &Set::mulGainExp;
    case mulGoldGain:
        return &Set::mulGainGold;
    // Both types start with the rate; AddBuffEffect adds the second number of the combined one.
    case addBigHitRate:
    case addBigHitRateAndVal:
        return &Set::addBigHitRate;
    case addBigHitVal:
        return &Set::addBigHitVal;
    case addSantHitRate:
        return &Set::addSantHitRate;
    case addInstantKillMonsterRate:
        return &Set::addInstantKillMonsterRate;
    // Only the attack half is named here, the health half comes from the second number in
    // AddBuffEffect.
    case mulEquipBasicProps:
        return &Set::mulEquipAtk;
    case mulSpecialAndBossDamage:
        return &Set::mulSpecialAndBossDamage;
    case mulDamageOnMonster:
        return &Set::mulDamageOnMonster;
    // Types that need a battle event, and addBullet_num, whose field is an int and can't be
    // reached through a pointer to a float member, end here.
    default:
        return nullptr;
    }
}

using StrParser::number;

namespace PredicateAndBuffExtensions {

ECSAttrBuffInfo& AddBuffEffect(const sm_predicate& predicate, ECSAttrBuffInfo& set) {
    const E_PredicateActionType action = predicate.PredicateActionType();
    // With addBigHitRateAndVal and the numbers 0.1 and 0.5, this line raises the rate by 0.1 and
    // the next one the value by 0.5.
    if (const auto changed = changedBy(action)) set.*changed += number<float>(predicate.actionParam1);
    if (action == addBigHitRateAndVal) set.addBigHitVal += number<float>(predicate.actionParam2);
    if (action == mulEquipBasicProps) set.mulEquipHp += number<float>(predicate.actionParam2);
    if (action == addBullet_num) set.addBullet_num += StrParser::number<int>(predicate.actionParam1);
    return set;
}

ECSAttrBuffInfo Buffs(const Predicates& predicates) {
    ECSAttrBuffInfo set;
    for (const sm_predicate* predicate : predicates) AddBuffEffect(*predicate, set);
    return set;
}

// Only mulExpOnPickupMeatOrBoomb counts here, once per counted event: 0.02 with an innerCounter of
// 5 gives 0.1 more experience. Instances whose row isn't found are passed over.
ECSAttrBuffInfo Buffs(const std::vector<PredicateIns>& predicates) {
    ECSAttrBuffInfo set;
    for (const PredicateIns& predicate : predicates)
        if (const sm_predicate* row = predicate.Mo(); row && row->PredicateActionType() == mulExpOnPickupMeatOrBoomb)
            set.mulGainExp += number<float>(row->actionParam1) * float(predicate.innerCounter);
    return set;
}

std::vector<PredicateIns> Inss(const Predicates& predicates) {
    std::vector<PredicateIns> instances;
    for (const sm_predicate* predicate : predicates) {
        const auto action = int(predicate->PredicateActionType());
        // The number of the action type decides, both ends included. New event types must be
        // numbered within this range, or they get no instance and never count anything.
        if (action >= 200 && action <= 399) instances.push_back(PredicateIns::From_sm(*predicate));
    }
    return instances;
}

}
