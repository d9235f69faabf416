#pragma once

#include "player/rules/activity_rules.h"
#include "services/activities/exchange_offers.h"

struct sm_activity_flipcardlottery_accumulate;

using Ins_ExchangeItem_FlipCardLottery = Ins_ExchangeItem;

// A box for so many turned cards. There is one at a time.
struct FlipCardLottery_AccumulateReward {
    int numId = 0;
    float progress = 0;

    const sm_activity_flipcardlottery_accumulate* mo() const;
    int lotteryNum() const; // cards turned so far
    std::vector<ItemVo> reward() const;
    bool isCanReceived() const;
    bool isHasReceived() const;
};

// The flip-card event: 25 cards face down. Each turned card brings something; enough complete lines end the board, pay
// for all of them and begin the next.
struct filpCardLottery {
    // So many tickets to be bought at once.
    struct LotteryTicketItemVo {
        static constexpr int maxNum = 10;
        int buyNum = 0;

        int costYuanbaoNum() const;
        ItemVo TicketItemVo() const { return {flipTicket, buyNum}; }
    };

    // What a complete line pays.
    struct grandRward {
        int id = 0;

        bool isUnlock() const; // all its cards are turned
        std::vector<ItemVo> reward() const;
    };

    int lotteryTicketNum() const;
    int lotteryActiveItemNum() const; // the currency of its shop
    int dailyCanFlipCardNum() const;
    std::int64_t dailyFlipCardEndTs() const;
    std::int64_t activeEndTs() const;
    OrderedMap<int, std::optional<ItemVo>> GetCards() const; // by their numbers from 1; none while face down
    std::vector<grandRward> GetGrandRward() const;
    bool isRefersh() const; // enough lines are complete
    std::vector<Ins_ExchangeItem_FlipCardLottery> GetExchangeItem() const;
    bool exchange_redTip() const;
};
