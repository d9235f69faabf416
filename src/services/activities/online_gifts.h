#pragma once

#include "player/records/item_vo.h"

struct sm_activity_onlinegift;

// A gift for so many seconds in the game today. Between two answers of the server the seconds are counted here.
struct OnlineGift_UIVO {
    int typeId = 0;

    const sm_activity_onlinegift* Mo() const;
    std::int64_t accumulateTs() const;
    int Minutes() const;
    std::vector<ItemVo> rewards() const;
    bool HasDrawed() const;
    bool CanDraw() const;
    std::int64_t remainTs() const;

    static std::int64_t onlineGiftts(); // seconds so far
};
