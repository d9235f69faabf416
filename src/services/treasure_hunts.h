#pragma once

#include "player/info_store.h"
#include "player/unlock_rules.h"

struct sm_activity_time;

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
    std::int64_t coolTs() const; // when the free draw returns
    int ticket() const;          // the item
    int tickets() const;         // how many the player has
    int lotteryTicket(int draws) const;
    bool isEnoughLotteryTicket(int num) const { return tickets() >= num; }
    ItemVo exchangeTicket(int num) const; // what the missing ones cost

private:
    static std::vector<Ins_FaBao> treasures(const std::string& items);
};

// It never ends; tickets cost gold, and missing gold can be paid with as much yuanbao.
struct Permanent_Treasurehunt_Vo : Treasurehunt_Vo {
    Permanent_Treasurehunt_Vo();
    int cash_exchangeTicket(int num) const;
};

// Some treasures are easier to get for a time; tickets cost yuanbao.
struct limitedtime_treasurehunt_Vo : Treasurehunt_Vo {
    limitedtime_treasurehunt_Vo();
};

// What a hunt has made of the player's treasures: new ones, and one entry for each star that was gained.
struct FaBaoUnlock_UpSatr_Vo {
    std::vector<Ins_FaBao> unlockFabao, upStarFabao;
};
