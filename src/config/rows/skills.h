#pragma once

#include "config/record.h"
#include "config/rows/bullet_hit_type.h"

#include <map>

struct sm_predicate;

// A skill at one star level. All star levels of a family share typeId; next is the skillId one level up.
// supperLv is the star level of the super form, 99 for none; skillType is 1 active, 2 passive, 3 used at once.
struct SkillColumns {
    int id = 0, skillId = 0, next = 0, isTupo = 0, typeId = 0, starLv = 0, supperLv = 0, skillType = 0, bullet_num = 0,
        bullet_damageTimes = 0, aim_type = 0, immediate_gold = 0, rarety = 0, can_passwall = 0,
        intervalDependsOnDuration = 0, atkRangeBuffEffectType = 0, extraHeroId = 0, unlock_order = 0;
    float atkRate = 0, bullet_size = 0, prime_bullet_speed = 0, bullet_speed = 0, bullet_rotationSpeed = 0,
          bullet_ejectInterval = 0, bullet_sustainTime = 0, bullet_explodeRange = 0, repulse_distance = 0, aim_para = 0,
          coolTime = 0, immediate_hp = 0, hitBoxDelay = 0;
    TextCell name, icon, composeSkill, desc, etc, bullet_hitType, buffId, predicates, buffEffectTabel, buffEffectLimits,
        extraSkillId, emit_number, unlock_acc_id_new;

    COLUMNS(id, skillId, next, isTupo, typeId, starLv, supperLv, name, icon, skillType, composeSkill, desc, etc,
        atkRate, bullet_num, bullet_size, prime_bullet_speed, bullet_speed, bullet_rotationSpeed, bullet_ejectInterval,
        bullet_sustainTime, bullet_hitType, bullet_explodeRange, repulse_distance, bullet_damageTimes, aim_type,
        aim_para, coolTime, buffId, predicates, immediate_gold, immediate_hp, rarety, can_passwall,
        intervalDependsOnDuration, hitBoxDelay, buffEffectTabel, buffEffectLimits, atkRangeBuffEffectType, extraSkillId,
        extraHeroId, emit_number, unlock_order, unlock_acc_id_new)
};

struct sm_skills : Row<sm_skills>, SkillColumns {
    EF_BuffEffectType EeffectedBuffType() const;
    bool CanEffectedByBuffType(EF_BuffEffectType type) const;
    std::vector<const sm_predicate*> GetPredicates() const;
    EF_BulletHitType getBulletHitType() const { return parseAsBulletHitType(bullet_hitType); }
    // The super form of the family; none when it has none.
    const sm_skills* SuperSkill() const;
    // The families of the passive skills that this one composes with.
    const std::vector<int>& GetComposeSkillTypeIds() const;
    std::string derived() const;

    // A family's skills in the order of their ids.
    static std::vector<const sm_skills*> GetSkillListByTypeId(int typeId);
    static std::map<int, std::vector<const sm_predicate*>> GetAllPredicatesForSkillType(int typeId); // by star level
};

// Skills of magic treasures.
struct sm_skills_fabao : Row<sm_skills_fabao>, SkillColumns {
    float manual_coolTime = 0;

    COLUMNS(id, skillId, next, isTupo, typeId, starLv, supperLv, name, icon, skillType, composeSkill, desc, etc,
        atkRate, bullet_num, bullet_size, prime_bullet_speed, bullet_speed, bullet_rotationSpeed, bullet_ejectInterval,
        bullet_sustainTime, bullet_hitType, bullet_explodeRange, repulse_distance, bullet_damageTimes, aim_type,
        aim_para, coolTime, buffId, predicates, immediate_gold, immediate_hp, rarety, can_passwall,
        intervalDependsOnDuration, hitBoxDelay, buffEffectTabel, buffEffectLimits, atkRangeBuffEffectType, extraSkillId,
        extraHeroId, emit_number, unlock_order, unlock_acc_id_new, manual_coolTime)
};
