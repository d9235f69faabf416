#pragma once

#include "battle/world/monsters/monster.h"

struct sNearPositionInfo {
    Vec3 dir; // from the hero, length 1
    float dis = 0;
    Entity entity;
    MonsterData monsterData;
};

struct sPlayerAttribute {
    Entity entity; // none until there is a hero
    float MoveSpeed = 0;
    std::int64_t HP = 0, HPMax = 0;
    Vec3 pos, inputDir, lastInputDir;
    Rotation lastQuaternion;
    int lv = 0, playerID = 0, playerTypeID = 0;
    eRoleState roleState = eRoleState::Idle;
    float defaultCollectRadius = 0, collectRadius = 0, maxCheckDis = 0;
    float bigHitRate = 0, bigHitVal = 0, santHitRate = 0; // rates of heavy and holy hits: 0.25 is every fourth
    float instantKillMonsterRate = 0;                     // percent
    int damage = 0;
    float invincibleTimeOnDeath = 0; // one protection in a life, when a blow would kill
    double invincibleUsedTimeOnDeath = 0;
    bool usedInvincibleOnDeath = false;
    bool bigHitWithBleedBuff = false;
    int shieldLayers = 0;
    Entity shieldEntity;
    bool showShield = false;
    float shieldInvincibleTime = 0; // seconds of protection after a shield has broken
    double shieldInvincibleUsedTime = 0;
    int starLV = 0;
    float mulDamageOnBoss = 0, mulDamageOnMonster = 0; // big ones and bosses; all others
    bool isInvincible = false;
    sNearPositionInfo nearMonsterInfo;
};

// The hero as every system reads it. Zeros until the first hero; it outlives battles.
inline sPlayerAttribute playerAttribute;

// The hero has left the field. The next one brings its own shield.
inline void forgetHero() {
    playerAttribute.entity = playerAttribute.shieldEntity = {};
    playerAttribute.showShield = playerAttribute.isInvincible = false;
    playerAttribute.shieldLayers = 0;
}

// Marks the hero's entity.
struct PlayerData {};

// The bridge to the hero's object in the scene, which moves under the player's hand.
struct HeroActorData {
    int state = 0; // 0 stands, 1 moves, 3 is dead
    Vec3 pos, inputDir;
};

// A request to take the hero off the field, and who goes with it.
struct PlayerDeleteData {};
struct AIPlayerData {};

namespace PlayerCreateSystem {
inline int defaultSkillID = 0;
constexpr float moveSpeed = 3;
}

namespace PlayerMoveSystem {
inline bool playerBehit = false; // set by each blow; the battle screen takes it back
}
