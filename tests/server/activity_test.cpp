#include "core/dates.h"
#include "server_fixture.h"

#include "config/rows/passes.h"
#include "config/rows/unlocks.h"
#include "player/rules/activity_rules.h"
#include "server/progress.h"

#include <algorithm>

class ActivityServer : public ServerTest {
protected:
    int order(int cmd, const JsonList& args = {}) { return send(cmd, args).err; }
    Info_PrivateState state() { return player().privateState; }
    int owned(int item) { return player().store.GetItemNum(item); }
    void change(const std::function<void(PlayerRecord&)>& change) { server->change(uid, change); }
    // The events of the sample game begin on the day on which it was packed.
    static void goToEvents() {
        const auto* turntable = GameConfigData::Getsubfun_unlockMo(int(E_SubFunUnlockType::Lottory));
        Clock::jump(std::stoll(turntable->startTs) - serverNow() + 3600);
    }
};

TEST_F(ActivityServer, MilestonesOfTheSignInBeginAnewEveryTenDays) {
    change([](PlayerRecord& record) { record.player.privateState.day7_accumulate = 13; });
    EXPECT_EQ(order(CmdCode::active_day7_accumulateDrawreward, {4}), ErrCode::ok);
    EXPECT_EQ(order(CmdCode::active_day7_accumulateDrawreward, {4}), ErrCode::ope_err);
    EXPECT_EQ(order(CmdCode::active_Day7_AccumulateDrawreward_All), ErrCode::ok);
    EXPECT_EQ(state().day7_accumulateDrawed, (std::vector{4, 2, 6, 8, 10, 12}));
    EXPECT_EQ(state().day7_accumulate_loopNum, 2);
    EXPECT_EQ(order(CmdCode::active_Day7_AccumulateDrawreward_All), ErrCode::ope_err);
}

TEST_F(ActivityServer, WhoBuysAPassLaterGetsWhatItAdds) {
    const auto claim = [&] { return order(CmdCode::active_battlePassDrawReward, {1}); };
    EXPECT_EQ(claim(), ErrCode::ope_err) << "not reached";
    change([](PlayerRecord& record) { record.player.privateState.battlePass_taskPoint = 150; });
    EXPECT_EQ(claim(), ErrCode::ok);
    EXPECT_EQ(claim(), ErrCode::active_hasgetted);
    change([](PlayerRecord& record) { buyPass(record, int(E_SubFunUnlockType::ActivePoint_BattlePass)); });
    const int keys = owned(10301);
    EXPECT_EQ(claim(), ErrCode::ok);
    EXPECT_GT(owned(10301), keys);
    EXPECT_EQ(claim(), ErrCode::active_hasgetted);
    Clock::jump(29 * 86400);
    EXPECT_EQ(claim(), ErrCode::active_hasgetted);
    Clock::jump(86400);
    EXPECT_EQ(claim(), ErrCode::ope_err) << "a new season";
}

TEST_F(ActivityServer, PacksOnSaleAreLimited) {
    const std::vector<int> packs = state().limitTsBuy_RandIds;
    ASSERT_EQ(packs.size(), 3u);
    give("1,99999;2,99999");
    for (const int pack : packs) {
        const int limit = GameConfigData::Getactivity_promopackinfoMo(pack)->limitNum;
        for (int i = 0; i < limit; ++i) EXPECT_EQ(order(CmdCode::active_limitTsBuy, {pack}), ErrCode::ok);
        EXPECT_EQ(order(CmdCode::active_limitTsBuy, {pack}), ErrCode::user_shop_LimitNum);
    }
    EXPECT_EQ(order(CmdCode::active_limitTsBuy, {999}), ErrCode::user_shop_activeExpire);
}

TEST_F(ActivityServer, TheTurntableTakesTicketsAfterItsFreeDraw) {
    Clock::jump(-30 * daySeconds);
    EXPECT_EQ(order(CmdCode::active_lottery_Tree, {1}), ErrCode::user_shop_activeExpire);
    goToEvents();
    EXPECT_EQ(order(CmdCode::active_lottery_Tree, {1}), ErrCode::ok);
    EXPECT_EQ(order(CmdCode::active_lottery_Tree, {1}), ErrCode::notenough_item);
    give("801,7;2,90");
    EXPECT_EQ(order(CmdCode::active_lottery_Tree_cashExchange, {10}), ErrCode::ok);
    EXPECT_EQ(owned(801), 10);
    const Json reply = result(CmdCode::active_lottery_Tree, {10});
    EXPECT_EQ(fromJson<std::vector<int>>(reply["indexReward"]).size(), 10u);
    EXPECT_EQ(owned(801), 0);
    EXPECT_EQ(order(CmdCode::active_lotteryNumBox_RewardReceived, {10}), ErrCode::ok);
    EXPECT_EQ(order(CmdCode::active_lotteryNumBox_RewardReceived, {10}), ErrCode::active_hasgetted);
    EXPECT_EQ(order(CmdCode::active_lotteryNumBox_RewardReceived, {30}), ErrCode::ope_err);
}

// Three complete lines end a board, whichever cards are turned.
TEST_F(ActivityServer, CompleteLinesPayAndBeginTheNextBoard) {
    goToEvents();
    give("802,99");
    EXPECT_EQ(cardsOfLine(4).back(), cardsOnBoard);
    std::vector<int> lines;
    while (lines.size() < 3) {
        EXPECT_EQ(order(CmdCode::active_FlipCardLottery_DrawGrandReward), ErrCode::ope_err);
        const RespVo turned = send(CmdCode::active_FlipCardLottery_DrawCardReward, {});
        if (turned.err == ErrCode::user_shop_LimitNum) {
            Clock::jump(86400);
            continue;
        }
        ASSERT_EQ(turned.err, ErrCode::ok);
        for (const int line : fromJson<std::vector<int>>(turned.result["curUnlockLine"])) lines.push_back(line);
    }
    for (const int line : lines) EXPECT_TRUE(isLineComplete(player(), line));
    EXPECT_EQ(order(CmdCode::active_FlipCardLottery_DrawGrandReward), ErrCode::ok);
    EXPECT_TRUE(state().flipCard_RewardRecord.empty());
    EXPECT_EQ(state().flipCardNum_turnNum, 1);
}
