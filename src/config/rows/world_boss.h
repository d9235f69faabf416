#pragma once

#include "config/record.h"

// A turn of the world boss: when, where and whom one fights.
struct sm_worldboss_turnnum : Row<sm_worldboss_turnnum> {
    int turnId = 0, gateId = 0, bossId = 0, orderId = 0;
    TextCell startTs, endTs;

    COLUMNS(turnId, startTs, endTs, gateId, bossId, orderId)
};

// A reward for demageValId damage in an edition.
struct sm_worldboss_demagereward : Row<sm_worldboss_demagereward> {
    int id = 0, demageValId = 0, orderId = 0;
    TextCell reward;

    COLUMNS(id, demageValId, reward, orderId)
};

// A reward for the places rank_start to rank_end.
struct sm_worldboss_rankreward : Row<sm_worldboss_rankreward> {
    int id = 0, rank_start = 0, rank_end = 0;
    TextCell reward;

    COLUMNS(id, rank_start, rank_end, reward)
};
