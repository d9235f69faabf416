#pragma once

#include "config/record.h"

// A timed effect on the hero or on monsters. A lifeTime of 0 or less never expires.
struct sm_buff : Row<sm_buff> {
    int id = 0, effectTimes = 0;
    float actionParam1 = 0, actionParam2 = 0, lifeTime = 0, effectInterval = 0;
    TextCell name, desc, attachTarget, actionType, displayType, overlapType;

    COLUMNS(id, name, desc, attachTarget, actionType, actionParam1, actionParam2, lifeTime, effectInterval, effectTimes,
        displayType, overlapType)
};

// A standing modifier, or affix, that skills, heroes, equipment, gems and gates name by id.
// In desc the letters X, Y and Z stand for its numbers.
struct sm_predicate : Row<sm_predicate> {
    int id = 0, qual = 0;
    TextCell name, desc, attachTarget, actionType, actionParam1, actionParam2, actionParam3, uniqueKey, desc2,
        positions, icon;

    COLUMNS(id, name, desc, attachTarget, actionType, actionParam1, actionParam2, actionParam3, uniqueKey, desc2, qual,
        positions, icon)
};
