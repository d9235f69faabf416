#pragma once

#include "config/record.h"

// A reward for everybody once some player has passed a stage.
struct sm_rank_passgatereward : Row<sm_rank_passgatereward> {
    int id = 0, passGateId = 0;
    TextCell name, reward;

    COLUMNS(id, passGateId, name, reward)
};

// A reward for everybody once some player has reached a fight power.
struct sm_rank_fightpowerreward : Row<sm_rank_fightpowerreward> {
    int id = 0, fightPower = 0;
    TextCell name, reward;

    COLUMNS(id, fightPower, name, reward)
};
