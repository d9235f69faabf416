#include "signed_in_play.h"

#include "services/active_proc.h"
#include "ui/shop/ui_all_active_window.h"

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
    tap(content + "SignIn7Day/Center/Day1/ClickImage");
    takeRewards();
    EXPECT_EQ(player.privateState.day7_drawed, std::vector<int>{1});
    pass(0.5);
    picture("activity_signed_in");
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
        servers.order("clock?seconds=50");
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
    servers.order("battlepass?kind=11");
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
    takeRewards();
    EXPECT_EQ(player.privateState.lotteryNum, 1);
    pass(0.5);
    picture("activity_wheel_rests");

    // Ten draws need ten tickets, which can be bought on the way.
    tap(page + "btn_Start10");
    pass(0.5);
    picture("activity_wheel_tickets");
    tapText("确定");
    settle();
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
    tap(page + "TabPanel/RewardButton");
    pass(0.5);
    picture("activity_cards_shop");
}
