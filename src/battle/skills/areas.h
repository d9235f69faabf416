#pragma once

#include "battle/world/hit.h"
#include "engine/world/transform.h"

// Zones that hurt without a bullet of their own. Many skills leave them behind, those of pets too.

// An explosion: hits all monsters around it, a number of times. It stays in the world until something else takes it
// away, as a rule its EffectDeletData.
struct SkillBoomComponentData {
    int damage = 0;
    float explodeRange = 0;
    sEcsSkillDamageInfo damageInfo;
    bool isDestroy = false; // it goes after its first tick
    int hitNum = 1;         // blows left
    // Seconds between two blows, and since the last one: when both are the same, it strikes at once.
    float hitInterval = 0.2f, hitIntervalTime = 0.2f;
    float repulse_distance = 0;
    eSkillType skillType = eSkillType::None;
    bool explosionDecay = false; // half the damage in the outer half
    Int4 buffId, buffPer;

    // Counts down to the next blow. True when it has come.
    bool strikes(float dt) {
        hitIntervalTime += dt;
        if (hitNum < 1 || hitIntervalTime < hitInterval) return false;
        --hitNum;
        hitIntervalTime = 0;
        return true;
    }
};

// A fire on the ground: burns who steps in, and at every pulse all who stand in it.
struct SkillTrapComponentData {
    float liveTime = 0; // seconds
    int damage = 0;
    float explodeRange = 0;
    sEcsSkillDamageInfo damageInfo;
    float timer = 0, interval = 0; // seconds since the last pulse, and between two
    float scale = 1, speed = 0;    // it grows to twice this scale, by a hundredth of the speed a second
    bool isBig = false;            // it grows
    bool isFollowPlay = false;     // it creeps after the hero
    float repulse_distance = 0;
    Int4 buffId, buffPer;
    eSkillType skillType = eSkillType::None;

    void spread(Transform& place, float dt);
};

// Throws a body once.
struct ApplyForceComponentData {
    Vec3 Force; // units a second
};
