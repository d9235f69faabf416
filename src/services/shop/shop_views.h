#pragma once

#include "player/records/item_vo.h"

struct sm_shop_box;
struct sm_shop_cash;
struct sm_shop_daily;
struct sm_shop_gategift;
struct sm_shop_gold;
struct sm_shop_junbei;
struct sm_shop_monthcard;
struct sm_shop_supply;

// The offers of the shop. Each is named by its id, and everything about it is read anew each time.

// The sections, as the server knows them.
enum class EnumShopGift {
    GateGift_Shop = 1,
    Daily_Shop,
    SJunBeiBox_Shop,
    BujiBox_Shop,
    Cash_Shop,
    Gold_Shop,
    GemBox_Shop,
    MonthCard_Shop,
    EquipBox_Shop,
};

// How an offer can be taken now.
enum class E_ShopBuyType {
    None,
    MianFei,  // for nothing
    GuangGao, // for an advert
    CostBuy,  // for its price
    DownTs,   // it is still cooling down
    NotSale,  // no more today
};

// A line of a box's odds.
struct shopItemVo {
    int qual = 0, rarity = 0;
    float per = 0;
};

// A pack that opens with the pass of a stage.
struct ShopUIData_GateGift {
    int typeId = 0;
    bool isCanBuy = false;

    const sm_shop_gategift* Mo() const;
    const sm_shop_gategift* gateGiftMo() const { return Mo(); }
    std::string name() const;
    std::string desc() const;
    int discount() const;
    int yuanjia() const; // the price
    std::vector<ItemVo> prizeList() const;
    bool isShow() const; // the panel opens on it
};

// One of today's offers: the first take is free, more cost an advert each.
struct ShopUIData_Daily {
    int typeId = 0;

    const sm_shop_daily* Mo() const;
    const sm_shop_daily* dailyShopMo() const { return Mo(); }
    ItemVo prize() const;
    int costNum() const;
    EnumShopCost costType() const;
    int discount() const;
    int guangGaoNum() const;
    E_ShopBuyType buyType() const;
    bool isCanBuy() const;
    std::int64_t freeBuyType() const; // 0: free, 1: for an advert, else the moment at which the next advert counts
};

// Draws that are on offer for a time.
struct ShopUIData_JunBei {
    int typeId = 0;

    const sm_shop_junbei* Mo() const;
    std::string name() const;
    std::string icon() const;
    int limitNum() const;
    int buyOne_Cost() const;
    int buyTen_Cost() const;
    ItemVo costItem() const; // how many of it the player has
    int keysFor(int draws) const;
    EnumShopCost costType_one() const { return costType(1); }
    EnumShopCost costType_ten() const { return costType(10); }
    std::vector<shopItemVo> percentList() const;

    // How often a good piece is sure to come, and a piece of the best kind.
    std::string promise() const;
    std::string bestPromise() const;

    // The server alone counts the draws: the client never knows how many are left, or when the sure one comes.
    int canBuyNum() const { return 0; }
    int bichu1() const { return 0; }
    int bichu2() const { return 0; }
    std::string GetBichuDate(int) const { return ""; }

private:
    EnumShopCost costType(int draws) const;
};

// A supply box, opened with items.
struct ShopUIData_Buji {
    int typeId = 0;

    const sm_shop_supply* Mo() const;
    std::string name() const;
    std::string desc() const;
    std::string icon() const;
    int limitNum() const;
    ItemVo costItem() const; // how many of it the player has
    int cost_needNum() const;
    bool isCanBuy() const { return costItem().count >= cost_needNum(); }
    std::string promise() const; // how often a good piece is sure to come
    std::vector<shopItemVo> percentList() const;
    std::string desc2() const { return ""; }

    // As with the armament, the server alone counts.
    int canBuyNum() const { return 0; }
    int bichuNum() const { return 0; }
};

// A box of gems or of equipment.
struct ShopUIData_GemBox {
    int typeId = 0;

    const sm_shop_box* Mo() const;
    std::string name() const;
    int cost_one() const;
    int cost_ten() const;
    ItemVo yaoshiNum_self() const;         // the player's keys
    ItemVo cost_one_yaoshi() const;        // the keys for one draw; none for who has none
    int bichuNum() const;                  // draws up to the sure one
    std::string bichu_GemQualName() const; // and what is sure then
    std::string GetGemQualName(int qual) const;
    OrderedMap<std::string, double> percentList() const; // by quality
    std::int64_t lastFreeReceiveTs() const;              // 0: a free draw is ready
};

// Gold for yuanbao, now and then for nothing.
struct ShopUIData_Gold {
    int typeId = 0;

    const sm_shop_gold* Mo() const;
    std::string name() const;
    std::string desc() const;
    std::string icon() const;
    int price() const;
    ItemVo prizeList() const;
    E_ShopBuyType buyType() const;
    std::int64_t downTs() const; // when it has cooled down; 0 when it has

private:
    std::int64_t start() const;
};

// Yuanbao for money.
struct ShopUIData_Cash {
    int typeId = 0;

    const sm_shop_cash* Mo() const;
    std::string name() const;
    std::string desc() const;
    std::string icon() const;
    int price() const;
    ItemVo prizeList() const;
    int rechargeNum() const; // bought so often
    bool isDouble() const { return !rechargeNum(); }
    std::string recharge_extraDesc() const;
};

// 1 is the card for resources, 2 the honour card.
struct ShopUIData_MonthCard {
    int typeId = 0;

    const sm_shop_monthcard* Mo() const;
    std::string name() const;
    std::string desc() const;
    int price() const;
    std::vector<ItemVo> buy_reward() const;
    std::vector<ItemVo> daily_reward() const;
    bool isHasBuy() const;
    bool shouldBuyOrRecharge() const; // it runs: buying prolongs it
    int LeftDays() const;
};

// The lists of the sections.
struct ShopUIData {
    std::vector<ShopUIData_GateGift> ShopUIData_GateGiftList() const; // what can be bought, or the next one to come
    std::vector<ShopUIData_Daily> shopUIData_DailyList() const;
    std::vector<ShopUIData_JunBei> ShopUIData_JunBeiList() const;
    std::vector<ShopUIData_Buji> bujiBoxList() const;
    std::vector<ShopUIData_GemBox> ShopBoxList() const;
    std::vector<ShopUIData_GemBox> EquipShopBoxList() const;
    std::vector<ShopUIData_Cash> cashList() const;
    std::vector<ShopUIData_Gold> goldList() const;
    std::vector<ShopUIData_MonthCard> monthCardList() const;
};
