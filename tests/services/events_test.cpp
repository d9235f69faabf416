#include "config/lotteries.h"
#include "config/passes.h"
#include "services/active_proc.h"
#include "services/battle_passes.h"
#include "services/services_fixture.h"

class EventsTest : public ServicesTest {
protected:
    EventsTest() : ServicesTest(ASSETS_DIR) {}

    Info_PrivateState& state = player.privateState;
};

TEST_F(EventsTest, AStepOfAPassWaitsAgainForWhoBuysThePass) {
    sm_activity_battlepass step;
    step.id = 7;
    step.type = int(E_SubFunUnlockType::ActivePoint_BattlePass);
    step.typeId = 100;
    tables.put(step);
    load();
    const ZhangLing_UI::ZhangLing_ItemVo view{7};
    using State = Enum_RewardReceiveType;
    state.battlePass_taskPoint = 80;
    EXPECT_EQ(view.type(), State::NotCompleted);
    state.battlePass_taskPoint = 100;
    EXPECT_EQ(view.type(), State::Finish);
    state.battlePassRewardReceived = {"9-1-100"};
    EXPECT_EQ(view.type(), State::Draw);
    state.battlePass_activePoint_cost_ts = 1;
    EXPECT_EQ(view.type(), State::Finish);
    state.battlePassRewardReceived.push_back("9-2-100");
    EXPECT_EQ(view.type(), State::Draw);
}

// Prizes at position 1 are drawn, but have no place on the wheel.
TEST_F(EventsTest, DrawnPrizesFindTheirPlaceOnTheWheel) {
    for (const auto& [id, position] : {std::pair(5, 2), {6, 1}, {7, 3}}) {
        sm_activity_lottery_tree prize;
        prize.id = id;
        prize.position = position;
        prize.reward = "1,50";
        tables.put(prize);
    }
    load();
    reply(R"({"gold":9,"cash":8,"indexReward":[7,6,5],"reward_Gem":[]})");
    std::vector<std::pair<int, int>> drawn;
    ActiveProc::Instance().Lottery_Tree(10, [&](const std::vector<RewardItem>& prizes) {
        for (const RewardItem& prize : prizes) drawn.emplace_back(prize.index, prize.item.count);
    });
    settle();
    EXPECT_EQ(lastAsked(), "6103[10]");
    EXPECT_EQ(drawn, (std::vector<std::pair<int, int>>{{1, 50}, {0, 50}, {0, 50}}));
    EXPECT_EQ(player.baseInfo.gold, 9);
}

TEST_F(EventsTest, MissingTicketsHaveAPrice) {
    sm_globalsettings settings;
    settings.activity_lottery_tree_one_cost = "801,1";
    settings.activity_lottery_tree_ten_cost = "801,10";
    settings.activity_lottery_oneCost_cash = 30;
    tables.put(settings);
    load();
    player.store.items[801] = 7;
    player.baseInfo.cash = 80;
    const auto ten = LotteryTree_PrizeItem().GetExchangeLotteryInfo(10);
    EXPECT_EQ(std::pair(ten.lotteryItemNum, ten.cash), std::pair(3, 90));
    EXPECT_EQ(ten.cash_miss(), 10);
    EXPECT_EQ(LotteryTree_PrizeItem().GetExchangeLotteryInfo(1).lotteryItemNum, 0);
}

TEST_F(EventsTest, BoxesForTurnedCardsComeOneAfterTheOther) {
    for (const int cards : {10, 30}) {
        sm_activity_flipcardlottery_accumulate box;
        box.id = cards;
        tables.put(box);
    }
    load();
    const auto next = [&](int turned, std::vector<int> taken) {
        state.flipCardNum_all = turned;
        state.flipCardLottery_AccumulateReward = std::move(taken);
        const auto box = ActiveProc::GetAccumulateBox_FlipCardLottery();
        return box ? std::pair(box->numId, box->progress) : std::pair(0, 0.f);
    };
    EXPECT_EQ(next(5, {}), std::pair(10, 0.5f));
    EXPECT_EQ(next(30, {}), std::pair(10, 3.f)) << "waits to be opened";
    EXPECT_EQ(next(10, {10}), std::pair(30, 0.f));
    EXPECT_EQ(next(30, {10}), std::pair(30, 1.f));
    EXPECT_EQ(next(30, {10, 30}), std::pair(0, 0.f));
}

TEST_F(EventsTest, OffersOfAnEventRunOut) {
    sm_activity_flipcardlottery_exchange offer;
    offer.id = 4;
    offer.exchangeNum = 2;
    offer.cost = "602,80";
    offer.reward = "3,30";
    tables.put(offer);
    load();
    const auto now = [] { return filpCardLottery().GetExchangeItem().at(0).type(); };
    EXPECT_EQ(now(), Enum_ItemExchange::NotExchange);
    player.store.items[602] = 80;
    EXPECT_EQ(now(), Enum_ItemExchange::CanExchange);
    state.flipCardLottery_exchange = {4, 4};
    EXPECT_EQ(now(), Enum_ItemExchange::SellOut);
}
