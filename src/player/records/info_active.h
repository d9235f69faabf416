#pragma once

#include "core/formats/fields.h"

// What the treasure hunts count towards their sure prizes, and the hunts whose free draw is used up.
struct Info_Active {
    int limitTime_treasure_hunt_lotteryNum = 0, treasureHuntLottery_startTs = 0, treasureHuntLottery_up_tag = 1,
        permanentTreasureHuntLotteryNum = 0;
    std::vector<int> treasure_mianfeiRecord;
    OrderedMap<int, int> limitTime_treasure_time;

    FIELDS(limitTime_treasure_hunt_lotteryNum, treasureHuntLottery_startTs, treasureHuntLottery_up_tag,
        permanentTreasureHuntLotteryNum, treasure_mianfeiRecord, limitTime_treasure_time)
};
