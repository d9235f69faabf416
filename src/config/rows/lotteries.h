#pragma once

#include "config/record.h"

// A prize of the lucky turntable. per is its chance out of 1; position 1 keeps it off the wheel.
struct sm_activity_lottery_tree : Row<sm_activity_lottery_tree> {
    int id = 0, position = 0;
    double per = 0;
    TextCell name, reward, etc;

    COLUMNS(id, name, position, per, reward, etc)
};

// A box for id draws at the turntable.
struct sm_activity_lotterynum_accumulate : Row<sm_activity_lotterynum_accumulate> {
    int id = 0;
    TextCell icon, reward, desc, etc;

    COLUMNS(id, icon, reward, desc, etc)
};

// What an event's shop exchanges, at most exchangeNum times.
struct ExchangeColumns {
    int id = 0, exchangeNum = 0;
    TextCell cost, reward, desc;

    COLUMNS(id, exchangeNum, cost, reward, desc)
};

struct sm_activity_lotteryitem_exchange : Row<sm_activity_lotteryitem_exchange>, ExchangeColumns {};

// A box for id turned cards.
struct sm_activity_flipcardlottery_accumulate : Row<sm_activity_flipcardlottery_accumulate> {
    int id = 0;
    TextCell icon, reward, desc, etc;

    COLUMNS(id, icon, reward, desc, etc)
};

struct sm_activity_flipcardlottery_exchange : Row<sm_activity_flipcardlottery_exchange>, ExchangeColumns {};

// What a completed line of cards may give on the boards flipCount_start to flipCount_end.
struct sm_activity_flipcardlottery_grandreward : Row<sm_activity_flipcardlottery_grandreward> {
    int id = 0, typeId = 0, flipCount_start = 0, flipCount_end = 0;
    TextCell reward;

    COLUMNS(id, typeId, reward, flipCount_start, flipCount_end)
};

// Which cards form a line. Lines count from 0.
struct sm_activity_flipCardLottery_lineIds : Row<sm_activity_flipCardLottery_lineIds> {
    int id = 0, lineId = 0;
    TextCell cardIds;

    COLUMNS(id, lineId, cardIds)
};
