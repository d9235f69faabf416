#include "player/player_fixture.h"

#include "config/rows/gifts.h"
#include "config/rows/passes.h"
#include "config/rows/tasks.h"
#include "config/rows/texts.h"
#include "config/rows/unlocks.h"
#include "core/dates.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "player/views/red_tips.h"

#include <set>

using Function = E_FunUnlockType;
using Tab = E_SubFunUnlockType;

// Which tabs are open, and which buttons and tabs have a red dot.
class UnlocksTest : public PlayerTest {
protected:
    config::GameTables tables;
    Info_PrivateState& state = player.privateState;

    void TearDown() override {
        forgetAnswers();
        PlayerTest::TearDown();
    }

    template<class... Rows> void add(Rows... rows) {
        (tables.put(rows), ...);
        GameConfigData::InitMsgp(config::writeDocument(tables));
    }
    static sm_fun_unlock function(Function id, bool isOpen = true) {
        return {.id = int(id), .unlockType1 = isOpen ? 999 : 0};
    }
    static sm_subfun_unlock tab(Tab id, Function parent, int rule = 5) {
        return {.id = int(id), .funTypeId = int(parent), .type = rule};
    }

    static bool yes() { return true; }
    static void forgetAnswers() {
        using namespace RedTips;
        shop = accumulateRecharge = signIn = onlineGift = onlineGiftLeft = yuanBaoItem = lotteryTree = lotteryBox =
            lotteryExchange = flipCardBox = flipCardExchange = rank = skillRelock = no;
        battlePass = [](int) { return false; };
    }
};

TEST_F(UnlocksTest, TabsOpenAndCloseByTheirTimes) {
    const struct {
        int rule, start, end; // seconds from now
        bool open;
    } cases[] = {{3, 0, -5, true}, {3, 1, 5, false}, {6, 0, -5, true}, {6, 1, 5, false}, {4, 0, 1, true},
        {4, 1, 5, false}, {4, -5, 0, false}, {5, 1, -1, true}, {8, 1, -1, true}, {2, 1, -1, true}, {1, -5, 5, false},
        {7, -5, 5, false}, {9, -5, 5, false}};
    int id = 100;
    for (const auto& [rule, start, end, open] : cases) {
        add(sm_subfun_unlock{
            .id = ++id, .type = rule, .startTs = std::to_string(now + start), .endTs = std::to_string(now + end)});
        EXPECT_EQ(UserProxy::isUnlock_SubFun(Tab(id)), open) << rule << ": " << start << " to " << end;
    }
}

TEST_F(UnlocksTest, TabsCloseWhenTheirDaysOrRewardsAreUsedUp) {
    sm_subfun_unlock signIn = tab(Tab::Day7_Sign_NewPlayer, {}, 1);
    signIn.ts = "10";
    sm_activity_battlepass_type tier;
    tier.type = 11, tier.typeId = 5;
    add(signIn, tier, tab(Tab::Day7_Happy, {}, 1), tab(Tab::OnlineInfos, {}, 2), tab(Tab::Gate_BattleBass, {}, 7));
    const auto begunAgo = [this](std::int64_t seconds, std::size_t drawn) {
        state.day7_drawed_newPlayer_startTs = now - seconds;
        state.day7_drawed_newPlayer.resize(drawn);
    };
    const auto taken = [this](int boughtAt, std::vector<std::string> rewards) {
        state.battlePass_gate_cost_ts = boughtAt;
        state.battlePassRewardReceived = std::move(rewards);
    };
    const struct {
        Tab tab;
        std::function<void()> change;
        bool open;
    } cases[] = {
        {Tab::Day7_Happy, [&] { player.task.day7_startTs = 0; }, false},
        {Tab::Day7_Happy, [&] { player.task.day7_startTs = now - 7 * daySeconds; }, true},
        {Tab::Day7_Happy, [&] { player.task.day7_startTs = now - 8 * daySeconds; }, false},
        {Tab::Day7_Sign_NewPlayer, [&] { begunAgo(-1, 0); }, false},
        {Tab::Day7_Sign_NewPlayer, [&] { begunAgo(10 * daySeconds - 1, 6); }, true},
        {Tab::Day7_Sign_NewPlayer, [&] { begunAgo(10 * daySeconds, 6); }, false},
        {Tab::Day7_Sign_NewPlayer, [&] { begunAgo(0, 7); }, false},
        {Tab::OnlineInfos, [] { RedTips::onlineGiftLeft = yes; }, true},
        {Tab::OnlineInfos, forgetAnswers, false},
        {Tab::Gate_BattleBass,
            [&] {
                taken(0, {"11-1-5", "11-2-5"});
            },
            true},
        {Tab::Gate_BattleBass, [&] { taken(1, {"11-1-5"}); }, true},
        {Tab::Gate_BattleBass, [&] { taken(1, {"11-2-5"}); }, true},
        {Tab::Gate_BattleBass,
            [&] {
                taken(1, {"11-1-5", "11-2-5"});
            },
            false},
    };
    for (const auto& row : cases) {
        row.change();
        EXPECT_EQ(UserProxy::isUnlock_SubFun(row.tab), row.open) << "case " << &row - cases;
    }
}

// Each reason for a dot is tried alone, in a game where everything is open: it lights its own dots and no other.
TEST_F(UnlocksTest, WhatWaitsLightsItsOwnDots) {
    using enum E_FunUnlockType;
    for (int id = 1; id <= int(FaBao); ++id) add(function(Function(id)));
    const std::pair<Function, std::vector<Tab>> tabs[] = {{ActiveTask, {Tab::Day7_Sign, Tab::DailyTask, Tab::WeekTask}},
        {Happy_7Day, {Tab::Day7_Happy}}, {FirstRecharge, {Tab::FirstRecharge, Tab::AccumulateRecharge}},
        {OnlineInfos, {Tab::OnlineInfos}},
        {Experience, {Tab::ActivePoint_BattlePass, Tab::Tili_BattleBass, Tab::Gate_BattleBass}},
        {Lottery, {Tab::Lottory, Tab::Lottory_Accumulate, Tab::Lottory_Exchange}},
        {FlipCardLottery, {Tab::FlipCardLottery, Tab::FlipCardLottery_task, Tab::FlipCardLottery_exchange}}};
    for (const auto& [parent, ids] : tabs)
        for (const Tab id : ids) add(tab(id, parent));
    for (int kind = 1; kind <= 5; ++kind) {
        sm_activeTask task;
        task.id = task.type = kind, task.day = 1;
        add(task, sm_activepointreward{.pointId = 20, .type = kind});
    }
    add(sm_firstrecharge_reward{.day = 1}, sm_announcement{.id = 1, .startTs = "0", .endTs = "2000000000"}, equip(1, 1),
        rule(3, "1,3,1"), rule(4, "1,4,1"), values(4, 1, 50, 0), sm_equip_position{{}, 1, 1, 101},
        sm_equip_levelup_material{{}, 1, 1, 100, 0}, treasure(1, 1, 1), treasure(2, 1, 2));
    state.announcement_drawed = {1};
    state.challange_RedMask = 1;
    player.task.day7_startTs = now - 1;
    const Player quiet = player;

    const auto finish = [this](int kind) { player.task.activeTaskInfo[1] = {1, kind, 0, 3}; };
    const auto ownTreasure = [this](int type) {
        Ins_FaBao& owned = player.store.fabao_star[type];
        owned.type = type, owned.star = 1;
    };
    const struct {
        std::function<void()> reason;
        std::set<Function> functions;
        std::set<Tab> tabs;
    } cases[] = {
        {[] {}, {}, {}},
        {[&] { state.announcement_drawed.clear(); }, {Announcement}, {}},
        {[&] { state.redTip_Mail = 1; }, {Mail}, {}},
        {[] { RedTips::rank = yes; }, {Rank}, {}},
        {[&] { finish(1); }, {Happy_7Day}, {Tab::Day7_Happy}},
        {[&] { player.task.day7Point = 20; }, {Happy_7Day}, {Tab::Day7_Happy}},
        {[&] { finish(2); }, {ActiveTask}, {Tab::DailyTask}},
        {[&] { player.task.dailyTaskPoint = 20; }, {ActiveTask}, {Tab::DailyTask}},
        {[&] { player.task.dailyTaskPoint = 20, player.task.activePointReceived = {"2-20"}; }, {}, {}},
        {[&] { finish(3); }, {ActiveTask}, {Tab::WeekTask}},
        {[&] { player.task.weekTaskPoint = 20; }, {ActiveTask}, {Tab::WeekTask}},
        {[] { RedTips::signIn = yes; }, {ActiveTask}, {Tab::Day7_Sign}},
        {[] { RedTips::shop = yes; }, {Shop}, {}},
        {[&] { own(11, 1, 3), own(12, 1, 3); }, {Equip}, {}},
        {[&] { own(11, 1, 4), own(12, 1, 4); }, {Equip}, {}},
        {[&] { own(11, 1), wear(11), player.baseInfo.gold = 100; }, {Equip}, {}},
        {[&] { own(11, 1), wear(11), player.baseInfo.gold = 99; }, {}, {}},
        {[&] { state.challange_RedMask = 0; }, {Challange}, {}},
        {[&] { player.gates.TowerGate.TodayChanNum = 1; }, {Challange, YaoWuChongXian}, {}},
        {[&] { state.firstRecharge_receiveTag = 1; }, {FirstRecharge}, {Tab::FirstRecharge}},
        {[] { RedTips::accumulateRecharge = yes; }, {}, {Tab::AccumulateRecharge}},
        {[] { RedTips::battlePass = [](int kind) { return kind == 9; }; }, {Experience}, {Tab::ActivePoint_BattlePass}},
        {[] { RedTips::battlePass = [](int kind) { return kind == 10; }; }, {Experience}, {Tab::Tili_BattleBass}},
        {[] { RedTips::battlePass = [](int kind) { return kind == 11; }; }, {Experience}, {Tab::Gate_BattleBass}},
        {[] { RedTips::lotteryTree = yes; }, {Lottery}, {}},
        {[] { RedTips::lotteryBox = yes; }, {}, {Tab::Lottory_Accumulate}},
        {[] { RedTips::lotteryExchange = yes; }, {}, {Tab::Lottory_Exchange}},
        {[] { RedTips::onlineGift = yes; }, {OnlineInfos}, {}},
        {[] { RedTips::yuanBaoItem = yes; }, {YuanBaoBuyItemInfos}, {}},
        {[] { RedTips::flipCardBox = yes; }, {FlipCardLottery}, {Tab::FlipCardLottery}},
        {[&] { player.store.items[802] = 1; }, {FlipCardLottery}, {Tab::FlipCardLottery}},
        {[&] { finish(5); }, {FlipCardLottery}, {Tab::FlipCardLottery_task}},
        {[] { RedTips::flipCardExchange = yes; }, {FlipCardLottery}, {Tab::FlipCardLottery_exchange}},
        {[&] { ownTreasure(1); }, {FaBao}, {}},
        {[&] { ownTreasure(2); }, {FaBao}, {}},
        {[&] { ownTreasure(2), player.store.fabao_equip_beidong[1] = 2; }, {}, {}},
    };
    for (const auto& row : cases) {
        player = quiet;
        forgetAnswers();
        row.reason();
        std::set<Function> litFunctions;
        std::set<Tab> litTabs;
        for (int id = 1; id <= int(FaBao); ++id) {
            if (UserProxy::isHasRedTip_Fun(Function(id))) litFunctions.insert(Function(id));
            if (UserProxy::isHasRedTip_SubFun(Tab(id))) litTabs.insert(Tab(id));
        }
        EXPECT_EQ(litFunctions, row.functions) << "case " << &row - cases;
        EXPECT_EQ(litTabs, row.tabs) << "case " << &row - cases;
        EXPECT_EQ(TaskProc::isHasRedTip_Active(), row.functions.contains(ActiveTask)) << "case " << &row - cases;
    }
}

TEST_F(UnlocksTest, ADotNeedsItsOwnTabAndFunctionToBeOpenAndNoOther) {
    add(function(Function::Mail, false), function(Function::ActiveTask, false), function(Function::Shop, false),
        tab(Tab::Day7_Sign, Function::Shop), tab(Tab::AccumulateRecharge, Function::Shop, 0));
    state.redTip_Mail = 1;
    RedTips::signIn = RedTips::accumulateRecharge = yes;
    EXPECT_FALSE(UserProxy::isHasRedTip_Fun(Function::Mail));
    EXPECT_FALSE(UserProxy::isHasRedTip_SubFun(Tab::Day7_Sign));
    EXPECT_EQ(takeLog(), "");
    state.funUnlockRecord_2 = {int(Function::Mail), int(Function::Shop)};
    EXPECT_TRUE(UserProxy::isHasRedTip_SubFun(Tab::Day7_Sign));
    EXPECT_FALSE(UserProxy::isHasRedTip_SubFun(Tab::AccumulateRecharge));
    EXPECT_TRUE(UserProxy::isHasRedTip_Fun(Function::Mail));
    EXPECT_EQ(takeLog(), "-------红点----E_FunUnlockType-----Mail--------True\n");
}

TEST_F(UnlocksTest, TheDotOfTheSealsGoesOnceItWasSeen) {
    UserProxy user;
    EXPECT_FALSE(user.isQilingRedTip_Fashushu_FengYin());
    RedTips::skillRelock = yes;
    EXPECT_TRUE(user.isQilingRedTip_Fashushu_FengYin());
    user.OnQiling_Fashushu_FengYinBtn_Clicked();
    EXPECT_FALSE(user.isQilingRedTip_Fashushu_FengYin());
}
