#pragma once

#include "config/enums.h"
#include "config/record.h"

#include <array>

// A timed effect on the hero or on monsters. A lifeTime of 0 or less never expires.
struct sm_buff : Row<sm_buff> {
    int id = 0, effectTimes = 0;
    float actionParam1 = 0, actionParam2 = 0, lifeTime = 0, effectInterval = 0;
    TextCell name, desc, attachTarget, actionType, displayType, overlapType;

    COLUMNS(id, name, desc, attachTarget, actionType, actionParam1, actionParam2, lifeTime, effectInterval, effectTimes,
        displayType, overlapType)

    int MaxOverLapLayer() const;
    E_BuffOverlapType BuffOverlapType() const;
    E_BuffEffectType BuffActionType() const;
    E_BuffDisplayType BuffDisplayType() const;
    E_BuffTagetType BuffTagetType() const;
    std::string derived() const;
};

// A standing modifier, or affix, that skills, heroes, equipment, gems and gates name by id.
// In desc the letters X, Y and Z stand for its numbers.
struct sm_predicate : Row<sm_predicate> {
    int id = 0, qual = 0;
    TextCell name, desc, attachTarget, actionType, actionParam1, actionParam2, actionParam3, uniqueKey, desc2,
        positions, icon;

    COLUMNS(id, name, desc, attachTarget, actionType, actionParam1, actionParam2, actionParam3, uniqueKey, desc2, qual,
        positions, icon)

    E_PredicateActionType PredicateActionType() const;
    EF_PredicateAttachedTarget AttachedTarget() const;
    const std::vector<int>& AllowedPositions() const;

    // The parameters, as the action type wants them. These throw a DataError when a parameter is no number.
    float P1_As_float() const;
    float P2_As_float() const;
    float P3_As_float() const;
    int P1_As_int() const;
    int P2_As_int() const;
    int P3_As_int() const;
    std::vector<E_SkillEffectType> P2_As_SkillEffectTypes() const;

    // What the player reads: the description with its numbers.
    std::string GetPredicageDesc() const;
    std::array<float, 3> GetPredicageAddNum() const;
    std::string derived() const;

    static std::string getPredicateDesc(int predicateId);         // empty without such a predicate
    static std::array<float, 3> predicateAddNum(int predicateId); // zeros without it
    static std::string predicateDescDeal(std::string predicateDesc, const std::array<float, 3>& numbers);
};

inline namespace E_SkillEffectTypeExtention {

// Names of skill effects, joined by ",".
std::vector<E_SkillEffectType> ParseAs_SkillEffectType(std::string_view text);

}

// The predicates that a cell names by their ids. An id without a row is reported and left out.
std::vector<const sm_predicate*> predicatesIn(const TextCell& ids);
