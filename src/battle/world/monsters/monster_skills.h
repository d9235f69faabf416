#pragma once

#include "battle/world/records.h"
#include "engine/world/entity.h"
#include "engine/world/numbers.h"

// What hurts the hero when it touches it.
struct MonsterBulletData {
    EcsMonsterSkill ecsMonsterSkill; // all zeros for blasts and strikes
    float liveTime = 0;              // counted once it has appeared
    float delayTime = 0;             // until it appears
    float hurtDelayTime = 0;         // from then on, until it can touch anything
    bool bMove = false;              // has appeared
    Vec3 moveDir;
    std::int64_t damage = 0;
    float angle = 0; // degrees, 0 is up
    Vec3 pos;        // where it appears
    bool Immovable = false;
    int attackCount = 0; // hits that it has left
    bool playerReflect = false;
    bool bDisableCollider = false;

    static constexpr float moveSpeed = 3, rotateSpeed = 60;
};

// On bullets that go when a boss dies.
struct WaitDestroyTag {};
// A request to clear them.
struct DestroyBulletTag {};

// Shows where a strike will land: 0 stays, 1 turns towards the hero, 2 follows it.
struct WarningData {
    float liveTime = 0;
    int warningType = 0;
};

// A bullet that flies to a point, rests there and bursts.
struct MonsterSkillData_DelayBullet {
    float moveSpeed = 0, delayTime = 0;
    Vec3 targetPos, moveDir;
    std::int64_t attack = 0;
    float waitTime = 0, angle = 0, scale = 0;
    int playerID = 0;
    EcsMonsterSkill subEcsMonsterSkill;
    int subWaveCount = 0;
    float subWaveCD = 0;
    bool initWaring = false;

    void SetSubSkill(const EcsMonsterSkill& sub) {
        subEcsMonsterSkill = sub;
        subWaveCount = sub.IsValid() ? sub.waves : 0;
        subWaveCD = 0;
    }
};

struct MonsterSkillSystem_BoomData {
    float waitTime = 0;
    int skillID = 0, resID = 0;
};

struct MonsterSkillData_Charge {
    float moveSpeed = 0, chargeTime = 0, warningTime = 0, warningSize = 0;
    int bWarning = 0;
    Vec3 moveDir;
    bool initWaringEntity = false;
    EcsMonsterSkill subEcsMonsterSkill;
    int subWaveCount = 0;
    float subWaveCD = 0;

    void SetSubSkill(const EcsMonsterSkill& sub) {
        subEcsMonsterSkill = sub;
        subWaveCount = sub.IsValid() ? sub.waves : 0;
        subWaveCD = 0;
    }
};

struct MonsterSkillData_JumpAttack {
    float moveSpeed = 0, JumpTime = 0, warningTime = 0;
    int bWarning = 0;
    float warningSize = 0;
    Vec3 targetPos, jumpPos;
    bool initWaringEntity = false;
    EcsMonsterSkill subEcsMonsterSkill;
    std::uint32_t collidesWith = 0; // its own mask while it is in the air
};

// A mark on the ground that lightning will strike.
struct MonsterShanDianData {
    EcsMonsterSkill ecsMonsterSkill;
    float liveTime = 0, delayTime = 0, hurtDelayTime = 0;
    bool bMove = false;
    std::int64_t damage = 0;
    Vec3 pos;
    int playerID = 0;
    float explodeRange = 0, waringRange = 0, waringTime = 0;
};

struct MonsterTianHuoData {
    EcsMonsterSkill ecsMonsterSkill;
    float liveTime = 0, delayTime = 0;
    bool bMove = false;
    int damage = 0;
    Vec3 pos;
    int playerID = 0;
    float explodeRange = 0;
};
