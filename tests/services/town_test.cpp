/*
 * Checks the town's activities, shops, packs, letters, rankings and world boss against answers
 * given beforehand. Most tests put rows into the tables, call load(), set the private state of the
 * player and then read a view or a red tip. Where the server takes part, reply() sets the answer
 * first, a proxy sends the request, and settle() or takeHeard() comes before the results are
 * compared. Many rules hang on time, which the tests move with Clock::advance instead of waiting.
 */
#include "config/rows/activities.h"
#include "config/rows/gifts.h"
#include "config/rows/passes.h"
#include "config/rows/rankings.h"
#include "config/rows/shops.h"
#include "config/rows/unlocks.h"
#include "config/rows/world_boss.h"
#include "player/views/red_tips.h"
#include "services/activities/active_proc.h"
#include "services/activities/sign_in.h"
#include "services/fights/fight_proxy.h"
#include "services/mail/mail_proxy.h"
#include "services/services_fixture.h"
#include "services/shop/pay_proxy.h"
#include "services/shop/shop_proxy.h"

// What the town sells, gives and counts.
class TownTest : public ServicesTest {
protected:
    TownTest() : ServicesTest(ASSETS_DIR) {}

    // Refers into the player, so it still holds after player = {}, which assigns in place.
    Info_PrivateState& state = player.privateState;
    static int now() { return int(Clock::unixSeconds()); }
};

// Replies differ in what they change beside the store, the cash and the stamina.
TEST_F(TownTest, ActivitiesTakeTheirPartsOfTheReply) {
    // Each case gives the call, the request it must send, the gold expected afterwards, whether
    // the private state of the reply is taken over, and the list in which the client itself notes
    // the id 4. A null record means that no such list is checked.
    const ActiveProc& proxy = ActiveProc::Instance();
    struct {
        std::function<void()> give;
        const char* asked;
        int gold;
        bool isStateReplaced;
        std::vector<int> Info_PrivateState::*record;
    } const cases[] = {
        {[&] { proxy.Day7_DrawReward(4); }, "6101[4]", 70, false, &Info_PrivateState::day7_drawed},
        {[&] { proxy.LotteryNumBox_RewardReceived(4); }, "6105[4]", 0, false,
            &Info_PrivateState::lotteryNumRewardReceived},
        {[&] { proxy.LotteryExchangeItem(4); }, "6106[4]", 70, false, &Info_PrivateState::lotteryExchange},
        {[&] { proxy.Day7_AccumulateDrawReward(4); }, "6107[4]", 70, true, nullptr},
        {[&] { proxy.LimitTsBuy_Drawreward(4); }, "6108[4]", 70, true, nullptr},
        {[&] { proxy.BattlePass_DrawReward(4); }, "6109[4]", 70, true, nullptr},
        {[&] { proxy.Day7_DrawReward_NewPlayer(4); }, "6110[4]", 70, false, &Info_PrivateState::day7_drawed_newPlayer},
        {[&] { proxy.YanBaoBuyItemActive_DrawReward(4); }, "6113[4]", 70, false,
            &Info_PrivateState::YuanbaoBuy_RewardRecord},
        {[&] { proxy.FlipCardLottery_DrawGrandReward(); }, "6116[]", 70, true, nullptr},
        {[&] { proxy.FlipCardLottery_Exchange(4); }, "6118[4]", 70, false,
            &Info_PrivateState::flipCardLottery_exchange},
        {[&] { proxy.Day7_AccumulateDrawReward_All(); }, "6119[]", 70, true, nullptr},
    };
    // One reply serves all cases. What differs is how much of it a call takes: lotteryNum becomes
    // 9 only where the private state is replaced, and gold stays 0 where the call leaves it out.
    reply(R"({"gold":70,"cash":8,"tili":6,"store":{"items":{"301":5}},"privateState":{"lotteryNum":9}})");
    for (const auto& [give, asked, gold, isStateReplaced, record] : cases) {
        // Without a fresh player, the gold or the lotteryNum of one case would still be there in
        // the next and hide a part that was not taken.
        player = {};
        give();
        settle();
        EXPECT_EQ(lastAsked(), asked);
        EXPECT_EQ(player.baseInfo.cash, 8) << asked;
        EXPECT_EQ(player.baseInfo.gold, gold) << asked;
        EXPECT_EQ(player.baseInfo.tili, 6) << asked;
        EXPECT_EQ(player.store.items.get(301), 5) << asked;
        EXPECT_EQ(state.lotteryNum, isStateReplaced ? 9 : 0) << asked;
        if (record) {
            EXPECT_EQ(state.*record, std::vector{4}) << asked;
        }
    }
}

// The server tells the seconds spent online, and the client counts on from there by its own clock.
// The two gifts fall due after 90 and 600 seconds.
TEST_F(TownTest, OnlineTimeRunsOnBetweenTheServersWords) {
    for (const int seconds : {90, 600}) {
        sm_activity_onlinegift row;
        row.typeId = seconds, row.onlineSec = seconds;
        tables.put(row);
    }
    load();
    const auto say = [&](int seconds) {
        result = JsonObject{{"onlineGiftts", seconds}};
        ActiveProc::Instance().GetOnlineInfo();
        settle();
        OnlineGift_UIVO::onlineGiftts();
    };
    say(1);
    say(585);
    // Index 1 is the gift of 600 seconds. From 585, five seconds lead to 590, which leaves 10; ten
    // more reach 600 exactly, and that is enough to draw it.
    const OnlineGift_UIVO gift = ActiveProc::GetOnlineGift_UIVOs()[1];
    Clock::advance(5);
    EXPECT_EQ(gift.remainTs(), 10);
    EXPECT_FALSE(gift.CanDraw());
    Clock::advance(10);
    EXPECT_TRUE(gift.CanDraw());
    // A smaller number than before is taken as it is, so 600 - 30 leaves 570. With 30 seconds
    // neither gift is due, and the red tip is off.
    say(30);
    EXPECT_EQ(gift.remainTs(), 570) << "a new day";
    EXPECT_FALSE(RedTips::onlineGift());
    say(95);
    EXPECT_TRUE(RedTips::onlineGift());
    // The gift of 90 seconds is noted as taken, so at 95 seconds nothing waits to be drawn. The
    // one of 600 is still to come, which is what onlineGiftLeft tells.
    state.onlineGiftIDs = {90};
    EXPECT_FALSE(RedTips::onlineGift());
    EXPECT_TRUE(RedTips::onlineGiftLeft());
}

TEST_F(TownTest, SignInMilestonesBeginAnewEveryTenDays) {
    load();
    // In the second round the days are ten further than the ids, as in 12:2, except for the last,
    // which has the id 20 for day 20.
    state.day7_accumulate_loopNum = 2;
    state.day7_accumulate = 13;
    std::string text;
    for (const auto& milestone : Day7_SignUI().accumulateList())
        text += std::to_string(milestone.day) + ":" + std::to_string(milestone.id) + " ";
    EXPECT_EQ(text, "12:2 14:4 16:6 18:8 20:20 ");
    EXPECT_TRUE(RedTips::signIn());
    // What is noted here is the day, 12, and not the id, 2. With 13 days counted the next
    // milestone, 14, is not reached, so the tip goes out.
    state.day7_accumulateDrawed = {12};
    EXPECT_FALSE(RedTips::signIn());
    // The daily rewards light the same tip: day 2 was logged in but not drawn.
    state.LoginDays = {1, 2};
    state.day7_drawed = {1};
    EXPECT_TRUE(RedTips::signIn());
}

// The offer goes through its stages in order: free once, then for an advert, then waiting, then
// sold out.
TEST_F(TownTest, DailyOffersAreFreeOnceAndThenCostAdverts) {
    sm_shop_daily row;
    row.typeId = 10001, row.type = 1, row.num = 2, row.freeNum = 1, row.downTs = 60;
    tables.put(row);
    load();
    const ShopUIData_Daily offer{10001};
    EXPECT_EQ(offer.buyType(), E_ShopBuyType::MianFei);
    state.dailyShopReceived = {10001};
    EXPECT_EQ(offer.buyType(), E_ShopBuyType::GuangGao);
    EXPECT_EQ(offer.freeBuyType(), 1);
    state.dailyShop_GuangGaoNum = 1;
    // The last advert was 20 seconds ago and downTs is 60, so the wait ends at now + 40. While
    // waiting, freeBuyType gives that moment instead of a kind, and isCanBuy stays true.
    state.dailyShop_GuangGaoTs = now() - 20;
    EXPECT_EQ(offer.buyType(), E_ShopBuyType::DownTs);
    EXPECT_EQ(offer.freeBuyType(), now() + 40);
    EXPECT_TRUE(offer.isCanBuy());
    // Two adverts reach the num of the row, and this ends the sale whatever the time.
    state.dailyShop_GuangGaoNum = 2;
    EXPECT_EQ(offer.buyType(), E_ShopBuyType::NotSale);
    EXPECT_FALSE(offer.isCanBuy());
}

TEST_F(TownTest, BoxesHaveFreeDrawsAndASureOne) {
    sm_shop_box row;
    // The pair in bichu1 reads as a sure prize of quality 2 at every tenth draw, and percent gives
    // quality 1 a share of 80 and quality 2 one of 20.
    row.typeId = 3, row.type = 3, row.freeDownTs = 1, row.bichu1 = "10,2", row.percent = "1,80;2,20";
    tables.put(row);
    sm_shop_supply supply;
    supply.typeId = 1, supply.bichu = "10,2";
    tables.put(supply);
    sm_globalsettings settings;
    // The two lists differ so that the checks can tell which one is read. Quality 2 is named only
    // in equipQualName, so the names for box 3 have to come from there.
    settings.GemQualName = "1:石", settings.equipQualName = "1:普通;2:稀有";
    tables.put(settings);
    load();
    const ShopUIData_GemBox box{3};
    EXPECT_EQ(box.lastFreeReceiveTs(), 0);
    // At exactly 86400 seconds the old time is still returned; one second later it is 0, which
    // stands for a free draw.
    state.lastFreeGetTs_ShopBoxCommon_equip = now() - 86400;
    EXPECT_EQ(box.lastFreeReceiveTs(), now() - 86400) << "only once the day is over";
    Clock::advance(1);
    EXPECT_EQ(box.lastFreeReceiveTs(), 0);
    // The draws left are counted to the next multiple of ten: after 23 there are 7 to go, and
    // after 20 a full 10, not 0.
    for (const auto& [drawn, left] : {std::pair(23, 7), {20, 10}}) {
        state.buyNum_ShopBoxCommon_equip = drawn;
        EXPECT_EQ(box.bichuNum(), left);
    }
    EXPECT_EQ(box.bichu_GemQualName(), "稀有");
    EXPECT_EQ(ShopUIData_Buji{1}.promise(), "每10次必得稀有");
    EXPECT_EQ(box.percentList().get("普通"), 80);
    EXPECT_EQ(ShopUIData_GemBox{99}.bichuNum(), 0) << "nobody sells that";
}

TEST_F(TownTest, PacksOpenWithStages) {
    for (const int id : {1001, 1002, 1003}) {
        sm_gate gate;
        gate.gateId = id, gate.gateNum = id - 1000;
        tables.put(gate);
        sm_shop_gategift pack;
        pack.typeId = id;
        tables.put(pack);
    }
    load();
    // Writes the listed packs in order, with + for those that can be bought and - for those that
    // cannot yet.
    const auto list = [] {
        std::string text;
        for (const auto& pack : ShopUIData().ShopUIData_GateGiftList())
            text += std::to_string(pack.typeId) + (pack.isCanBuy ? "+" : "-");
        return text;
    };
    EXPECT_EQ(list(), "1001-");
    // Passing the second stage opens the packs of both, though the first has no entry in GateList.
    // The pack of the next stage is held back while one that can be bought is left, and it appears
    // once both are received.
    player.gates.GateList[1002] = {.GateId = 1002, .pass = 1};
    EXPECT_EQ(list(), "1001+1002+");
    state.gateGiftReceived = {1001, 1002};
    EXPECT_EQ(list(), "1003-");
}

TEST_F(TownTest, TheThanksForAFirstPurchaseWaitDayByDay) {
    // The tab names the function it belongs to by funTypeId. The row of the function is filled
    // here but put into the tables only later, so the first check meets a tab whose function is
    // not there.
    sm_fun_unlock function;
    function.id = int(E_FunUnlockType::FirstRecharge), function.unlockType1 = 999;
    sm_subfun_unlock tab;
    tab.id = int(E_SubFunUnlockType::FirstRecharge), tab.funTypeId = function.id, tab.type = 5;
    tables.put(tab);
    for (const int day : {1, 2}) {
        sm_firstrecharge_reward row;
        row.id = row.day = day;
        tables.put(row);
    }
    load();
    state.firstRecharge_receiveTag = 1;
    EXPECT_FALSE(PayProxy::isHasRedTip_FirstRecharge()) << "it is still locked";
    tables.put(function);
    load();
    EXPECT_TRUE(PayProxy::isHasRedTip_FirstRecharge());
    // With the first day noted, the reward of day 2 is the one left, and it must not light the tip
    // before its day.
    state.firstRechargeRewardRecord = {1};
    EXPECT_FALSE(PayProxy::isHasRedTip_FirstRecharge()) << "the second day has not come";
}

TEST_F(TownTest, PurchasesBringWhatWasBought) {
    // The same reply answers both purchases. Its gold is a new balance and not a gain, so after
    // two answers with 500 the player has 500.
    reply(R"({"gold":500,"cash":8,"reward":["1,10"],"privateState":{"goldShopReceived":[1]}})");
    ShopProxy::Instance().BuyGift(EnumShopGift::Gold_Shop, 1, 0, hearsRewards());
    EXPECT_EQ(takeHeard(), Heard{"won 1,10"});
    EXPECT_EQ(lastAsked(), "6501[6,1,0]");
    EXPECT_EQ(state.goldShopReceived.size(), 1u);
    // The exchange tells the amount that was asked for, 300, and not the reward of the reply,
    // which is 10.
    ShopProxy::Instance().gold_exchange(300, [this](const ItemVo& gold) { heard.push_back(gold.ToString()); });
    EXPECT_EQ(takeHeard(), Heard{"1,300"});
    EXPECT_EQ(player.baseInfo.gold, 500);
}

TEST_F(TownTest, LettersTellTheirAgeAndBringThings) {
    const auto age = [](int seconds) {
        MailVo mail;
        mail.insertts = now() - seconds;
        return mail.ReceiveTime();
    };
    // A letter from the future and one under an hour old both count as just arrived. Otherwise the
    // age is rounded down: 7199 seconds are one hour, and 86400 are already a day.
    EXPECT_EQ(age(-60) + age(3599) + age(7199) + age(86400), "刚刚刚刚1小时前1天前");

    // Equal items are added up for the message, 10 and 5 of item 1 becoming 15. The equipment
    // comes as a uid alone, and its type 101001 is found in the store of the same reply.
    reply(R"({"reward":"1,10;301,2;1,5","reward_equip":"7","reward_Gem":"","redTip":0,
        "store":{"equip":{"7":{"uid":"7","typeId":101001}}}})");
    state.redTip_Mail = 1;
    EXPECT_TRUE(MailProxy::isExistRed_Mail());
    MailProxy::Instance().DrawAMail(3, hearsRewards());
    EXPECT_EQ(takeHeard(), (Heard{"won 1,15 301,2 7:101001,1", "power 0"}));
    EXPECT_FALSE(MailProxy::isExistRed_Mail());
}

TEST_F(TownTest, MilestonesOfRankingsAreForEverybody) {
    for (const int stage : {5, 10, 20}) {
        sm_rank_passgatereward row;
        row.id = row.passGateId = stage, row.reward = "1,10";
        tables.put(row);
    }
    load();
    reply(R"({"rankReward":{"5":{"name":"甲"},"10":{"name":"乙"}}})");
    // Stage 5 is reached and drawn, which gives 3; stage 10 is reached and not drawn, which gives
    // 2. Stage 20 has no name in the reply and gives 1, although it is listed as drawn. The word
    // "left" comes from stage 10.
    state.rankReward_drawed_MainGate = {5, 20};
    FightProxy::Instance().GetMainGateRankRewardInfo([this](const std::vector<rankReward>& all, bool isAnyLeft) {
        std::string text = isAnyLeft ? "left " : "";
        for (const rankReward& one : all) text += std::to_string(int(one.type)) + one.name;
        heard.push_back(text);
    });
    EXPECT_EQ(takeHeard(), Heard{"left 3甲2乙1"});
}

// The turn runs from now on for an hour; its last ten minutes belong to the settlement.
TEST_F(TownTest, TheWorldBossRewardsDamage) {
    const int start = now();
    sm_worldboss_turnnum turn;
    turn.turnId = 4, turn.gateId = 7001, turn.bossId = 31, turn.orderId = 2;
    turn.startTs = std::to_string(start), turn.endTs = std::to_string(start + 3600);
    tables.put(turn);
    for (const int damage : {100, 200, 300}) {
        sm_worldboss_demagereward row;
        row.orderId = 2, row.demageValId = damage, row.reward = "1,10";
        tables.put(row);
    }
    for (const int first : {1, 11}) {
        sm_worldboss_rankreward row;
        // The ranks are split into 1 to 10 and 11 to 20, so rank 15 below gets the reward with the
        // id 11.
        row.id = row.rank_start = first, row.rank_end = first + 9, row.reward = std::to_string(first) + ",1";
        tables.put(row);
    }
    load();
    state.worldBoss_received = {100};
    Vo_WorldBoss_Main view;
    const auto ask = [&] {
        // Inside this lambda now is the view handed over and hides the clock function of the
        // fixture.
        FightProxy::Instance().WorldBoss_GetSelfRank([&](const Vo_WorldBoss_Main& now) { view = now; });
        settle();
    };
    reply(R"({"selfRank":{"rank":15,"score":200}})");
    ask();
    EXPECT_EQ(view.rankRewardList.size(), 2u);
    ASSERT_EQ(view.selfRankRewardList.size(), 1u);
    EXPECT_EQ(view.selfRankRewardList[0].typeId, 11);
    std::string states;
    for (const auto& reward : view.GetDamageRewardInfo().damageReward()) states += std::to_string(int(reward.type));
    // At a score of 200, the reward for 100 is received (3), the one for 200 waits (2) and the one
    // for 300 is not reached (1).
    EXPECT_EQ(states, "321");
    EXPECT_TRUE(view.isRedTip_DamageReward());
    // The distance to the next reward: 300 - 200 = 100. Beyond the last one it is 0, and for the
    // damage of 120 below it is 200 - 120 = 80.
    EXPECT_EQ(view.GetDamageRewardInfo().lastDamageNum(), 100);
    EXPECT_EQ(Vo_WorldBoss_DamegeReward{300}.lastDamageNum(), 0);
    reply(R"({"DamageVal":120})");
    FightProxy::Instance().WorldBoss_GetRankDamageVal(
        [&](const Vo_WorldBoss_DamegeReward& reached) { heard = {std::to_string(int(reached.lastDamageNum()))}; });
    EXPECT_EQ(takeHeard(), Heard{"80"});
    EXPECT_EQ(lastAsked(), "6827[]");
    reply(R"({"gold":54000,"cash":7})");
    // The reply brings no private state, so the client notes the reward for 200 itself. The view
    // made earlier sees this, as its tip goes out without asking again.
    FightProxy::Instance().WorldBoss_ClaimRewards(200);
    settle();
    EXPECT_EQ(player.baseInfo.gold, 54000);
    EXPECT_FALSE(view.isRedTip_DamageReward());
    EXPECT_TRUE(Vo_WorldBoss_Main::isCanFighting());
    // After 3000 of the 3600 seconds the settlement begins, and this very second already belongs
    // to it. The 601 seconds that follow lead just past the end.
    Clock::advance(3000);
    EXPECT_FALSE(Vo_WorldBoss_Main::isCanFighting());
    Clock::advance(601);
    EXPECT_FALSE(Vo_WorldBoss_Main::isCanFighting() || view.isRedTip_DamageReward()) << "no boss, no fight, no reward";

    // More than 32 bits can hold, so a narrower type on the way would change the number that the
    // server gets.
    FightProxy::Instance().WorldBoss_settle(30'000'000'000);
    settle();
    EXPECT_EQ(lastAsked(), "6830[30000000000]");
}

TEST_F(TownTest, TheLastSecondOfATurnListsTheRewardsOfTheNextOne) {
    for (const int number : {1, 2}) {
        sm_worldboss_turnnum turn;
        turn.turnId = number, turn.orderId = 10 * number;
        // The first turn runs from now - 100 to now and the second from now to now + 100, so this
        // second belongs to both. The turn number still comes from the earlier one, the order of
        // the rewards from the later.
        turn.startTs = std::to_string(now() + 100 * (number - 2)),
        turn.endTs = std::to_string(now() + 100 * (number - 1));
        tables.put(turn);
    }
    load();
    EXPECT_EQ(Vo_WorldBoss_Main::GetTurnNum(), 1);
    EXPECT_EQ(Vo_WorldBoss_DamegeReward::orderId(), 20);
}
