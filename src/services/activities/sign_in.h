#pragma once

#include "player/records/item_vo.h"

struct sm_activity_day7;

// The sign-in: a reward for each day on which the player came, and milestones that begin anew every ten days.
struct Day7_SignUI {
    struct Day7 {
        int day = 0;

        const sm_activity_day7* Mo() const;
        std::vector<ItemVo> item() const;
        bool isHasReceived() const;
        bool isCanReceive() const;
        bool isCurLogin() const; // the day that the player is on
    };

    struct active_accumulate {
        int day = 0; // so many sign-ins in all
        int id = 0;
        float progress = 0; // from the milestone before; above 1 once it is passed

        std::vector<ItemVo> price() const;
        bool isCanReceived() const;
        bool isReceived() const;
    };

    std::vector<Day7> priceList() const;
    std::vector<active_accumulate> accumulateList() const;
    int day7_accumulate() const;
    std::int64_t endTs() const; // midnight on the device
    bool isHasNoReceived_SignPrize() const;
    bool isHasNoReceived_AccumulatePrize() const;
};
