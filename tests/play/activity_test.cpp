#include "signed_in_play.h"

#include "config/rows/tasks.h"
#include "config/store.h"
#include "core/dates.h"
#include "engine/clock.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/graphic.h"
#include "services/activities/active_proc.h"
#include "services/activities/new_player_sign_in.h"
#include "ui/shop/activities/activity_hub_window.h"

using namespace Driver;

static const std::string hub = "UI_AllActiveWindow/Panel/", content = hub + "Content/",
                         won = "UI_GetRewardWindow/Panel/ClickImage";

// The activities of the main scene.
class Activities : public SignedInPlay {
protected:
    void open(const std::string& belongings) {
        signIn(belongings);
        enterMainScene();
        pass(2);
    }

    // Looks at what was won, and taps it away.
    static void takeRewards() {
        wait(won);
        pass(0.6);
        tap(won);
        gone(won);
    }

    void receive(const std::string& order) {
        servers->order(order);
        UserProxy::Instance().UserLogin("own-1", player.zoneid, "", {});
        settle();
    }

    static void openTab(E_FunUnlockType function, E_SubFunUnlockType tab) {
        UI_AllActiveWindow::Open(function);
        UI_AllActiveWindow::pInit->SelectContent(tab);
        pass(0.6);
    }

    // How far the flip-card event's own task has come.
    static float barOfTenCards() {
        return widgetOf(*findText("今日翻牌10次")->parent())->find<Image>("Slider/Fill").amount;
    }
};

TEST_F(Activities, TasksAreClaimedAndDaysSignedIn) {
    open("1,500");
    UI_AllActiveWindow::Open(E_FunUnlockType::ActiveTask);
    pass(1);
    picture("activity_tasks");
    const int gold = player.baseInfo.gold;
    tap(content + "Misson/Panel/ScrollView/Viewport/Content/TaskRow:1/GetButton");
    takeRewards();
    EXPECT_GT(player.baseInfo.gold, gold);
    EXPECT_GT(player.task.dailyTaskPoint, 0);
    tap(content + "Misson/Panel/ZhouChangButton");
    pass(0.5);
    picture("activity_week");

    tap(hub + "Bottom/SignIn7DayButtoon");
    pass(0.6);
    picture("activity_sign_in");
    EXPECT_EQ(read(content + "SignIn7Day/Top/Huoyuedu/Num"), "1天");
    tap(content + "SignIn7Day/Center/Day1/ClickImage");
    takeRewards();
    EXPECT_EQ(player.privateState.day7_drawed, std::vector<int>{1});
    pass(0.5);
    picture("activity_signed_in");
}

// A day counts whether its own reward is taken or not.
TEST_F(Activities, DaysSignedInOpenAllChestsThatAreReached) {
    const std::string top = content + "SignIn7Day/Top/";
    open("1,500");
    for (int day = 2; day <= 4; ++day) receive("clock");
    openTab(E_FunUnlockType::ActiveTask, E_SubFunUnlockType::Day7_Sign);
    EXPECT_EQ(read(top + "Huoyuedu/Num"), "4天");
    tap(top + "Box2/ClickImage"); // not reached: it shows what it holds
    tap("UI_IncludeItemsWindow/Panel/ClickImage");

    const Info_UserBase before = player.baseInfo;
    EXPECT_TRUE(find(top + "Box1/Tips"));
    tap(top + "Box0/ClickImage");
    takeRewards();
    EXPECT_EQ(player.baseInfo.gold, before.gold + 2000);
    EXPECT_EQ(player.baseInfo.cash, before.cash + 30);
    for (const std::string box : {"Box0/", "Box1/"}) {
        EXPECT_TRUE(find(top + box + "Open"));
        EXPECT_FALSE(find(top + box + "Tips") || find(top + box + "ClickImage"));
    }
    EXPECT_FALSE(find(top + "Box2/Open"));
    picture("activity_sign_in_chests");
}

TEST_F(Activities, TheSevenDaysHaveAWindowOfTheirOwn) {
    const std::string window = "UI_NewUser7DayWindow/", day = window + "Center/Day";
    open("1,500");
    Clock::jump(daySeconds);
    receive("clock");
    pass(2);
    PanelHelper::Instance().ShowPanel("UI_NewUser7DayWindow");
    EXPECT_EQ(read(window + "Panel/Timer/TimerText"), "剩余:00天11小时59分");
    EXPECT_TRUE(find(day + "1/Tips") && find(day + "2/Tips") && find(day + "2/Active"));
    EXPECT_FALSE(find(day + "1/Active") || find(day + "3/Tips"));
    EXPECT_EQ(read(day + "1/Item0/Name"), "金币");

    const int gold = player.baseInfo.gold;
    tap(day + "1/ClickImage");
    takeRewards();
    EXPECT_EQ(player.baseInfo.gold, gold + 3000);
    EXPECT_TRUE(find(day + "1/Already") && find(day + "1/Item0/duigou"));
    EXPECT_FALSE(find(day + "1/Tips") || find(day + "2/Already"));
    picture("activity_sign_in_window");
    tap(day + "3/ClickImage");
    waitText("还不能领取");
    EXPECT_FALSE(find(day + "3/Already"));
    tap(window + "Panel/ClickImage");
    gone(window);
}

TEST_F(Activities, ANewPlayersDaysKeepRecordsOfTheirOwn) {
    signIn("");
    receive("clock");
    const int gold = player.baseInfo.gold;
    ActiveProc::Instance().Day7_DrawReward_NewPlayer(1);
    ActiveProc::Instance().Day7_DrawReward(2);
    settle();
    const Day7_SignUI_NewPlayer view;
    std::string marks;
    for (const Day7_SignUI_NewPlayer::Day7& day : view.priceList())
        marks += day.isHasReceived() ? "x" : day.isCurLogin() ? "!" : day.isCanReceive() ? "o" : "-";
    EXPECT_EQ(marks, "x!-----");
    EXPECT_TRUE(view.isExistCanReceive());
    EXPECT_EQ(view.priceList().at(0).item().at(1).ToString(), ItemVo(1, player.baseInfo.gold - gold).ToString());
}

TEST_F(Activities, TheDailyTasksOpenTheirBoxes) {
    const std::string window = "UI_EverydayTaskWindow/Panel/";
    open("1,500");
    tap("UI_BaseMainWindow/Panel/EverydayTask");
    wait(window + "YijianButton");
    pass(0.5);
    picture("activity_daily");
    tap(window + "Top/Box0/ClickImage"); // not reached: it shows what it holds
    wait("UI_IncludeItemsWindow/Panel/Center");
    pass(0.3);
    picture("activity_daily_box");
    tap("UI_IncludeItemsWindow/Panel/ClickImage");
    tap(window + "YijianButton");
    takeRewards();
    gone(window + "YijianButton");
    EXPECT_FLOAT_EQ(find(window + "Top/jindutiao")->get<Image>()->amount, float(player.task.dailyTaskPoint) / 100);
    EXPECT_GT(player.task.dailyTaskPoint, 0);
    tap(window + "CloseButton");
    gone(window);
}

TEST_F(Activities, GiftsRipenWithTheTimeOnline) {
    const std::string first = "UI_OnlineRewardsWindow/Panel/ScrollView/Viewport/Content/Perfab:1/";
    open("1,500");
    PanelHelper::Instance().ShowPanel("UI_OnlineRewardsWindow");
    wait(first + "progress");
    pass(0.5);
    picture("activity_online");
    for (int call = 0; call < 4; ++call) { // longer silence does not count
        servers->order("clock?seconds=50");
        ActiveProc::Instance().GetOnlineInfo();
        settle();
    }
    tap(first + "btnExchange");
    takeRewards();
    EXPECT_EQ(player.privateState.onlineGiftIDs, std::vector<int>{1});
    wait(first + "Geted");
}

TEST_F(Activities, EachActivityOfTheHubOpens) {
    open("1,90000;2,90000"); // enough for whatever pack is on sale
    servers->order("battlepass?kind=11");
    UserProxy::Instance().UserLogin("own-1", 1, "", {});
    settle();
    for (const auto function : {E_FunUnlockType::Happy_7Day, E_FunUnlockType::Experience}) {
        UI_AllActiveWindow::Open(function);
        for (const auto tab : UserProxy::GetSubFunUnlockInfo(function, true)) {
            UI_AllActiveWindow::pInit->SelectContent(tab);
            pass(0.6);
            picture("activity_tab_" + std::to_string(int(tab)));
        }
    }
    UI_AllActiveWindow::pInit->SelectContent(E_SubFunUnlockType::LimitTsSale);
    tap(content + "LimitedTimeShop/ScrollView/Viewport/Content/SalePack:1/BuyButton");
    settle();
    takeRewards();
    EXPECT_EQ(player.privateState.limitTsBuy_RewardRecord.size(), 1u);
    tap(hub + "CloseButton");
    gone(hub);
}

TEST_F(Activities, TheTurntableStopsAtItsPrize) {
    const std::string window = "UI_LuckTurntableWindow/", page = window + "Panel/";
    open("2,300;601,120");
    PanelHelper::Instance().ShowPanel("UI_LuckTurntableWindow");
    pass(0.5);
    picture("activity_wheel");
    tap(page + "btn_Start1");
    settle();
    pass(1);
    picture("activity_wheel_turns");
    EXPECT_FALSE(find(won));
    takeRewards();
    EXPECT_EQ(player.privateState.lotteryNum, 1);
    pass(0.5);
    picture("activity_wheel_rests");

    // Ten draws need ten tickets, which can be bought on the way.
    tap(page + "SkipToggle");
    tap(page + "btn_Start10");
    pass(0.5);
    picture("activity_wheel_tickets");
    tapText("确定");
    settle();
    pass(0.6);
    EXPECT_TRUE(find(won)) << "the wheel hardly turns";
    takeRewards();
    EXPECT_EQ(player.privateState.lotteryNum, 11);
    tap(page + "progressBG/Items/0");
    takeRewards();
    EXPECT_EQ(player.privateState.lotteryNumRewardReceived, std::vector<int>{10});

    tap(page + "btn_GaiLv");
    pass(0.5);
    picture("activity_wheel_odds");
    tap(window + "LuckTurntableRulePanel/btn_Close");
    tap(page + "btn_Buy");
    pass(0.5);
    picture("activity_wheel_shop");
    tap(window + "ExchangePanel/ScrollView/Viewport/Content/ExchangeRow:5/btnExchange");
    takeRewards();
    EXPECT_EQ(player.privateState.lotteryExchange, std::vector<int>{5});
    tap(window + "ExchangePanel/ScrollView/Viewport/Content/ExchangeRow:1/btnExchange"); // too dear
    settle();
    EXPECT_EQ(player.privateState.lotteryExchange, std::vector<int>{5});
    EXPECT_TRUE(find(window + "ExchangePanel"));
}

TEST_F(Activities, CardsAreTurnedWithTickets) {
    const std::string page = "UI_VededivirorizWindow/Panel/", board = page + "LotteryPanel/";
    open("2,300;602,90");
    PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
    pass(0.5);
    picture("activity_cards");
    tap(board + "LotterButton"); // without a ticket
    wait(board + "BuyTicketPanel");
    tap(board + "BuyTicketPanel/AddButton");
    pass(0.5);
    picture("activity_cards_tickets");
    tap(board + "BuyTicketPanel/BuyButton");
    takeRewards();
    EXPECT_EQ(read(board + "Ticket/Num"), "2");
    tap(board + "LotterButton");
    takeRewards();
    EXPECT_EQ(player.privateState.flipCardNum_all, 1);
    pass(1);
    picture("activity_cards_turned");
    tap(page + "TabPanel/TaskButton");
    pass(0.5);
    picture("activity_cards_tasks");
    EXPECT_FLOAT_EQ(barOfTenCards(), 0.1f);
    tap(page + "TabPanel/RewardButton");
    pass(0.5);
    picture("activity_cards_shop");

    for (const bool isSkipping : {true, false}) {
        tap(page + "TabPanel/LotterButton");
        tap(board + "SkipAni");
        PanelHelper::Instance().UnloadPanel("UI_VededivirorizWindow");
        PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
        EXPECT_EQ(find(board + "SkipAni")->get<Toggle>()->on(), isSkipping) << "it is kept";
    }
}

TEST_F(Activities, TheTurntableOutlastsARefusalAndAnEarlyClose) {
    const std::string page = "UI_LuckTurntableWindow/Panel/", stamina = "UI_BuyTiliWindow/Panel/CloseButton";
    open("801,30");
    PanelHelper::Instance().ShowPanel("UI_BuyTiliWindow"); // made first, and still in front
    tap(stamina);
    PanelHelper::Instance().ShowPanel("UI_LuckTurntableWindow");
    tap("UI_TopMessageWindow/Panel/TopPanel/Tili/AddButton");
    pass(0.6);
    tap(stamina);

    servers->order("refuse?cmd=6103");
    servers->holdBackAnswers([&] {
        tap(page + "btn_Start10");
        EXPECT_TRUE(find(page + "xinchun_effect"));
    });
    EXPECT_FALSE(find(page + "xinchun_effect"));
    pass(3);
    servers->holdBackAnswers([&] {
        tap(page + "btn_Start10");
        tap(page + "btn_Close");
    });
    takeRewards();
    PanelHelper::Instance().ShowPanel("UI_LuckTurntableWindow");
    tap(page + "btn_Start1");
    settle();
    EXPECT_EQ(player.privateState.lotteryNum, 11);
    takeRewards();

    servers->order("status?cmd=6103");
    tap(page + "btn_Start1");
    wait("UI_NetWorkErrorWindow/Panel/OKButton");
    pass(0.6);
    servers->holdBackAnswers([&] {
        tap("UI_NetWorkErrorWindow/Panel/OKButton");
        tap(page + "btn_Start10");
    });
    EXPECT_EQ(player.privateState.lotteryNum, 12) << "it turns for one draw at a time";
}

TEST_F(Activities, TheEventOfSevenDaysPaysItsTasksAndBoxes) {
    const std::string tab = content + "7Day/Panel/";
    open("1,500");
    for (int day = 2; day <= 3; ++day) receive("clock");
    openTab(E_FunUnlockType::Happy_7Day, E_SubFunUnlockType::Day7_Happy);
    EXPECT_TRUE(find(tab + "TabPanel/3/Active/Select"));
    EXPECT_FALSE(find(tab + "TabPanel/4/ClickImage"));
    tap(tab + "ScrollView/Viewport/Content/TaskRow:1/ItemPrefab2");
    EXPECT_FALSE(find("UI_EquipmentInfoWindow"));
    tap(tab + "ScrollView/Viewport/Content/TaskRow:1/GetButton");
    takeRewards();
    EXPECT_EQ(read(tab + "Top/Huoyuedu/Num"), "20");
    tap(tab + "YijianButton");
    takeRewards();
    EXPECT_EQ(read(tab + "Top/Huoyuedu/Num"), "60");
    tap(tab + "Top/Box0/ClickImage");
    waitText("领取宝箱成功");
    takeRewards();
    EXPECT_EQ(player.store.GetItemNum(10301), 2) << "of the second day and of the box";
    EXPECT_FALSE(find(tab + "Top/Box0/ClickImage"));
    picture("activity_seven_days");
}

TEST_F(Activities, TopUpsAndPassesPayWhatIsReached) {
    signIn("1,500");
    servers->order("topup?yuanbao=60");
    receive("pass?stages=1");
    enterMainScene();
    pass(2);
    openTab(E_FunUnlockType::Happy_7Day, E_SubFunUnlockType::AccumulateRecharge);
    const std::string tier = content + "AccumulateRecharge/ScrollView/Viewport/Content/TopUpTier:1/";
    tap(tier + "LingquButton");
    takeRewards();
    EXPECT_TRUE(find(tier + "Yilingqu"));
    EXPECT_EQ(player.store.GetItemNum(10301), 2);

    const std::string steps = content + "Tongguanwendie/ScrollView/Viewport/Content/";
    UI_AllActiveWindow::Open(E_FunUnlockType::Experience);
    EXPECT_TRUE(find(steps + "9"));
    EXPECT_FALSE(find(steps + "10")) << "further rows follow frame by frame";
    wait(steps + "11");
    EXPECT_TRUE(find(steps + "1/GoButton"));
    tap(steps + "0/GetButton");
    takeRewards();
    EXPECT_TRUE(find(steps + "0/Already"));
    EXPECT_TRUE(find(steps + "0/ItemHigh0/LockImage"));
    picture("activity_pass");
    receive("battlepass?kind=11");
    UI_AllActiveWindow::pInit->Refresh(E_SubFunUnlockType::Gate_BattleBass);
    tap(steps + "0/GetButton");
    takeRewards();
    EXPECT_EQ(player.store.GetItemNum(10301), 3);
}

TEST_F(Activities, EachListOfTasksLeadsToItsOwnTargets) {
    using Target = Enum_GotoType;
    const struct {
        std::function<void()> open;
        std::string list;
        bool isDaily;
    } lists[] = {
        {[] { PanelHelper::Instance().ShowPanel("UI_EverydayTaskWindow"); }, "UI_EverydayTaskWindow/Panel/", true},
        {[] { UI_AllActiveWindow::Open(E_FunUnlockType::ActiveTask); }, content + "Misson/Panel/", true},
        {[] { openTab(E_FunUnlockType::Happy_7Day, E_SubFunUnlockType::Day7_Happy); }, content + "7Day/Panel/", false},
        {[] {
             PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
             tap("UI_VededivirorizWindow/Panel/TabPanel/TaskButton");
         },
            "UI_VededivirorizWindow/Panel/TaskPanel/", false},
    };
    const struct {
        Target target;
        const char* window;
        bool fromDaily, fromEvent;
    } targets[] = {
        {Target::MainGate_Fight, "UI_BaseMainWindow", true, false},
        {Target::Equip, "UI_EquipmentNewWindow", true, true},
        {Target::Shop, "UI_ShopWindow", true, true},
        {Target::ChallengeGate_Fight, "UI_ChallengeWindow", true, true},
        {Target::BuyTiliUI, "UI_BuyTiliWindow", true, true},
        {Target::QiLing, "UI_EvolveWindow", false, false},
        {Target::Rank, "UI_RankWindow", false, false},
        {Target::FengYin, "UI_EvolveWindow", false, false},
        {Target::TreasureHunt, "UI_2026XunbaoWindow", true, false},
    };
    open("1,500");
    for (const auto& [openList, list, isDaily] : lists)
        for (const auto& [target, window, fromDaily, fromEvent] : targets) {
            for (const sm_activeTask& task : GameConfigData::Ins().Activetask())
                const_cast<sm_activeTask&>(task).gotoType = int(target);
            PanelHelper::Instance().ClosePanel(window);
            openList();
            tap(list + "ScrollView/Viewport/Content/TaskRow:2/GoButton");
            settle();
            EXPECT_FALSE(find(list + "ScrollView"));
            EXPECT_EQ(find(window) != nullptr, isDaily ? fromDaily : fromEvent) << list << " to " << int(target);
            PanelHelper::Instance().ClosePanel(window);
            pass(0.5);
        }
}

// Whatever the player does in between, and whatever is refused, each box and the board are paid once.
TEST_F(Activities, ABoardOfCardsIsPlayedToItsEnd) {
    const std::string page = "UI_VededivirorizWindow/Panel/", flip = page + "LotteryPanel/LotterButton";
    const Info_PrivateState& state = player.privateState;
    const auto visit = [&](const char* tab) {
        tap(page + "TabPanel/" + tab);
        settle();
    };
    open("802,25");
    PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
    const int board = state.flipCardNum_turnNum;

    servers->holdBackAnswers([&] {
        tap(flip);
        tap(page + "TabPanel/TaskButton");
    });
    takeRewards();
    EXPECT_FLOAT_EQ(barOfTenCards(), 0.1f) << "the open list of tasks has counted the card";
    visit("LotterButton");

    servers->order("refuse?cmd=6117");
    while (state.flipCardNum_all < 5) {
        tap(flip);
        takeRewards();
        pass(1.2);
    }
    EXPECT_FALSE(findText("自动领取累计宝箱成功!"));
    EXPECT_TRUE(state.flipCardLottery_AccumulateReward.empty());
    pass(3);
    servers->holdBackAnswers([&] {
        tap(page + "TabPanel/LotterButton");
        tap(flip);
    });
    ASSERT_EQ(state.flipCardNum_all, 5) << "no card is turned while a box is on its way";
    waitText("自动领取累计宝箱成功!");
    takeRewards();
    EXPECT_EQ(state.flipCardLottery_AccumulateReward, std::vector<int>{5});
    EXPECT_EQ(read(page + "LotteryPanel/ExchangeItem/Num"), std::to_string(player.store.GetItemNum(602)));

    const filpCardLottery view;
    const auto isLocked = [&](const filpCardLottery::grandRward& line) {
        return line.isUnlock() && find(page + "LotteryPanel/Rewards/" + std::to_string(line.id) + "/Lock");
    };
    bool isSkipping = false; // from the first line on: further ones open without their cards' blinking
    while (true) {
        if (view.dailyCanFlipCardNum() == 0) receive("clock");
        tap(flip);
        takeRewards();
        const auto lines = view.GetGrandRward();
        EXPECT_FALSE(isSkipping && std::ranges::any_of(lines, isLocked));
        if (!isSkipping && std::ranges::any_of(lines, &filpCardLottery::grandRward::isUnlock)) {
            tap(page + "LotteryPanel/SkipAni");
            isSkipping = true;
        }
        if (view.isRefersh()) break;
        pass(1.7);
        if (state.flipCardNum_all == 15) takeRewards();
    }
    visit("TaskButton"); // while the last line lights up
    pass(3);
    EXPECT_EQ(state.flipCardNum_turnNum, board);
    PanelHelper::Instance().ClosePanel("UI_VededivirorizWindow");
    servers->holdBackAnswers([&] {
        PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
        tap(flip);
        picture("activity_cards_lines");
    });
    EXPECT_TRUE(state.flipCard_RewardRecord.empty()) << "nor while the board is being paid";
    takeRewards();
    EXPECT_EQ(state.flipCardNum_turnNum, board + 1);
    EXPECT_TRUE(find(page + "LotteryPanel/Blocks/13/Back"));
    EXPECT_TRUE(find(page + "LotteryPanel/Rewards/0/Lock"));
}
