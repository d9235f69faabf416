#pragma once

#include "net/proxy_base.h"
#include "player/records/info_private_state.h"
#include "player/rules/rewards.h"
#include "services/activities/flip_cards.h"
#include "services/activities/lottery_tree.h"
#include "services/activities/online_gifts.h"
#include "services/growth/treasure_hunts.h"

// What the server counts of today's time in the game.
struct OnlineGiftInfo_RetVo {
    int onlineGiftts = 0; // seconds
    std::vector<int> onlineGiftIDs;

    FIELDS(onlineGiftts, onlineGiftIDs)
};

// Takes the rewards of sign-ins, online time, events and passes, and the offers of their shops.
class ActiveProc : public ProxyBase<ActiveProc> {
public:
    // The exchange lists show a red dot until the player has looked at them in this run.
    bool Exchange_RedTip_mask = true, filpCardLottery_exchangeRedTip = true;

    void Day7_DrawReward(int day, RewardAction done = {}) const;
    void Day7_AccumulateDrawReward(int id, RewardAction done = {}) const;
    void Day7_AccumulateDrawReward_All(RewardAction done = {}) const;
    void Day7_DrawReward_NewPlayer(int day, RewardAction done = {}) const;
    static bool isHasNoReceived_Sign(); // a day or a milestone waits
    void DrawPackageByCode(int activeId, const std::string& code, Callback<bool> done = {}) const;

    void GetOnlineInfo(Callback<const OnlineGiftInfo_RetVo&> done = {}) const;
    void Draw_onlinegift(int typeId, RewardAction done = {}) const;
    static std::vector<OnlineGift_UIVO> GetOnlineGift_UIVOs();

    void BattlePass_DrawReward(int id, RewardAction done = {}) const;
    void LimitTsBuy_Drawreward(int typeId, RewardAction done = {}) const;
    void YanBaoBuyItemActive_DrawReward(int typeId, RewardAction done = {}) const;

    // The lucky turntable: what is missing for `num` draws is bought, the number of draws earns boxes.
    void Lottery_Tree(int num, Callback<const std::vector<RewardItem>&> done = {}) const;
    static int GetLotteryRewardIndex(int id); // the place of a prize on the wheel
    void Lottery_cashExchange(int num, Callback<> done = {}) const;
    void LotteryNumBox_RewardReceived(int numId, RewardAction done = {}) const;
    void LotteryExchangeItem(int id, RewardAction done = {}) const;

    // Turns a card, and tells its number, what it brought and the lines that it completed.
    void FlipCardLottery_DrawReward(
        Callback<int, const ItemVo&, const std::vector<int>&> done = {}, Callback<> refused = {}) const;
    static std::optional<FlipCardLottery_AccumulateReward> GetAccumulateBox_FlipCardLottery(); // none: all are taken
    void FlipCardLottery_BuyTickets(int num, RewardAction done = {}) const;
    void FlipCardLottery_DrawGrandReward(RewardAction done = {}) const;
    void FlipCardLottery_DrawAccumulateReward(RewardAction done = {}) const;
    void FlipCardLottery_Exchange(int id, RewardAction done = {}) const;

    // Draws treasures, 1 or 10 at a time (treasure_hunts.cpp). Missing tickets are bought.
    using HuntAction = Callback<const std::vector<ItemVo>&, const FaBaoUnlock_UpSatr_Vo&>;
    void TreasureHunt_LotteryReward(E_FunUnlockType funType, int type, HuntAction done = {}) const;
    void PermanentTreasureHunt_LotteryReward(int type, HuntAction done = {}) const;
    void Active_ResetInfo(E_FunUnlockType type, Callback<> done = {}) const; // a new day of the treasure hunts

private:
    // What a reply changes beside the store and the cash.
    enum { Gold = 1, State = 2 };
    using Record = std::vector<int> Info_PrivateState::*;
    // `record` remembers the first argument as taken.
    static void claim(int cmd, JsonList args, int parts, RewardAction done, Record record = nullptr);
};
