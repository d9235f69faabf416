#pragma once

#include "services/exchange_offers.h"

// A box for so many turned cards. There is one at a time.
struct FlipCardLottery_AccumulateReward {
    int numId = 0;
    float progress = 0;

    int lotteryNum() const; // cards turned so far
    std::vector<ItemVo> reward() const;
    bool isCanReceived() const;
    bool isHasReceived() const;
};

// The flip-card event: 25 cards face down. Each turned card brings something; enough complete lines end the board, pay
// for all of them and begin the next.
struct filpCardLottery {
    static constexpr int cards = 25, ticket = 802, ticketsAtOnce = 10;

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
    std::vector<grandRward> GetGrandRward() const;
    bool isRefersh() const; // enough lines are complete
    std::vector<Ins_ExchangeItem> GetExchangeItem() const;
    bool exchange_redTip() const;
    static int costYuanbaoNum(int tickets);
};
