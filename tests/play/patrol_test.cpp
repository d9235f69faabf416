/*
 * Plays the patrol window, its hastened variant, the window of chapter boxes and the stage picker,
 * and at the end the objects that destroy themselves. Most tests write the state into the client's
 * record, open the window and compare texts and buttons on both sides of a limit. Windows read the
 * record when they are opened or refreshed, so a change is followed by one or the other.
 */
#include "signed_in_play.h"

#include "engine/scene/scene.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "shell/windows/panel_helper.h"
#include "ui/main/stages/chapter_box_window.h"
#include "ui/main/stages/patrol_window.h"

using namespace Driver;

static const std::string patrol = "UI_SaoDangWindow/Panel/", box = "UI_ChapterBoxlWindow/Panel/",
                         picker = "UI_SelectGateWindow/Panel/";
static constexpr int firstStage = 110011001;

class Patrol : public MainScenePlay {
protected:
    Info_Gates& gates = UserProxy::player.gates;

    // The window is caught in the callback of ShowPanel. The reference holds only as long as the
    // panel is not destroyed, and the name must belong to a panel that carries a T.
    template<class T> static T& open(const std::string& name) {
        T* window = nullptr;
        PanelHelper::Instance().ShowPanel(name, [&](Object& made) { window = made.get<T>(); });
        return *window;
    }

    // Waits for the clock to turn to a new second, so that before + 1 is now and nearly a whole
    // second is left to read the window. For 570 the start lies exactly 570 s back and the timer
    // shows 09:30; begun late in a second, it could already show 09:31. The window is closed first
    // so that it opens with the new start.
    void openPatrolAfter(int seconds) const {
        const auto before = UserProxy::GetCurrentUnixTimeStamp();
        waitUntil([=] { return UserProxy::GetCurrentUnixTimeStamp() > before; }, "a full second");
        UserProxy::player.gates.xunluo_StartTs = before + 1 - seconds;
        PanelHelper::Instance().ClosePanel("UI_SaoDangWindow");
        PanelHelper::Instance().ShowPanel("UI_SaoDangWindow");
        frame();
    }
};

TEST_F(Patrol, WhatItGathersCanBeTakenAfterTenMinutes) {
    struct Case {
        int seconds;
        std::string timer, button;
    };
    // The cases lie around the limit of 600 s: at 570 the button counts the missing 30 s, at 600
    // it offers the reward, and 3725 is 1 h, 2 min and 5 s, where the timer gains its hours.
    const Case cases[]{{570, "巡逻时间:09分30秒", "00分30秒"}, {600, "巡逻时间:10分00秒", "领取"},
        {3725, "巡逻时间:01小时02分05秒", "领取"}};
    for (const auto& [seconds, timer, button] : cases) {
        openPatrolAfter(seconds);
        EXPECT_EQ(read(patrol + "TimerText"), timer);
        EXPECT_EQ(read(patrol + "LingquButton/Text"), button);
        tap(patrol + "KuaisuButton");
        EXPECT_FALSE(Driver::find(patrol + "QuickPanel")) << "nothing hastens it";
        pass(0.4);
        picture("patrol_" + std::to_string(seconds));
        tap(patrol + "LingquButton");
        pass(0.2);
        EXPECT_EQ(bool(Driver::find("UI_GetRewardWindow")), seconds >= 600);
        PanelHelper::Instance().ClosePanel("UI_GetRewardWindow");
    }
}

TEST_F(Patrol, AHastenedOneShowsWhatItBringsAndCosts) {
    const XunLuoDataUI::xunluoQuick offer{{ItemVo(1, 500), ItemVo(101, 2)}, 3};
    auto& window = open<UI_SaoDangWindow>("UI_SaoDangWindow");
    window.OpenQuickPanel(offer);
    pass(0.4);
    picture("patrol_quick");
    EXPECT_EQ(read(patrol + "QuickPanel/GetButton/Text"), "X15");
    EXPECT_EQ(read(patrol + "QuickPanel/TimerText"), "可使用次数:3");
    const Button& button = *Driver::find(patrol + "QuickPanel/GetButton")->get<Button>();
    // The offer costs 15 stamina, so 14 is the last amount that is too little and 15 the first
    // that is enough. The panel is opened again each time because it judges the amount on opening.
    for (const int stamina : {14, 15}) {
        UserProxy::player.baseInfo.tili = stamina;
        UserProxy::player.baseInfo.tili_ts = int(UserProxy::GetCurrentUnixTimeStamp());
        window.OpenQuickPanel(offer);
        EXPECT_EQ(button.interactable(), stamina == 15);
    }
    tap(patrol + "QuickPanel/GetButton");
    wait("UI_GetRewardWindow/Panel/ParentPanel/Prefab:2");
    EXPECT_FALSE(Driver::find(patrol + "QuickPanel"));
}

TEST_F(Patrol, ABoxIsTakenBetweenItsNeighbours) {
    servers->order("pass?stages=1");
    gates.GateList[firstStage].pass = 1;
    auto& window = open<UI_ChapterBoxlWindow>("UI_ChapterBoxlWindow");
    for (const int number : {1, 2, 3}) window.gateboxvolst.push_back({firstStage, number});
    for (std::size_t place = 0; place < 3; ++place) {
        // Exactly one box is marked as the current one. The first has no neighbour before it and
        // the last none after it. The loop ends on the third box, which the checks below rely on.
        for (GateBoxVo& other : window.gateboxvolst) other.isCurShow = &other == &window.gateboxvolst[place];
        window.Refresh();
        pass(0.4);
        picture("patrol_box_" + std::to_string(place));
        EXPECT_EQ(bool(Driver::find(box + "BoxBefore")), place > 0);
        EXPECT_EQ(bool(Driver::find(box + "BoxAfter")), place < 2);
    }
    EXPECT_EQ(read(box + "Name"), "通过桃花村口");
    EXPECT_EQ(read(box + "BoxCurrent/TS/TSText"), "通过");
    EXPECT_EQ(read(box + "BoxBefore/TS/TSText"), "2分钟");
    EXPECT_FALSE(gates.isReceivedGateTs(firstStage, 3));
    tap(box + "GetButton");
    settle();
    // Box 3 was the current one, so it is the one that the button must have claimed.
    EXPECT_TRUE(gates.isReceivedGateTs(firstStage, 3));
    EXPECT_FALSE(Driver::find(box + "GetButton")->get<Button>()->interactable()) << "it is empty";
    tap(box + "BackButton");
    gone("UI_ChapterBoxlWindow");
}

TEST_F(Patrol, AStageIsChosenAmongAll) {
    const std::string stages = picker + "ScrollView/Viewport/Content/";
    PanelHelper::Instance().ShowPanel("UI_SelectGateWindow");
    pass(0.4);
    picture("patrol_picker");
    EXPECT_FALSE(Driver::find(picker + "UP"));
    // The second stage can be looked at but not chosen, since the first has not been passed. Going
    // up again and selecting must replace the cleared CurrentGateId.
    tap(picker + "DOWN");
    pass(0.5);
    picture("patrol_picker_locked");
    EXPECT_EQ(read(picker + "TitleImage/Name"), "半亩荷塘");
    EXPECT_EQ(read(picker + "UnlockText"), "通过桃花村口解锁");
    EXPECT_FALSE(Driver::find(picker + "SelectButton"));
    gates.CurrentGateId = 0;
    tap(picker + "UP");
    tap(picker + "SelectButton");
    gone("UI_SelectGateWindow");
    EXPECT_EQ(gates.CurrentGateId, firstStage);

    gates.CurrentGateId = 110013010; // the last one
    PanelHelper::Instance().ShowPanel("UI_SelectGateWindow");
    pass(0.4);
    picture("patrol_picker_last");
    EXPECT_FALSE(Driver::find(picker + "DOWN"));
    EXPECT_TRUE(Driver::find(picker + "UP"));
}

// The tag gives the life in seconds. The times add up: the puff with 0.5 lives at 0.4 s and is
// gone at 0.6 s, the other one lives at 4.9 s and is gone at 5.1 s.
TEST_F(Patrol, WhatIsMadeForAMomentEndsByItself) {
    for (const char* seconds : {"", "0.5"}) {
        Object* puff = Object::create(std::string("Puff") + seconds);
        puff->tag = seconds;
        puff->add("DestroySelfDelayed");
    }
    const auto lives = [](const char* name) { return Scenes::find(name) != nullptr; };
    passGame(0.4);
    EXPECT_TRUE(lives("Puff0.5"));
    passGame(0.2);
    EXPECT_FALSE(lives("Puff0.5"));
    passGame(4.3);
    EXPECT_TRUE(lives("Puff"));
    passGame(0.2);
    EXPECT_FALSE(lives("Puff"));
}
