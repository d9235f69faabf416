#pragma once

// A hit on a monster, from the roll of its damage to the statistics.

#include "battle/world/id_map.h"
#include "battle/world/records.h"
#include "engine/world/entity.h"

// What one bullet does, rolled when it is made. The second pair is for bosses.
struct sEcsSkillDamageInfo {
    eDamageType damageType = eDamageType::Common, bossDamageType = eDamageType::Common;
    int damage = 0, bossDamage = 0;

    int GetDamage(int monsterType) const { return monsterType == MonsterKind::Boss ? bossDamage : damage; }
    eDamageType GetDamageType(int monsterType) const {
        return monsterType == MonsterKind::Boss ? bossDamageType : damageType;
    }
};

// What a skill leaves on a monster it touches. A monster has one of these: of several hits in one tick the last counts.
struct SkillHitData {
    Entity skillEntity; // the bullet
    Int4 damageBuff, damageBuffPer;
    sEcsSkillDamageInfo skillDamageInfo;
    eSkillType skillType = eSkillType::None;
    eEffectType effectType = eEffectType::Common;
    float skillRepulseDistance = 0;
    float buffScale = 0; // lengthens the reach of an attraction
    bool beHit = false;  // has been dealt with
    int playerID = 0;    // who cast: 0 the player, 1 the opponent of a duel
};

namespace SkillHitSystem {

// All damage dealt in this battle, for the world boss.
inline double skillHurt = 0;

struct skillHitInfo {
    int skillId = 0; // the family
    int damageCount = 0;
    std::int64_t damage = 0;
};

// While statistics are being collected, what each skill family has done.
inline int statisticsHurtState = 0;
inline std::int64_t statisticsTotalDamage = 0;
inline IdMap<skillHitInfo> statisticsHurts;

}
