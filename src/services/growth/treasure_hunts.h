#pragma once

#include "player/records/info_store.h"
#include "player/rules/unlock_rules.h"

struct sm_activity_time;
struct sm_limitedtime_treasurehunt;
struct sm_permanent_treasurehunt;

enum class E_LotteryType { MianFei = 1, Ticket }; // today's free draw is still open, or used up

// A pool of magic treasures. What is drawn from it is up to the server.
struct Treasurehunt_Vo {
    E_FunUnlockType funType;

    // What the table says about the present edition; nothing while none is on.
    std::string up_fabao, common_fabao, bichu_2, ticketPrice, cost_one, cost_ten, rules_desc, per_desc;

    const sm_activity_time* orderMo() const;
    std::int64_t endTs() const;
    std::vector<Ins_FaBao> upFaBao() const { return treasures(up_fabao); }
    std::vector<Ins_FaBao> commonFaBao() const { return treasures(common_fabao); }
    int lotteryNum() const; // draws up to the sure prize
    E_LotteryType lotteryType_one() const;
    std::int64_t coolTs() const;                     // when the free draw returns
    int ticket() const;                              // the item
    int tickets() const;                             // how many the player has
    std::optional<ItemVo> lotteryTicket_one() const; // what a draw costs
    std::optional<ItemVo> lotteryTicket_ten() const;
    int lotteryTicket(int draws) const;                                      // only the number
    std::optional<ItemVo> getLotteryCost(E_LotteryType) const { return {}; } // no draw costs more than its tickets
    bool isEnoughLotteryTicket(int num) const { return tickets() >= num; }
    ItemVo exchangeTicket(int num) const; // what the missing ones cost

private:
    static std::vector<Ins_FaBao> treasures(const std::string& items);
};

// It never ends; tickets cost gold, and missing gold can be paid with as much yuanbao.
struct Permanent_Treasurehunt_Vo : Treasurehunt_Vo {
    Permanent_Treasurehunt_Vo();

    const sm_permanent_treasurehunt* mo() const;
    std::vector<Ins_FaBao> faBao() const { return commonFaBao(); }
    ItemVo selfGold() const;
    ItemVo gold_exchangeTicket(int num) const { return exchangeTicket(num); }
    ItemVo cash_exchangeTicket(int num) const;
    bool isEnoughGold(int num) const { return selfGold().count >= gold_exchangeTicket(num).count; }
    bool isEnoughCash(int num) const;
};

// Some treasures are easier to get for a time; tickets cost yuanbao.
struct limitedtime_treasurehunt_Vo : Treasurehunt_Vo {
    limitedtime_treasurehunt_Vo();

    const sm_limitedtime_treasurehunt* mo() const;
    int limitTime_treasure_hunt_lotteryNum() const { return lotteryNum(); }
    ItemVo selfCash() const;
    ItemVo cash_exchangeTicket(int num) const { return exchangeTicket(num); }
    bool isEnoughCash(int num) const { return selfCash().count >= cash_exchangeTicket(num).count; }
};

// What a hunt has made of the player's treasures: new ones, and one entry for each star that was gained.
struct FaBaoUnlock_UpSatr_Vo {
    std::vector<Ins_FaBao> unlockFabao, upStarFabao;
};
