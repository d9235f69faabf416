#pragma once

#include "battle/world/id_map.h"
#include "battle/world/records.h"
#include "engine/world/component.h"
#include "engine/world/entity.h"
#include "engine/world/numbers.h"

struct sm_gate_sbox;

// What the stage asks of the battle: each of these stands on an entity of its own until it has been dealt with.

// Something that a stage's map does by itself: gems rain around the hero.
struct EcsGateEvent {
    int EventType = 0;
    Fixed16Floats Args;
    float createTime = 0, waitTime = 0;
    bool bInit = false;

    static EcsGateEvent Parse(const char* text); // "3:1.5,10,2"
    void Init();
};

struct EcsMapInfo {
    int gateId = 0;
    char mapRes[62] = {};
    Fixed16Int2s mapDecorations;
    int gateNum = 0;
    bool hasGoldBox = false, hasSpreadCash = false;

    static EcsMapInfo of(int gateId);
};

// How a fighter is now. The first one brings the hero to the field.
struct EcsPlayerProps {
    Entity entity; // that of the request itself
    int playerId = 0, ReseId = 0, typeID = 0, Starlvl = 0, skillId = 0;
    int atk = 0, hp = 0;
    int hpChange = 0; // since the last request, shown over the hero
    int hpMax = 0, level = 0;
    float speed = 0, mulSkillAtkRange = 0, defaultCollectRadius = 0, collectRadius = 0;
    float bigHitRate = 0;
    bool bigHitWithBleedBuff = false;
    float bigHitVal = 0, santHitRate = 0, instantKillMonsterRate = 0;
    bool isReliveIng = false;
    int extraInvincibleOnDeath = 0, sheildLayer = 0;
    float sheildProtectTime = 0, mulDamageOnBoss = 0, mulDamageOnMonster = 0;
    bool isInvincible = false;

    void Dump() const; // into the log
};

struct EcsPetData {
    int playerId = 0, typeID = 0, type = 0, petType = 0, qual = 0, skillId = 0;
    std::int64_t atk = 0, hp = 0, hpChange = 0, hpMax = 0;
    float speed = 0, addDamagePer5Level = 0;
};
struct EcsPet {
    Entity entity;
    EcsPetData data;
};

// All monsters that a stage will bring, told before it begins.
struct MonsterOfStage {
    int id = 0;
    int count = 0; // its highest share in a wave, or its number in an event
};
using EcsMonsterSummary = Buffer<MonsterOfStage>;

// A wave begins.
struct WaveComponent {
    Entity entity;
    Fixed16Int2s monsterIds; // ids and their shares in percent
    int minnum = 0, maxnum = 0;
    int frequency = 0; // milliseconds
    int bossId = 0, bossId2 = 0;
    float cameraControl = 0, bornOffset = 0;
    int mechanism = 0;  // an eJiGuanType that comes with the wave
    int isBianshen = 0; // 1 a boss's first form, 2 its second
    int BianshenHpPer = 0;
    bool isFinalWave = false;
};

struct WoodBoxWave {
    Entity entity;
    int dropId = 0;
};

// A hidden treasure at its place on the map. No stage sends one yet.
struct SecretBox {
    Entity entity;
    float PosX = 0, PosY = 0;
    int sboxId = 0; // what it holds, drawn when the record is made
    int stype = 0;

    static SecretBox of(const sm_gate_sbox& row);
};

// Events of a wave gather in the one Buffer<WaveEventItem>: world.next.send(item).
struct WaveEventItem {
    En_EventType eventType{};
    Fixed16Ints monsterIds;
    int num = 0;
    int duration = 0; // milliseconds
    float radius = 0;
};

struct sWaveInfo {
    int minMonsterCount = 0, maxMonsterCount = 0;
    float remainingTime = 0, intervalTime = 0;
    float offsetDis = 3;
    int bossIds[2] = {};
    IdMap<int> MonsterWaveInfos, MonsterNowInfos;
    int poolIndex = 0;
    int MonsterPool[100] = {}; // shuffled ids; 0 is an empty place

    // At the start of a battle; the maps and the pool stay as they are.
    void Clear() {
        bossIds[0] = bossIds[1] = poolIndex = minMonsterCount = maxMonsterCount = 0;
        remainingTime = intervalTime = 0;
        offsetDis = 3;
    }
    void Dispose() {
        MonsterWaveInfos.clear();
        MonsterNowInfos.clear();
    }
};

namespace MonsterWaveUpdateSystem {
inline sWaveInfo waveInfo;
inline int bossBianshen = 0;
inline float bossBianHpPer = 0; // the share of its hit points at which a first form is held
inline bool isEndWave = false;
}

namespace MonsterWaveCreateSystem {
inline bool bBossing = false; // while a boss lives, nothing else comes
}

namespace PetSkillCreateSystem {
inline float skillCD = 0;
}
