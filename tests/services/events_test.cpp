/*
 * Checks what the event and shop services show and announce for a given player, tables and server
 * reply. Tests that need rows put them into tables before load, then set state or queue an answer
 * with reply, and compare what the views or callbacks give. The views work out their answer from
 * the current state on each call, so one test can walk through several situations by changing the
 * state in between.
 */
#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "config/rows/lotteries.h"
#include "config/rows/passes.h"
#include "config/rows/shops.h"
#include "config/rows/treasures.h"
#include "services/activities/active_proc.h"
#include "services/activities/battle_passes.h"
#include "services/activities/new_player_sign_in.h"
#include "services/services_fixture.h"
#include "services/shop/yuanbao_mall.h"

class EventsTest : public ServicesTest {
protected:
    EventsTest() : ServicesTest(ASSETS_DIR) {}

    // Refers to the fixture's own player, not a copy, so setting it changes what the views read.
    // The base class is built first, so player exists when this is bound.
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
    // The record ends with the step's typeId. The 1 in the middle stands for the reward that needs
    // no purchase, the 2 further down for the bought one.
    state.battlePassRewardReceived = {"9-1-100"};
    EXPECT_EQ(view.type(), State::Draw);
    // A purchase time other than 0 adds a second reward to the same step, so a step already drawn
    // can be drawn once more.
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
    // The wheel starts at position 2. Prize 7 at position 3 gets index 1, prize 5 at position 2
    // gets index 0, and prize 6 at position 1 falls back to 0. The order of indexReward is kept.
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
    // Ten draws need 10 tickets and 7 are there, so 3 are missing at 30 each: 90 yuanbao, 10 more
    // than the 80 owned. A single draw is covered by the tickets. lotteryItemNum is the number
    // missing, not the number needed.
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
    // Returns the first box not yet taken, or 0 when none is left. Progress runs from the previous
    // box to this one and is not capped: 30 cards are 30 / 10 = 3 for the first box, but (30 - 10)
    // / (30 - 10) = 1 for the second. The expected values are exact as floats, so they can be
    // compared with ==.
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
    // Each entry is one exchange of offer 4, so two entries reach exchangeNum. Sold out wins over
    // the 80 of item 602 that would still pay for another.
    state.flipCardLottery_exchange = {4, 4};
    EXPECT_EQ(now(), Enum_ItemExchange::SellOut);
}

// The date is that of Beijing, the midnight that of the device.
TEST_F(EventsTest, ADayEndsAtTheSameMomentForAllActivities) {
    constexpr std::int64_t hour = 3600, day = 24 * hour, monday = 1'767'571'200; // 00:00 UTC
    // Each end is the midnight after Beijing's date, taken in the device's zone. In the first case
    // it is Monday in Beijing, and that day ends on the device at 24 - 8 = 16:00 UTC. In the last
    // the device shows Sunday 21:00, but Beijing has Monday, so the end is Tuesday 00:00 at UTC-5,
    // or 05:00 UTC.
    const struct {
        std::int64_t now, zone, end;
    } cases[] = {
        {monday + 4 * hour, 8 * hour, monday + day - 8 * hour}, {monday + 4 * hour, 0, monday + day},
        {monday + 17 * hour, 0, monday + 2 * day},               // Beijing has Tuesday
        {monday + 2 * hour, -5 * hour, monday + day + 5 * hour}, // the device has Sunday
    };
    for (const auto& [now, zone, end] : cases) {
        SCOPED_TRACE(std::to_string(now - monday) + " in zone " + std::to_string(zone));
        Clock::drive(now * 1000, int(zone));
        state.day7_drawed_newPlayer_startTs = int(now);
        EXPECT_EQ(filpCardLottery().dailyFlipCardEndTs(), end);
        EXPECT_EQ(YanBaoBuyItemActive_UI().refershTs(), end);
        EXPECT_EQ(Treasurehunt_Vo{E_FunUnlockType::Permanent_TreasureHunt}.coolTs(), end);
        // The sign-in starts now and its first day counts, so 20 days end 19 days after the end of
        // today.
        EXPECT_EQ(Day7_SignUI_NewPlayer().endTs(), end + 19 * day);
    }
}

TEST_F(EventsTest, OnlyThePlayersFirstFineGemIsMarked) {
    for (const int quality : {3, 4}) {
        sm_gem gem;
        gem.typeId = 20000 + quality, gem.qual = quality;
        tables.put(gem);
        sm_item item;
        item.typeId = gem.typeId, item.itemType = int(EnumItemType::Gem);
        tables.put(item);
    }
    sm_activity_lottery_tree prize;
    prize.id = 1, prize.reward = "20003,1";
    tables.put(prize);
    load();
    // Uid 99 is not in gemStore. Its prize stays in the list as an empty item, heard as ":0", so
    // the others keep their places.
    reply(R"({"indexReward":[1,1,1,1],"reward_Gem":["5","99","6","7"],"privateState":{},
        "store":{"gemStore":{"5":{"typeId":20003},"6":{"typeId":20004},"7":{"typeId":20004}}}})");
    ActiveProc::Instance().Lottery_Tree(10, [&](const std::vector<RewardItem>& prizes) {
        for (const RewardItem& won : prizes)
            heard.push_back(won.item.uid + ":" + std::to_string(won.item.typeId) + (won.isFirstGet ? " first" : ""));
    });
    EXPECT_EQ(takeHeard(), (Heard{"5:20003", ":0", "6:20004 first", "7:20004", "power 0"}));
    // Two gems of quality 4 were drawn, yet the value is 1: it marks that the first has been seen
    // and does not count them.
    EXPECT_EQ(state.lottery_qualGem_4, 1);
}

TEST_F(EventsTest, AHuntTellsItsDrawsAndStarsInTheirOrder) {
    for (const int type : {1, 2})
        for (int star = 1; star <= 4; ++star) {
            sm_fabao treasure;
            treasure.id = type * 10 + star, treasure.typeId = 6000 + type, treasure.type = type, treasure.star = star;
            tables.put(treasure);
        }
    load();
    // posId gives the places of the entries in reward, here 0 and 3, and the equipment fills the
    // places between in order. That makes 101, 99, 8, 6001, of which 99 drops out because the
    // store has no such piece.
    reply(R"({"posId":[0,3],"reward":["101,5","6001,1"],"reward_equip":["99","8"],
        "upStarArr":[6001,6002,6001,6002,6002],"store":{"equip":{"8":{"typeId":1101001}},
        "fabao_star":{"1":{"type":1,"star":4},"2":{"type":2,"star":2}}}})");
    std::vector<int> drawn;
    std::vector<std::pair<int, int>> stars;
    ActiveProc::Instance().PermanentTreasureHunt_LotteryReward(
        4, [&](const std::vector<ItemVo>& items, const FaBaoUnlock_UpSatr_Vo& changes) {
            for (const ItemVo& item : items) drawn.push_back(item.typeId);
            for (const Ins_FaBao& step : changes.upStarFabao) stars.emplace_back(step.type, step.star);
        });
    settle();
    EXPECT_EQ(drawn, (std::vector{101, 1101001, 6001})) << "a piece that the store lacks is left out";
    // The steps are grouped by type and counted back from the star in the store, never below 1.
    // Type 1 rose twice to 4, giving 3 and 4; type 2 is named three times but stands at 2, so 0
    // becomes 1 and the steps are 1, 1, 2.
    EXPECT_EQ(stars, (std::vector<std::pair<int, int>>{{1, 3}, {1, 4}, {2, 1}, {2, 1}, {2, 2}}));
}

TEST_F(EventsTest, GoldIsFreeThenCostsAdvertsThenYuanbao) {
    for (const int id : {1, 2, 4}) {
        sm_shop_gold offer;
        offer.typeId = id, offer.freeNum = 1, offer.guanggaoNum = 2, offer.downTs = 600;
        tables.put(offer);
    }
    load();
    using enum E_ShopBuyType;
    // The first advert follows the free turn without a pause, even after 10 seconds. From then on
    // 599 seconds still wait and 600 do not. With both adverts used, the end of the pause leads to
    // the price.
    const struct {
        int id, taken, adverts, secondsSince;
        E_ShopBuyType type;
    } cases[] = {
        {1, 0, 0, 10, MianFei}, {1, 1, 0, 10, GuangGao}, {1, 2, 1, 599, DownTs}, {1, 2, 1, 600, GuangGao},
        {1, 3, 2, 599, DownTs}, {1, 3, 2, 600, CostBuy}, {2, 1, 0, 10, DownTs}, // adverts are for the first offer only
        {2, 1, 0, 600, CostBuy}, {4, 1, 0, 10, CostBuy},                        // only three offers cool down
    };
    for (const auto& [id, taken, adverts, secondsSince, type] : cases) {
        // The list holds the offer's id once per turn taken, so 3 turns of offer 1 are {1, 1, 1}.
        state.goldShopReceived.assign(std::size_t(taken), id);
        state.goldShop_GuangGaoNum = adverts;
        // Both times get the same value, so a case holds whichever of them its offer reads.
        state.goldShop_CoolDownTs_1 = state.goldShop_CoolDownTs_2 = int(Clock::unixSeconds()) - secondsSince;
        EXPECT_EQ(ShopUIData_Gold{id}.buyType(), type) << id << " taken " << taken << " after " << secondsSince;
    }
}
