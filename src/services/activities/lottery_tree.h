#pragma once

#include "services/activities/exchange_offers.h"
#include "services/shop/shop_views.h"

struct sm_activity_lotterynum_accumulate;

// A prize of the lucky turntable.
struct RewardItem {
    int index = 0; // its place on the wheel
    ItemVo item;
    double per = 0;          // its chance in percent
    bool isFirstGet = false; // the player's first gem of a high quality
};

// A box for so many draws.
struct LotteryNumRewardBox {
    int numId = 0;
    float progress = 0; // from the box before; above 1 once it is passed

    const sm_activity_lotterynum_accumulate* mo() const;
    std::vector<ItemVo> reward() const;
    bool isCanReceived() const;
    bool isHasReceived() const;
};

// The lucky turntable. Each draw costs a ticket; missing ones can be bought.
struct LotteryTree_PrizeItem {
    // What the tickets cost that are missing for one draw or for ten.
    struct ExchangeLottery {
        int lotteryNum = 0, lotteryItemNum = 0, cash = 0;

        bool isCanExchange() const;
        int cash_miss() const;
        Enum_GotoType gotoType() const { return Enum_GotoType::Shop; } // for who lacks yuanbao
    };

    int lotteryNum_can() const; // draws that are left
    int lotteryNum_already() const;
    ItemVo cost_one() const;
    ItemVo cost_ten() const;
    ItemVo cost_self() const;                 // the tickets that the player has
    ItemVo ExchangeItem() const;              // the currency of its shop
    E_ShopBuyType buyType() const;            // free while free draws are left
    std::int64_t downTs() const { return 0; } // draws never cool down
    std::int64_t ts() const;                  // its end
    std::vector<LotteryNumRewardBox> boxList() const;
    std::vector<RewardItem> reward(int position) const; // 0: those on the wheel
    std::vector<Ins_ExchangeItem> GetExchangeItem() const;
    ExchangeLottery GetExchangeLotteryInfo(int lNum) const;

    bool Lottery_RedTip() const;
    bool boxList_RedTip() const;
    bool LotteryTreeMainUI_RedTip() const { return Lottery_RedTip() || boxList_RedTip(); }
    bool Exchange_RedTip() const;
};
