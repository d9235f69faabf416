#pragma once

#include "config/record.h"

// A tier of a battle pass. typeId is the points, stamina or stage that reaches it.
struct PassColumns {
    int id = 0, type = 0, typeId = 0;
    TextCell name, rewards_1, rewards_2;

    COLUMNS(id, type, typeId, name, rewards_1, rewards_2)
};

struct sm_activity_battlepass : Row<sm_activity_battlepass>, PassColumns {};

// The same tiers, listed by pass.
struct sm_activity_battlepass_type : Row<sm_activity_battlepass_type>, PassColumns {};

// A gift for onlineSec seconds of play.
struct sm_activity_onlinegift : Row<sm_activity_onlinegift> {
    int id = 0, typeId = 0, onlineSec = 0;
    TextCell name, icon, desc, rewardstr;

    COLUMNS(id, typeId, onlineSec, name, icon, desc, rewardstr)
};

// An offer that can be bought limitNum times. cost is a currency and an amount.
struct sm_activity_cashmall : Row<sm_activity_cashmall> {
    int id = 0, typeId = 0, limitNum = 0;
    TextCell name, desc, reward, cost;

    COLUMNS(id, typeId, name, desc, reward, limitNum, cost)
};

// An offer of the limited-time sale.
struct PromotionColumns {
    int id = 0, typeId = 0, type = 0, limitNum = 0;
    TextCell name, desc, reward, cost;

    COLUMNS(id, typeId, name, desc, type, reward, limitNum, cost)
};

struct sm_activity_promopackinfo : Row<sm_activity_promopackinfo>, PromotionColumns {};

// The same offers, listed by type.
struct sm_activity_promopackinfo_type : Row<sm_activity_promopackinfo_type>, PromotionColumns {};
