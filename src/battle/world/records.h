#pragma once

#include "battle/world/enums.h"
#include "core/fixed_arrays.h"
#include "engine/world/random.h"

// Rows of the game's tables as the battle reads them: plain values without texts. A record that is missing is all
// zeros.

struct SkillColumns;
struct sm_monster_Skill;
struct sm_buff;
struct sm_monster;
struct sm_pet_skills;

struct Int4 {
    int values[4] = {};

    constexpr int& operator[](int place) { return values[place]; }
    constexpr int operator[](int place) const { return values[place]; }
    constexpr const int* begin() const { return values; }
    constexpr const int* end() const { return values + 4; }
    constexpr bool empty() const { return !(values[0] | values[1] | values[2] | values[3]); }
    constexpr bool operator==(const Int4&) const = default;
};

// A skill of a hero, as its caster reads it.
struct EcsSkillMo {
    int damage = 0; // reckoned by the stage
    int skillId = 0;
    Int6 extraSkillId; // by the hero's star level, for heroes of type extraHeroId
    int extraHeroId = 0, typeId = 0, starLv = 0, supperLv = 0;
    int bullet_num = 0;
    float bullet_size = 0;
    Int6 emit_number;
    float bullet_speed = 0, bullet_rotationSpeed = 0, bullet_sustainTime = 0, bullet_ejectInterval = 0;
    EF_BulletHitType bullet_hitType = EF_BulletHitType::None;
    float bullet_explodeRange = 0, repulse_distance = 0;
    int bullet_damageTimes = 0, aim_type = 0;
    float coolTime = 0;
    Int4 buffId, buffPercent; // chances in percent
    int immediate_gold = 0;
    float immediate_hp = 0;
    bool can_passwall = false, intervalDependsOnDuration = false;
    float hitBoxDelay = 0;

    static EcsSkillMo of(const SkillColumns& row);
    // True when the skill has the buff now: there is room for four. One that it had keeps its chance.
    bool AddBuffId(int newBuffId, int percent);
};

struct EcsMonsterSkill {
    int skillId = 0;
    float warning_size = 0;
    int warning_show = 0, subSkill = 0, skillType = 0;
    float atkRate = 0;
    int bullet_res = 0, bullet_num = 0;
    float bullet_size = 0, bullet_speed = 0, bullet_rotationSpeed = 0, bullet_ejectInterval = 0, bullet_ejectAngle = 0,
          bullet_sustainTime = 0;
    EF_BulletHitType bullet_hitType = EF_BulletHitType::None;
    float bullet_explodeRange = 0;
    int bullet_destructible = 0;
    float repulse_distance = 0;
    int bullet_damageTimes = 0, bullet_RotateToDirection = 0, bullet_canTrack = 0, waves = 0, waveAngle = 0;
    float waveInterval = 0;
    int aim_type = 0;
    float coolTime = 0;
    int buffId = 0;
    float damageDelay = 0;

    static EcsMonsterSkill of(const sm_monster_Skill& row);
    static EcsMonsterSkill of(int skillId); // all zeros without such a skill
    bool IsValid() const { return skillId > 0; }
};

struct EcsBuff {
    int id = 0;
    E_BuffTagetType attachTarget = E_BuffTagetType::none;
    E_BuffEffectType actionType = E_BuffEffectType::none;
    E_BuffDisplayType displayType = E_BuffDisplayType::none;
    float actionParam1 = 0, actionParam2 = 0, lifeTime = 0, effectInterval = 0;

    static EcsBuff of(const sm_buff& row);
    static EcsBuff GetMoById(int buffId); // all zeros without such a buff
    bool IsValid() const { return id > 0; }
};

// The items that a monster will drop, rolled when it comes.
using EcsMonsterDrop = FixedArray<int, 20>;

// An item and its chance in percent.
struct DropChance {
    int id, percent;
};

struct MonsterComponent {
    int level = 0;
    int monsterResID = 0; // tells its template
    float scale = 0;
    E_MonsterDisplayEffect displayEffect = E_MonsterDisplayEffect::none;
    int monsterType = 0; // a MonsterKind
    std::int64_t attack = 0;
    float atkRange = 0, speed = 0;
    std::int64_t hp = 0;
    int isVarHp = 0; // hit points grow with the hero's level
    float repulse_distance = 0, death_repulse_distance = 0;
    int shieldLayers = 0, hasCollider = 0;
    int damageByPercent = 0; // attack is so many percent of the hero's hit points
    Int4 skillIds;
    int skill_freq_min = 0, skill_freq_max = 0;
    int varHp_Max = 0, varHp_Min = 0;
    int dropCount = 0;
    DropChance DropItems[20] = {};

    static MonsterComponent of(const sm_monster& row);
    static EcsMonsterSkill getEcsMonsterSkill(int skillId) { return EcsMonsterSkill::of(skillId); }

    // What the wave and the affixes of the stage make of it.
    std::int64_t GetHp(int heroLevel) const;
    std::int64_t GetAtk(std::int64_t heroHpMax) const;
    float GetSpeed() const;
    int GetShieldLayers() const;
    float GetScale() const;
    // Rolls from a copy: the battle's chance does not move on.
    EcsMonsterDrop GetDropItems(struct Random random) const;
};

// What the affixes of a challenge do to all monsters of a stage.
struct GateBuff_Monster {
    int AddMonsterShields = 0;
    float MulMonsterAtk = 0, MulMonsterHp = 0, MulMonsterSpeed = 0, MulMonsterSize = 0, MulMonsterNum_min = 0,
          MulMonsterNum_max = 0;

    GateBuff_Monster operator+(const GateBuff_Monster& other) const;
    MonsterComponent Effect(MonsterComponent monster) const;
};

namespace BaseLogic {
constexpr float Formula(float baseVal, float mulBase, float andValue, float mulVal, float addVal) {
    return (baseVal * mulBase + baseVal + andValue) * mulVal + addVal;
}
}

struct EcsPetSkill {
    int damage = 0, skillId = 0, typeId = 0, bullet_num = 0;
    float bullet_size = 0;
    Int6 emit_number;
    float bullet_speed = 0, bullet_rotationSpeed = 0, bullet_sustainTime = 0, bullet_ejectInterval = 0;
    EF_BulletHitType bullet_hitType = EF_BulletHitType::None;
    float bullet_explodeRange = 0, repulse_distance = 0;
    int bullet_damageTimes = 0, aim_type = 0;
    float coolTime = 0;
    Int4 buffId, buffPercent;
    bool can_passwall = false, intervalDependsOnDuration = false;
    float hitBoxDelay = 0;

    static EcsPetSkill of(const sm_pet_skills& row);
    bool AddBuffId(int newBuffId, int percent);
};
