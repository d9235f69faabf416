/*
 * Sums two sets of modifiers field by field, so that bonuses from several sources can be chained
 * with + before they are applied. The operator copies its left side and passes a list of member
 * pointers to the helper.
 */
#include "player/rules/modifiers.h"

template<class... Fields> static void add(ECSAttrBuffInfo& sum, const ECSAttrBuffInfo& more, Fields... fields) {
    // This counts on float and int having the same size and compares sizes only. A new field in
    // the struct stops the build until it is listed below, exactly once.
    static_assert(sizeof...(fields) * sizeof(float) == sizeof sum, "a field is missing");
    ((sum.*fields += more.*fields), ...);
}

ECSAttrBuffInfo operator+(const ECSAttrBuffInfo& a, const ECSAttrBuffInfo& b) {
    using Set = ECSAttrBuffInfo;
    ECSAttrBuffInfo sum = a;
    add(sum, b, &Set::addHp, &Set::mulHp, &Set::addEatFood, &Set::mulEatFood, &Set::addHpRecover, &Set::mulHpRecover,
        &Set::addHeroSpeed, &Set::mulHeroSpeed, &Set::addHeroCollectRadius, &Set::mulHeroCollectRadius, &Set::addAtk,
        &Set::mulAtk, &Set::addDamage, &Set::mulDamage, &Set::addDecDamage, &Set::mulDecDamage, &Set::addAtkRange,
        &Set::mulAtkRange, &Set::mulBulletSize, &Set::addModerate, &Set::mulModerate, &Set::addCoolTime,
        &Set::mulCoolTime, &Set::addBullet_num, &Set::addBullet_DamageTimes, &Set::addRepulse_Distance,
        &Set::mulRepulse_Distance, &Set::addBullet_speed, &Set::mulBullet_speed, &Set::addBulletEjectInterval,
        &Set::mulBulletEjectInterval, &Set::addBullet_sustainTime, &Set::mulBullet_sustainTime, &Set::mulGainExp,
        &Set::mulGainGold, &Set::addBigHitRate, &Set::addBigHitVal, &Set::addSantHitRate,
        &Set::addInstantKillMonsterRate, &Set::addReliveTimes, &Set::mulEquipAtk, &Set::mulEquipHp,
        &Set::mulSpecialAndBossDamage, &Set::mulDamageOnMonster);
    return sum;
}
