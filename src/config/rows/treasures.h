#pragma once

#include "config/record.h"
#include "config/rows/bullet_hit_type.h"

struct sm_predicate;

// A magic treasure at one star level, 1 to 6. skillIds are predicates that it grants while it is worn.
struct sm_fabao : Row<sm_fabao> {
    int id = 0, typeId = 0, type = 0, star = 0, qual = 0, rarity = 0, attack = 0, hp = 0, category = 0, element = 0,
        up_mark = 0;
    TextCell name, skillIds, skillDesc, upgrade_cost, icon, convert_golds, image, battleSkillIds;

    COLUMNS(id, typeId, type, star, name, qual, rarity, attack, hp, skillIds, skillDesc, upgrade_cost, category,
        element, icon, convert_golds, image, up_mark, battleSkillIds)

    std::vector<const sm_predicate*> skillPredicates() const;

    // The first star level of a treasure in the table, by the item that stands for it.
    static const sm_fabao* getFaBaoMoByTypeId(int id);
};

// A pet's skill and its bullets.
struct sm_pet_skills : Row<sm_pet_skills> {
    int skillId = 0, typeId = 0, bullet_num = 0, bullet_damageTimes = 0, aim_type = 0, can_passwall = 0,
        intervalDependsOnDuration = 0, atkRangeBuffEffectType = 0;
    float atkRate = 0, bullet_size = 0, prime_bullet_speed = 0, bullet_speed = 0, bullet_rotationSpeed = 0,
          bullet_ejectInterval = 0, bullet_sustainTime = 0, bullet_explodeRange = 0, repulse_distance = 0, coolTime = 0,
          hitBoxDelay = 0;
    TextCell name, icon, desc, etc, bullet_hitType, buffId, predicates, buffEffectTabel, emit_number;

    COLUMNS(skillId, typeId, name, icon, desc, etc, atkRate, bullet_num, bullet_size, prime_bullet_speed, bullet_speed,
        bullet_rotationSpeed, bullet_ejectInterval, bullet_sustainTime, bullet_hitType, bullet_explodeRange,
        repulse_distance, bullet_damageTimes, aim_type, coolTime, buffId, predicates, can_passwall,
        intervalDependsOnDuration, hitBoxDelay, buffEffectTabel, atkRangeBuffEffectType, emit_number)

    EF_BulletHitType getBulletHitType() const { return parseAsBulletHitType(bullet_hitType); }

    // A row counts only with an id above 0, but is handed out all the same.
    static bool TryGetMo(int skillId, const sm_pet_skills*& mo);
};
