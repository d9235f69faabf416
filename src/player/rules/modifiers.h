#pragma once

// What equipment, treasures, evolution, skills and buffs change about a fighter. "add" values are added as they are,
// "mul" values are fractions: 0.2 is 20% more. Everything that works at once is summed first and applied then.
struct ECSAttrBuffInfo {
    float addHp = 0, mulHp = 0, addEatFood = 0, mulEatFood = 0, addHpRecover = 0, mulHpRecover = 0, addHeroSpeed = 0,
          mulHeroSpeed = 0, addHeroCollectRadius = 0, mulHeroCollectRadius = 0, addAtk = 0, mulAtk = 0, addDamage = 0,
          mulDamage = 0, addDecDamage = 0, mulDecDamage = 0, addAtkRange = 0, mulAtkRange = 0, mulBulletSize = 0,
          addModerate = 0, mulModerate = 0, addCoolTime = 0, mulCoolTime = 0;
    int addBullet_num = 0, addBullet_DamageTimes = 0;
    float addRepulse_Distance = 0, mulRepulse_Distance = 0, addBullet_speed = 0, mulBullet_speed = 0,
          addBulletEjectInterval = 0, mulBulletEjectInterval = 0, addBullet_sustainTime = 0, mulBullet_sustainTime = 0,
          mulGainExp = 0, mulGainGold = 0, addBigHitRate = 0, addBigHitVal = 0, addSantHitRate = 0,
          addInstantKillMonsterRate = 0;
    int addReliveTimes = 0;
    float mulEquipAtk = 0, mulEquipHp = 0, mulSpecialAndBossDamage = 0, mulDamageOnMonster = 0;

    bool operator==(const ECSAttrBuffInfo&) const = default;
};

ECSAttrBuffInfo operator+(const ECSAttrBuffInfo& a, const ECSAttrBuffInfo& b);
