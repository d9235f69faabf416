#include "play.h"
#include "servers.h"

#include "engine/app/loop.h"
#include "engine/http/http.h"
#include "player/user_proxy.h"
#include "start/game_data.h"
#include "start/scenes.h"
#include "ui/main/ui_bottom_tab_window.h"
#include "ui/shop/ui_all_active_window.h"

#include <algorithm>
#include <thread>

using namespace Driver;

static const std::string hub = "UI_AllActiveWindow/Panel/", content = hub + "Content/",
                         won = "UI_GetRewardWindow/Panel/ClickImage";

// The activities of a player of the sample game, with the game's servers beside it.
class Activities : public PlayTest {
protected:
    const Player& player = UserProxy::player;

    // Frames pass until the servers have said all.
    static void settle() {
        for (int quiet = 0; quiet < 4; quiet = Http::busy() ? 0 : quiet + 1) {
            Driver::frame();
            if (Http::busy()) std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
    }

    void open(const std::string& belongings) {
        bool isReady = false;
        GameCfg::Init([&] { isReady = true; });
        settle();
        ASSERT_TRUE(isReady);
        UserProxy& proxy = UserProxy::Instance();
        int zone = 0;
        proxy.GetZoneList("own-1", false, [&](const auto& ret) { zone = ret.userZoneInfo.lastZone.id; });
        settle();
        proxy.UserLogin("own-1", zone, "小桃", {});
        settle();
        servers.order("grant?items=" + belongings);
        proxy.UserLogin("own-1", zone, "", {}); // brings what was given
        settle();
        defineScenes();
        Scenes::load("2Main");
        wait("UI_BottomTabWindow/Panel");
        pass(2);
    }

    // Looks at what was won, and taps it away.
    static void takeRewards() {
        wait(won);
        tap(won);
        gone(won);
    }

    const Servers servers;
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

TEST_F(Activities, Windows) {
    open("1,500;802,5;601,120;602,90;801,3");
    for (const auto function : {E_FunUnlockType::Happy_7Day, E_FunUnlockType::Experience}) {
        UI_AllActiveWindow::Open(function);
        for (const auto tab : UserProxy::GetSubFunUnlockInfo(function, true)) {
            UI_AllActiveWindow::pInit->SelectContent(tab);
            pass(0.6);
            picture("activity_tab_" + std::to_string(int(tab)));
        }
    }
    UI_AllActiveWindow::pInit->Close();
    PanelHelper::Instance().ShowPanel("UI_LuckTurntableWindow");
    pass(0.5);
    picture("activity_wheel");
    tap("UI_LuckTurntableWindow/Panel/btn_GaiLv");
    pass(0.5);
    picture("activity_wheel_odds");
    tap("UI_LuckTurntableWindow/LuckTurntableRulePanel/btn_Close");
    tap("UI_LuckTurntableWindow/Panel/btn_Buy");
    pass(0.5);
    picture("activity_wheel_shop");
    PanelHelper::Instance().ClosePanel("UI_LuckTurntableWindow");
    PanelHelper::Instance().ShowPanel("UI_VededivirorizWindow");
    pass(0.5);
    picture("activity_cards");
    tap("UI_VededivirorizWindow/Panel/LotteryPanel/LotterButton");
    pass(0.5);
    picture("activity_cards_turned");
    takeRewards();
    pass(1.5);
    picture("activity_cards_after");
    for (const char* tab : {"TaskButton", "RewardButton"}) {
        tap(std::string("UI_VededivirorizWindow/Panel/TabPanel/") + tab);
        pass(0.5);
        picture(std::string("activity_cards_") + tab);
    }
    PanelHelper::Instance().ClosePanel("UI_VededivirorizWindow");
    for (const char* window : {"UI_EverydayTaskWindow", "UI_OnlineRewardsWindow", "UI_NewUser7DayWindow"}) {
        PanelHelper::Instance().ShowPanel(window);
        pass(0.8);
        picture(std::string("activity_") + window);
        PanelHelper::Instance().ClosePanel(window);
    }
}
