#pragma once

#include "player/records/item_vo.h"

struct sm_activity_promopackinfo;

// The packs that the game server has picked for the player. They change every few days.
struct LimitTsBuy_UI {
    struct rewardVo {
        int typeId = 0;

        const sm_activity_promopackinfo* Mo() const;
        std::vector<ItemVo> reward() const;
        int curBuyNum() const; // taken so far
        int maxBuyNum() const;
        int costType() const; // gold or yuanbao
        int costNum() const;
    };

    std::vector<rewardVo> rewardList() const;
    std::int64_t refershTs() const;
};
