#pragma once

#include "config/record.h"

// Everything that a bag can hold or a reward can give. 1 is gold, 2 cash, 3 stamina.
struct sm_item : Row<sm_item> {
    int typeId = 0, itemType = 0, pileNum = 0, quality = 0;
    TextCell name, icon, desc;

    COLUMNS(typeId, name, icon, desc, itemType, pileNum, quality)
};

// What box items contain.
struct sm_item_2023_box : Row<sm_item_2023_box> {
    int id = 0, typeId = 0, type = 0;
    TextCell name, contents, desc;

    COLUMNS(id, typeId, name, type, contents, desc)
};

// An offer of gold for cash.
struct sm_gold_exchange : Row<sm_gold_exchange> {
    int id = 0, gold = 0, cash = 0;
    TextCell name, icon, desc;

    COLUMNS(id, gold, cash, name, icon, desc)
};

// What the player gets for reaching a level.
struct sm_player_level : Row<sm_player_level> {
    int id = 0, level = 0;
    std::int64_t xp_need = 0, xp_required = 0;
    TextCell reward;

    COLUMNS(id, level, xp_need, xp_required, reward)
};
