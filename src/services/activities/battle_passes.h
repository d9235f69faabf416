#pragma once

#include "player/records/item_vo.h"

struct sm_activity_battlepass;

// A battle pass: steps that points, stamina or stages reach. Each brings something to everybody, and more to those who
// own the pass.
struct ZhangLing_UI {
    struct ZhangLing_ItemVo {
        int id = 0;

        const sm_activity_battlepass* Mo() const;
        std::vector<ItemVo> rewards_base() const;
        std::vector<ItemVo> rewards_high() const;
        bool isUnlock_highReward() const;
        Enum_RewardReceiveType type() const;
    };

    E_SubFunUnlockType type;

    std::vector<ZhangLing_ItemVo> rewards() const;
    bool is_redTip() const;
    std::string zhanLingValue() const; // how far the player has come
    std::int64_t ts() const;           // the end of its season; 0: it has none
    bool isHasBuy() const;
    int rmb() const; // its price
};
