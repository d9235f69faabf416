/*
 * Holds the player's counters, claim lists and moments as plain data, and answers a few questions
 * about the two timed cards. The answers are worked out anew at each call from monthCardShop_ts,
 * honourCardShop_ts and the current time, so no flag has to be cleared when a card runs out. The
 * honour card also feeds the daily stage gold here and the stamina limit in Player, so a change to
 * its end moment reaches both at once.
 */
#pragma once

#include "core/formats/fields.h"

// Everything else that the server counts for the player: what was bought, drawn and taken, when, and what is unlocked.
// Moments (...Ts, ..._ts) are Unix seconds.
struct Info_PrivateState {
    std::vector<int> gateGiftReceived, dailyShopReceived, dailyShopRandItems, goldShopReceived, cashShopReceived,
        LoginDays, day7_drawed;
    // The loop number starts at 1, unlike the other counters here, which start at 0.
    int day7_accumulate = 0, day7_accumulate_loopNum = 1;
    std::vector<int> day7_accumulateDrawed;
    // These moments have 64 bits, while many others below are plain int. Widen to 64 bits before
    // adding to or subtracting from the int ones.
    std::int64_t lastFreeGetTs_ShopBoxCommon = 0, lastFreeGetTs_ShopBoxBright = 0;
    // monthCardShop_ts and honourCardShop_ts are the moments at which the cards end, not those at
    // which they were bought. A value below 1 stands for no card. Both are compared with the
    // current time, so a card ends without any write to this record.
    int buyNum_ShopBoxCommon = 0, buyNum_ShopBoxBright = 0, dailyShop_GuangGaoNum = 0, dailyShop_GuangGaoTs = 0,
        goldShop_CoolDownTs_1 = 0, goldShop_GuangGaoNum = 0, goldShop_CoolDownTs_2 = 0, goldShop_CoolDownTs_3 = 0,
        monthCardShop_ts = 0, honourCardShop_ts = 0, guanggaoGetTiliNum = 0, buyTiliNum = 0;
    std::int64_t guanggaoGetTili_ts = 0;
    std::vector<int> rankReward_drawed_MainGate, rankReward_drawed_fightPower, announcement_drawed;
    int redTip_Mail = 0, redTip_RewardMainGateRank = 0, redTip_RewardFightPowerRank = 0;
    std::vector<int> funUnlockRecord, skillUnlockRecord;
    int skillLockerNumber = 0;
    std::vector<int> skillReLocked;
    int oldLevel = 0, upLevel = 0, challange_RedMask = 0, firstRecharge_receiveTag = 0;
    std::vector<int> firstRechargeRewardRecord;
    std::vector<std::string> HistoryNames;
    int lastRenameTs = 0;
    std::vector<int> accumulateRechargeRewardRecord;
    int firstRechargeUI_OpenTip = 0, lotteryNum = 0, lotteryNum_free = 0, activity_lottery_guanggaoTs = 0,
        lottery_qualGem_4 = 0;
    // The order of entries matters in funUnlockRecord_3: Player::isTriggerGuide returns its first
    // entry, or 0 when the list is empty. Sorting it or inserting at the front would change the
    // guide that is reported.
    std::vector<int> lotteryNumRewardReceived, lotteryExchange, funUnlockRecord_2, funUnlockRecord_3;
    int shop_gateGift_showGateId = 0;
    std::vector<int> limitTsBuy_RandIds, limitTsBuy_RewardRecord;
    std::int64_t nextDayLogin = 0;
    // Entries are texts here, unlike in most of the claim lists, so a lookup has to compare
    // strings and not numbers.
    std::vector<std::string> battlePassRewardReceived;
    int battlePass_gate_cost_ts = 0, battlePass_activePoint_cost_ts = 0, battlePass_tili_cost_ts = 0,
        battlePass_activePoint_refersh_ts = 0, battlePass_tili_refersh_ts = 0, battlePass_taskPoint = 0,
        battlePass_tili = 0;
    std::vector<int> day7_drawed_newPlayer;
    std::int64_t day7_drawed_newPlayer_startTs = 0;
    std::vector<int> day7_drawed_newPlayer_LoginDays;
    int buyNum_ShopBoxCommon_equip = 0, buyNum_ShopBoxBright_equip = 0;
    std::int64_t lastFreeGetTs_ShopBoxCommon_equip = 0, lastFreeGetTs_ShopBoxBright_equip = 0, onlineGiftts = 0;
    std::vector<int> onlineGiftIDs, YuanbaoBuy_RewardRecord;
    std::int64_t YuanbaoBuy_RefershTs = 0;
    std::vector<std::string> flipCard_RewardRecord;
    std::vector<int> flipCard_randGrandReward;
    int flipCardNum_all = 0, flipCardNum_daily = 0, flipCardLottery_endTs = 0;
    std::vector<int> flipCardLottery_AccumulateReward, flipCardLottery_exchange;
    int flipCardNum_turnNum = 0;
    std::vector<int> worldBoss_received;
    int gateSettleGold_daily = 0;

    // Each data member above is named here, in the order of declaration. A new member has to be
    // added to this list too if it is to be handled along with the others.
    FIELDS(gateGiftReceived, dailyShopReceived, dailyShopRandItems, goldShopReceived, cashShopReceived, LoginDays,
        day7_drawed, day7_accumulate, day7_accumulate_loopNum, day7_accumulateDrawed, lastFreeGetTs_ShopBoxCommon,
        lastFreeGetTs_ShopBoxBright, buyNum_ShopBoxCommon, buyNum_ShopBoxBright, dailyShop_GuangGaoNum,
        dailyShop_GuangGaoTs, goldShop_CoolDownTs_1, goldShop_GuangGaoNum, goldShop_CoolDownTs_2, goldShop_CoolDownTs_3,
        monthCardShop_ts, honourCardShop_ts, guanggaoGetTiliNum, buyTiliNum, guanggaoGetTili_ts,
        rankReward_drawed_MainGate, rankReward_drawed_fightPower, announcement_drawed, redTip_Mail,
        redTip_RewardMainGateRank, redTip_RewardFightPowerRank, funUnlockRecord, skillUnlockRecord, skillLockerNumber,
        skillReLocked, oldLevel, upLevel, challange_RedMask, firstRecharge_receiveTag, firstRechargeRewardRecord,
        HistoryNames, lastRenameTs, accumulateRechargeRewardRecord, firstRechargeUI_OpenTip, lotteryNum,
        lotteryNum_free, activity_lottery_guanggaoTs, lottery_qualGem_4, lotteryNumRewardReceived, lotteryExchange,
        funUnlockRecord_2, funUnlockRecord_3, shop_gateGift_showGateId, limitTsBuy_RandIds, limitTsBuy_RewardRecord,
        nextDayLogin, battlePassRewardReceived, battlePass_gate_cost_ts, battlePass_activePoint_cost_ts,
        battlePass_tili_cost_ts, battlePass_activePoint_refersh_ts, battlePass_tili_refersh_ts, battlePass_taskPoint,
        battlePass_tili, day7_drawed_newPlayer, day7_drawed_newPlayer_startTs, day7_drawed_newPlayer_LoginDays,
        buyNum_ShopBoxCommon_equip, buyNum_ShopBoxBright_equip, lastFreeGetTs_ShopBoxCommon_equip,
        lastFreeGetTs_ShopBoxBright_equip, onlineGiftts, onlineGiftIDs, YuanbaoBuy_RewardRecord, YuanbaoBuy_RefershTs,
        flipCard_RewardRecord, flipCard_randGrandReward, flipCardNum_all, flipCardNum_daily, flipCardLottery_endTs,
        flipCardLottery_AccumulateReward, flipCardLottery_exchange, flipCardNum_turnNum, worldBoss_received,
        gateSettleGold_daily)

    // Cards that are bought for a time.
    bool isHonourCardValid() const;
    // Full days only, so 0 does not mean that the card has ended: in its last day it is still
    // valid with 0 days left. Ask isHonourCardValid() to learn whether it works.
    int HonourCardLeftDays() const;
    bool isResMonthCardValid() const;
    // Rounded down in the same way as for the honour card.
    int ResMonthCardLeftDays() const;
    // Depends on the current time through the honour card, so the result can drop between two
    // calls; don't keep it for long.
    int stageGoldOfDay() const; // the most that the stages give; the honour card raises it
};
