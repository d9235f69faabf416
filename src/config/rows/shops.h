#pragma once

#include "config/record.h"

// The names of what can be bought.
struct sm_shop : Row<sm_shop> {
    int typeId = 0, price = 0;
    TextCell name, desc;

    COLUMNS(typeId, name, desc, price)
};

// An offer of the daily shop. type 1 is the free one; costType is 1 free, 2 gold, 3 cash, 4 an item.
struct sm_shop_daily : Row<sm_shop_daily> {
    int id = 0, typeId = 0, type = 0, costType = 0, costNum = 0, discount = 0, num = 0, freeNum = 0, downTs = 0,
        per = 0;
    TextCell reward;

    COLUMNS(id, typeId, type, costType, costNum, discount, num, freeNum, downTs, reward, per)
};

// A box of gems (types 1 and 2) or equipment (3 and 4). freeDownTs is in days.
// bichu1 is a guarantee: every n-th box yields at least this quality.
struct sm_shop_box : Row<sm_shop_box> {
    int id = 0, typeId = 0, type = 0, cost_one = 0, cost_ten = 0, freeDownTs = 0;
    TextCell name, desc, icon, cost_one_yaoshi, cost_ten_yaoshi, bichu1, bichu2, percent, percentDesc;

    COLUMNS(id, typeId, name, type, desc, icon, cost_one, cost_ten, cost_one_yaoshi, cost_ten_yaoshi, bichu1, bichu2,
        freeDownTs, percent, percentDesc)
};

// Gold for cash, now and then for nothing. downTs is the pause between two takes in seconds.
struct sm_shop_gold : Row<sm_shop_gold> {
    int id = 0, typeId = 0, price = 0, freeNum = 0, discount = 0, guanggaoNum = 0, downTs = 0;
    TextCell name, desc, reward, icon;

    COLUMNS(id, typeId, name, desc, price, reward, icon, freeNum, discount, guanggaoNum, downTs)
};

// A pack of the cash section. extra_desc lists a note for each time it was bought before.
struct sm_shop_cash : Row<sm_shop_cash> {
    int id = 0, typeId = 0, price = 0;
    TextCell name, desc, reward, extra_reward, extra_desc, icon;

    COLUMNS(id, typeId, name, desc, reward, extra_reward, extra_desc, icon, price)
};

// Draws that are on offer for a time.
struct sm_shop_junbei : Row<sm_shop_junbei> {
    int id = 0, typeId = 0, limitNum = 0, cost_one = 0, cost_ten = 0, gold = 0;
    TextCell name, desc, desc2, icon, cost_item, percent, bichu_1, bichu_2, startTs, endTs;

    COLUMNS(id, typeId, name, desc, desc2, icon, limitNum, cost_item, cost_one, cost_ten, percent, gold, bichu_1,
        bichu_2, startTs, endTs)
};

// A supply box, opened with keys.
struct sm_shop_supply : Row<sm_shop_supply> {
    int id = 0, typeId = 0, type = 0, limitNum = 0, gold = 0;
    TextCell name, desc, icon, cost, percent, bichu;

    COLUMNS(id, typeId, name, type, desc, icon, limitNum, cost, percent, gold, bichu)
};

// The month cards: 1 resources, 2 honour.
struct sm_shop_monthcard : Row<sm_shop_monthcard> {
    int typeId = 0, price = 0;
    TextCell name, buy_reward, daily_reward, desc;

    COLUMNS(typeId, name, buy_reward, daily_reward, desc, price)
};

// A pack that opens with a stage, whose id is the pack's typeId.
struct sm_shop_gategift : Row<sm_shop_gategift> {
    int typeId = 0, price = 0, discount = 0, limitNum = 0;
    TextCell name, reward, icon, desc;

    COLUMNS(typeId, name, reward, price, discount, limitNum, icon, desc)
};
