#include "signed_in_play.h"

#include "config/rows/tasks.h"
#include "core/dates.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/widgets/widget.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "shell/resources/audio.h"
#include "support/test_day.h"
#include "ui/main/home/news_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/tasks/task_board.h"

using namespace Driver;

static const std::string hub = "UI_BaseMainWindow/Panel/", mail = "UI_MailWindow/Panel/",
                         row = mail + "ScrollView/Viewport/Content/Prefab/",
                         letter = mail + "ReadMailPanel/MailCotent/";

class MainButtons : public MainScenePlay {
protected:
    // The client's driven clock runs ahead of the server's, and it asks only for what is newer than its last look.
    void spreadNews() {
        servers->order("clock?seconds=60");
        Clock::jump(60);
        servers->order("news?player=%E5%B0%8F%E6%A2%A8&treasure=%E8%91%AB%E8%8A%A6"); // 小梨, 葫芦
    }
};

TEST_F(MainButtons, ALetterIsReadAndItsGiftTaken) {
    const int gold = UserProxy::player.baseInfo.gold;
    wait(hub + "MailButton/Tips");
    tap(hub + "MailButton");
    wait(row + "Tips");
    tap(row + "ClickImage");
    tap(letter + "Reward/GetButton");
    wait("UI_GetRewardWindow/Panel");
    pass(1);
    EXPECT_GT(UserProxy::player.baseInfo.gold, gold);
    tap("UI_GetRewardWindow");
    wait(row + "Box/Open");
    EXPECT_FALSE(Driver::find(row + "Tips"));
    tap(mail + "GetButton"); // nothing is left
    pass(1);
    EXPECT_FALSE(Driver::find("UI_GetRewardWindow") || findText("没有附件"));
    tap(mail + "DelButton");
    waitText("邮箱里空空的");
    tap(mail + "CloseButton");
    EXPECT_FALSE(Driver::find(hub + "MailButton/Tips"));
}

// Ours drops a letter after its week; another server may list it longer.
TEST_F(MainButtons, ALetterPastItsTimeHasNoneLeft) {
    struct NineDaysLater : SignedIn {
        std::int64_t (*before)() = std::exchange(
            clock, []() -> std::int64_t { return testNoon + 9 * daySeconds + hourSeconds; });
        ~NineDaysLater() { clock = before; }
    } const later;
    PanelHelper::Instance().ShowPanel("UI_MailWindow");
    EXPECT_EQ(read(row + "GuoqiText"), "0天0小时后过期.");
}

TEST_F(MainButtons, AListOfTasksCanShowRewardsInABubble) {
    const std::string panel = "UI_EverydayTaskWindow/Panel/ShowRewardPanel", cells = panel + "/MessageWindow/Parent/";
    tap(hub + "EverydayTask");
    pass(0.5);
    const auto& board = *Driver::find("UI_EverydayTaskWindow")->get<TaskBoard>();
    board.ShowRewardListWindow({}, {ItemVo(1, 5), ItemVo(2, 5), ItemVo(3, 5)});
    board.ShowRewardListWindow({100, 300}, {ItemVo(1, 500), ItemVo(101, 7)});
    picture("main_reward_bubble");
    EXPECT_EQ(widgetOf(*Driver::find(panel + "/MessageWindow"))->worldPosition(), (Vec2{100, 300}));
    EXPECT_FALSE(Driver::find(cells + "ItemPrefab:3")) << "of the list before";
    tap(cells + "ItemPrefab:2/ClickImage");
    EXPECT_EQ(read("UI_EquipmentInfoWindow/Panel/ItemPanel/MessageWindow/Parent/NameText"), ItemVo(101, 7).name());
    tap("UI_EquipmentInfoWindow/Panel/ItemPanel");
    touch({0, -600});
    EXPECT_FALSE(Driver::find(panel));
}

TEST_F(MainButtons, SwitchesAreKept) {
    tap(hub + "SettingButton");
    EXPECT_TRUE(Driver::find("UI_SettingWindow/Panel/BugReportButton"));
    for (const char* name : {"Music", "Story"}) tap(std::string("UI_SettingWindow/Panel/") + name);
    EXPECT_EQ(Preferences::getInt("QOMRT_musicMute"), 1);
    EXPECT_EQ(Preferences::getInt("kovu_storySkip"), 1);
    EXPECT_EQ(SharedStaticAudioControl::GetSoundMute(), 0);
    enterAgain();
    tap(hub + "SettingButton");
    wait("UI_SettingWindow/Panel/Music/Off");
    wait("UI_SettingWindow/Panel/Sound/On");
    tap("UI_SettingWindow/Panel/Music");
    EXPECT_EQ(Preferences::getInt("QOMRT_musicMute"), 0);
}

TEST_F(MainButtons, NewsOfOthersRunThroughTheStrip) {
    spreadNews();
    enterAgain();
    waitText("小梨");
    const Widget& strip = *widgetOf(*Driver::find(hub + "UI_SystemMessageWindow/Panel/mask/root"));
    const float width = strip.width(), speed = (935 + 560 + width) / (width / 120), from = strip.localPosition().x;
    picture("main_news");
    pass(1);
    EXPECT_NEAR(from - strip.localPosition().x, speed, speed / 20);
    pass((strip.localPosition().x + 560 + width) / speed + 0.1);
    EXPECT_FALSE(findText("小梨"));
}

TEST_F(MainButtons, TheStripAsksForNewsOnlyWhileItIsOn) {
    UI_SystemMessageWindow::Instance->IsOpenPushSystemMsg(false);
    spreadNews();
    for (int second = 0; second < 65; ++second) {
        pass(1);
        ASSERT_FALSE(findText("小梨"));
    }
    UI_SystemMessageWindow::Instance->RefreshUI();
    pass(0.5);
    EXPECT_TRUE(findText("小梨"));
}

TEST_F(MainButtons, TheStripAsksAgainAfterARefusal) {
    servers->order("refuse?cmd=6902");
    enterAgain();
    spreadNews();
    pass(25);
    waitText("小梨");
}

TEST_F(MainButtons, AReadNoticeLosesItsDot) {
    const std::string tab = "UI_AnnouncementWindow/Panel/ScrollView/Viewport/Content/Prefab:2/";
    tap(hub + "AnnounButton");
    wait(tab + "Tips");
    tap(tab + "ClickImage");
    wait(tab + "Read");
    EXPECT_FALSE(Driver::find(tab + "Tips"));
    EXPECT_EQ(read("UI_AnnouncementWindow/Panel/Title/TitleText"), read(tab + "Read/Text"));
}

TEST_F(MainButtons, TheStorysTaskLeadsToWhereItIsDone) {
    using Target = Enum_GotoType;
    const std::pair<Target, std::string> targets[] = {
        {Target::MainGate_Fight, "UI_GateListWindow/Panel"},
        {Target::Equip, "UI_EquipmentNewWindow/Panel"},
        {Target::Shop, "UI_ShopWindow/Panel"},
        {Target::ChallengeGate_Fight, "UI_ChallengeWindow/Panel"},
        {Target::BuyTiliUI, "UI_BuyTiliWindow/Panel"},
        {Target::QiLing, "UI_EvolveWindow/Panel/ScrollView"},
        {Target::Rank, "UI_RankWindow/Panel"},
        {Target::FengYin, "UI_EvolveWindow/Panel/FaShuShuScrollView"},
        {Target::DailyTask, "UI_AllActiveWindow/Panel/Content/Misson"},
        {Target::WeekTask, "UI_AllActiveWindow/Panel/Content/Misson"},
    };
    for (const auto& [target, place] : targets) {
        const_cast<sm_activeTask*>(TaskProc::GetTaskInfo()->Mo())->gotoType = int(target);
        tap(hub + "TaskInfo");
        tap("UI_TaskInfoWindow/Panel/GoButton");
        pass(0.6);
        EXPECT_TRUE(Driver::find(place)) << place;
        PanelHelper::Instance().ClosePanel(place.substr(0, place.find('/')));
        UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapGate);
    }
}
