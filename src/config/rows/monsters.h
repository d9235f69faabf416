/*
 * Describes monsters and the skills they use as two kinds of plain rows. They are tied by value
 * only: nothing here checks that a skill named in a monster's row exists. Numbers sit in typed
 * fields, while text cells stay raw until somebody parses them, as getBulletHitType does anew on
 * each call. Code that looks a skill up through TryGetMo has to test the result, not just the
 * pointer.
 */
#pragma once

#include "config/record.h"
#include "config/rows/bullet_hit_type.h"

// A kind of monster. Of monsterType, 2 is a big one and 3 a boss.
struct sm_monster : Row<sm_monster> {
    int id = 0, monsterResID = 0, level = 0, monsterType = 0, isBianshen = 0, attack = 0, hp = 0, isVarHp = 0,
        skill_freq_min = 0, skill_freq_max = 0, shieldLayers = 0, hasCollider = 0, damageByPercent = 0;
    float scale = 0, atkRange = 0, speed = 0, repulse_distance = 0, death_repulse_distance = 0;
    // skill is text while TryGetMo takes a single int, so the cell has to be parsed before a
    // lookup.
    TextCell name, displayEffect, droplist, skill, imgBig;

    COLUMNS(id, monsterResID, name, scale, level, displayEffect, monsterType, isBianshen, attack, atkRange, speed, hp,
        isVarHp, droplist, skill, skill_freq_min, skill_freq_max, repulse_distance, death_repulse_distance,
        shieldLayers, hasCollider, imgBig, damageByPercent)
};

// A monster's skill and its bullets.
struct sm_monster_Skill : Row<sm_monster_Skill> {
    int skillId = 0, warning_show = 0, skillType = 0, bullet_res = 0, bullet_num = 0, bullet_destructible = 0,
        bullet_damageTimes = 0, bullet_canTrack = 0, bullet_RotateToDirection = 0, waves = 0, waveAngle = 0,
        aim_type = 0, buffId = 0, subSkill = 0;
    // bullet_ejectAngle is a float and can hold 22.5; waveAngle above is an int and cannot.
    float warning_size = 0, atkRate = 0, bullet_size = 0, bullet_speed = 0, bullet_rotationSpeed = 0,
          bullet_ejectInterval = 0, bullet_ejectAngle = 0, bullet_sustainTime = 0, bullet_explodeRange = 0,
          repulse_distance = 0, waveInterval = 0, coolTime = 0, damageDelay = 0;
    TextCell bullet_hitType;

    COLUMNS(skillId, warning_size, warning_show, skillType, atkRate, bullet_res, bullet_num, bullet_size, bullet_speed,
        bullet_rotationSpeed, bullet_ejectInterval, bullet_ejectAngle, bullet_sustainTime, bullet_hitType,
        bullet_explodeRange, bullet_destructible, bullet_damageTimes, bullet_canTrack, bullet_RotateToDirection,
        repulse_distance, waves, waveAngle, waveInterval, aim_type, coolTime, buffId, subSkill, damageDelay)

    EF_BulletHitType getBulletHitType() const { return parseAsBulletHitType(bullet_hitType); }

    // A row counts only with an id above 0, but is handed out all the same.
    static bool TryGetMo(int skillId, const sm_monster_Skill*& mo);
};
