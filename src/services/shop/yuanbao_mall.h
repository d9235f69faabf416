#pragma once

#include "player/records/item_vo.h"

#include <cstdint>

struct sm_activity_cashmall;

// The little yuanbao shop. Each of its goods can be had so many times a day.
struct YanBaoBuyItemActive_UI {
    struct rewardVo {
        int typeId = 0;

        const sm_activity_cashmall* Mo() const;
        std::vector<ItemVo> reward() const;
        int costType() const; // an item: 1 gold, 2 yuanbao
        int costNum() const;  // 0: free
        int curBuyNum() const;
        int maxBuyNum() const;
        bool isExsitRedTip() const { return !costNum() && curBuyNum() < maxBuyNum(); }
    };

    std::vector<rewardVo> rewardList() const;
    std::int64_t refershTs() const; // the next day begins
};
