#pragma once

#include "config/record.h"

// A reward for all the cash bought so far.
struct sm_accumulaterecharge : Row<sm_accumulaterecharge> {
    int id = 0, yuanbao = 0;
    TextCell reward;

    COLUMNS(id, yuanbao, reward)
};

// The first purchase is thanked for on several days.
struct sm_firstrecharge_reward : Row<sm_firstrecharge_reward> {
    int id = 0, day = 0;
    TextCell reward;

    COLUMNS(id, day, reward)
};

// A gift for a code of one's own.
struct sm_token_gift : Row<sm_token_gift> {
    int id = 0, typeId = 0, plat = 0, startTs = 0, expirets = 0;
    TextCell reward, desc;

    COLUMNS(id, typeId, plat, startTs, expirets, reward, desc)
};

// A gift for a code that everybody knows.
struct sm_token_publicgift : Row<sm_token_publicgift> {
    int id = 0, plat = 0, startTs = 0, expirets = 0;
    TextCell tokenCode, reward, desc;

    COLUMNS(id, tokenCode, plat, reward, startTs, expirets, desc)
};
