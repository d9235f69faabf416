#pragma once

#include "player/records/item_vo.h"

struct sm_activity_day7sign_newplayer;

// The sign-in of a player's first days, with rewards and records of its own. Nothing uses it yet.
struct Day7_SignUI_NewPlayer {
    struct Day7 {
        int day = 0;

        const sm_activity_day7sign_newplayer* Mo() const;
        std::vector<ItemVo> item() const;
        bool isHasReceived() const;
        bool isCanReceive() const;
        bool isCurLogin() const;
    };

    std::vector<Day7> priceList() const;
    bool isExistCanReceive() const;
    std::int64_t endTs() const; // twenty days after its begin; 0 before that
};
