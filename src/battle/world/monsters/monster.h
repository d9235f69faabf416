#pragma once

#include "battle/world/records.h"
#include "engine/world/entity.h"
#include "engine/world/numbers.h"

// What every monster carries, boxes included.
struct MonsterData {
    Entity monsterEntity;
    int monsterTypeID = 0; // its row in the table of monsters
    float moveSpeed = 0;
    std::int64_t hp = 0, maxHP = 0;
    std::int64_t damage = 0;
    Vec3 pos, targetDir;
    float deleteTime = 0;                    // what a runner has left
    bool isDie = false;                      // set once
    bool buffUnmove = false, unMove = false; // held by a buff, by a push
    float unmoveTime = 0;
    eRoleState roleState = eRoleState::Idle;
    bool bleedBuff = false, moderateBuff = false, fixationBuff = false, attractBuff = false;
    float initScale = 0;
    int bossBianshen = 0; // 1: a first form, whose hit points are held
    float atkRange = 0;
    int monsterType = 0; // a MonsterKind
    EcsMonsterDrop DropIds;
    int shieldLayers = 0;
    Entity shieldEntity;
    int DropId = 0; // dropped in place of DropIds
    float repulse_distance = 0, death_repulse_distance = 0;
    float repelInterval = 0; // until the next push
    bool hasBehavior = false, isInvincible = false, skilling = false;
    Int4 skillIds; // from the first place on
    double attackTime = 0;
    float waitTime = 0, birthTime = 0; // while either lasts, nothing hits it
    int skillCount = 0;

    static constexpr double attackCD = 0.33;

    int GetSkillID(int index) const { return skillIds[index >= 1 && index <= 3 ? index : 0]; }
    int GetRandomSkill(Random& random);
    // True while it has to wait; otherwise it may strike now and the next wait begins. Blows are 0.66 s apart.
    bool AttackCD(double now);

    bool isHeld() const { return buffUnmove || unMove; }
    bool isBig() const { return monsterType == MonsterKind::Big || monsterType == MonsterKind::Boss; }
};

// The health shown over a boss: 1 is all.
struct HPProgressData {
    double progress = 1;
};

// On what carries the skills of a duel's opponent: they are cast from there.
struct MirrorTag {};

// A push away from the hero, or towards it.
struct MonsterRepelData {
    float repelTime = 0, repelSpeed = 0;
    int repelSign = 1;
};

// A monster that is to die.
struct MonsterDieData {
    float dieRepelTime = 0, dieRepulseDistance = 0;
    bool noDieAnimation = false, bInitDie = false;

    static constexpr float repelSpeed = 3;

    bool InitDieState() {
        const bool before = bInitDie;
        bInitDie = true;
        return before;
    }
};

struct MonsterSelfExplosionData {
    float waitTime = 0;
};

struct MonsterHitData {
    bool bInitHit = false;
    float Duration = 0, Intensity = 0;
    Vec3 OriginalPosition;
};

// The skill that a monster is casting.
struct MonsterBehaviorData {
    float curCD = 0;
    EcsMonsterSkill ecsMonsterSkill, subEcsMonsterSkill;
    int waveCount = 0;
    float waveCD = 0;
};

struct NearMonsterComponent {
    Entity target;
    float distanceToTarget = 0;
};

// Buffs on a monster, at most one of each kind; the effect is the child that shows it.

struct BleedBuffData {
    Entity effectEntity;
    eSkillType skillType = eSkillType::None;
    float liveTime = 0, intervalTime = 0;
    float damagePercentage = 0; // of all its hit points
    float curIntervalTime = 0;
};
struct ModerateBuffData {
    Entity effectEntity;
    float liveTime = 0, valPercentage = 0, originalVal = 0;
};
struct ImmovableBuffData {
    Entity effectEntity;
    float liveTime = 0;
};
struct AttractBuffData {
    float attractSpeed = 0, attractRange = 0;
};
// On the bullet that attracts.
struct AttractTag {};
