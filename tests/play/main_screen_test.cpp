#include "main_scene.h"

#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget.h"
#include "player/user_proxy.h"
#include "shell/panel_helper.h"
#include "ui/main/celebrations.h"
#include "ui/main/ui_base_main_window.h"
#include "ui/main/ui_guid_window.h"

using namespace Driver;

static const std::string panel = "UI_BaseMainWindow/Panel/", sky = panel + "GateChoosePanel/GatePanel/Rect/",
                         guide = "ForeverUI/UI_GuidWindow/";

class MainScreen : public MainScenePlay {
protected:
    Player& player = UserProxy::player;

    void passStagesOf(int chapter, int newChapter) {
        for (int number = 1; number <= 10; ++number) {
            const int id = 110010000 + chapter * 1000 + number;
            player.gates.GateList[id].GateId = id;
            player.gates.GateList[id].pass = 1;
        }
        const int next = 110010000 + (chapter + 1) * 1000 + 1;
        player.gates.GateList[next].GateId = next;
        player.gates.UnlockedGatesMaxId = next;
        player.gates.newChapterId = newChapter;
    }
};

TEST_F(MainScreen, ANewChapterIsRevealedAlongItsPath) {
    passStagesOf(1, 2);
    enterAgain();
    EXPECT_FALSE(Driver::find(sky + "Gates/2"));
    EXPECT_EQ(Driver::find(sky + "Gatelines/1")->get<Widget>()->width(), 0);
    pass(1.5);
    picture("main_path");
    EXPECT_GT(Driver::find(sky + "Gatelines/1")->get<Widget>()->width(), 50);
    EXPECT_FALSE(Driver::find(sky + "Gates/2"));
    wait(sky + "Gates/2");
    EXPECT_TRUE(Driver::find(sky + "Icon"));
    pass(0.5);
    EXPECT_EQ(player.gates.newChapterId, 0) << "the server knows that it was shown";

    // Left before its animation ends, the map is whole and follows the player when one comes back.
    passStagesOf(2, 0);
    PanelHelper::Instance().ClosePanel("UI_BaseMainWindow");
    PanelHelper::Instance().ShowPanel("UI_BaseMainWindow");
    pass(1);
    picture("main_chapters");
    EXPECT_TRUE(Driver::find(sky + "Gates/3"));
}

TEST_F(MainScreen, TheFirstChapterIsRevealedWithoutAPath) {
    player.gates.newChapterId = 1;
    enterAgain();
    wait(sky + "Gates/1");
    pass(0.5);
    EXPECT_EQ(player.gates.newChapterId, 0);
}

TEST_F(MainScreen, RewardsAreFollowedByAllThatTheyHaveBrought) {
    player.privateState.oldLevel = 1;
    player.privateState.upLevel = 3;
    player.privateState.funUnlockRecord = {7, 26}; // the second one's window does not exist
    bool isOver = false;
    showRewards({ItemVo(1, 500), ItemVo(101, 2), ItemVo(102, 3)}, [&] { isOver = true; });
    pass(0.25);
    EXPECT_TRUE(Driver::find("UI_GetRewardWindow/Panel/ParentPanel/Prefab:1"));
    EXPECT_FALSE(Driver::find("UI_GetRewardWindow/Panel/ParentPanel/Prefab:2"));
    tap("UI_GetRewardWindow/Panel/ClickImage");
    EXPECT_EQ(read("UI_LevelUPWindow/Panel/NewLV"), "<color=#b9e84a>3</color>级");
    EXPECT_FALSE(Driver::find("UI_UnlockWindow"));
    pass(0.5);
    tap("UI_LevelUPWindow/Panel/ClickImage");
    for (const char* name : {"灵宠", "关卡宝箱"}) {
        wait("UI_UnlockWindow/Panel/ClickImage");
        EXPECT_EQ(read("UI_UnlockWindow/Panel/UnlockName/Name"), name);
        EXPECT_FALSE(isOver);
        tap("UI_UnlockWindow/Panel/ClickImage");
        pass(1.2);
    }
    EXPECT_TRUE(isOver);
    EXPECT_TRUE(player.privateState.funUnlockRecord.empty());
    EXPECT_EQ(player.privateState.upLevel, 0);

    // With nothing to celebrate, the caller goes on at once.
    isOver = false;
    showRewards({}, [&] { isOver = true; });
    tap("UI_GetRewardWindow/Panel/ClickImage");
    EXPECT_TRUE(isOver);
}

TEST_F(MainScreen, OneGuideRunsAtATimeAndLowersWhatItLifted) {
    UI_GuidWindow::Show(8, 0);
    UI_GuidWindow::Show(5, 0);
    wait(guide + "BG");
    Object& chest = *Driver::find(panel + "TiaoZhanPrizeButton");
    EXPECT_EQ(chest.get<Canvas>()->order, Layer::lifted);

    // What is celebrated meanwhile has the screen for itself.
    player.privateState.funUnlockRecord = {7};
    Celebrations::functions([] {});
    gone(guide + "BG");
    EXPECT_FALSE(chest.get<Canvas>());
    wait("UI_UnlockWindow/Panel/ClickImage");
    tap("UI_UnlockWindow/Panel/ClickImage");
    wait(guide + "BG");

    Clock::setTimeScale(0);
    tap(panel + "TiaoZhanPrizeButton");
    wait("UI_GateListPrizesWindow");
    EXPECT_FALSE(chest.get<Canvas>());
    Clock::setTimeScale(1);
    Scenes::load("1Login");
    pass(1);
    EXPECT_FALSE(Driver::find(guide + "BG"));
}

TEST_F(MainScreen, AStageTakesStamina) {
    player.baseInfo.tili = 0;
    player.baseInfo.tili_ts = int(UserProxy::GetCurrentUnixTimeStamp());
    UI_BaseMainWindow::Instance->ToMapChapter(110011001);
    pass(0.5);
    tap("UI_GateListWindow/Panel/ScrollView/Viewport/Content/0/StartButton");
    EXPECT_TRUE(findText("体力不足"));
    picture("main_stamina");
}

TEST_F(MainScreen, ARefusedSweepCanBeTriedAgain) {
    passStagesOf(1, 0);
    UI_BaseMainWindow::Instance->RefreshTips();
    UI_BaseMainWindow::Instance->RefreshUI();
    const Image& button = *Driver::find(panel + "NewSaodangButton")->get<Image>();
    servers->order("refuse?cmd=6807");
    tap(panel + "NewSaodangButton");
    EXPECT_FALSE(button.takesHits);
    wait("UI_TipsWindow");
    EXPECT_TRUE(button.takesHits);
}
