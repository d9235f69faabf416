/*
 * Plays the main screen and the windows that open from it: the chapter map, rewards and
 * celebrations, tabs, guides, stages, sweeps, tasks and boxes. State is prepared in two ways.
 * Orders to the servers, followed by a new login, change both sides, while writing to the player
 * record changes the client alone and needs a Refresh or a new entry before the screen shows it.
 * The tests then tap, let time pass in steps and read the widgets by their paths.
 */
#include "signed_in_play.h"

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls.h"
#include "player/proxies/system_proxy.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/sign_in.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/store_proxy.h"
#include "shell/windows/click.h"
#include "shell/windows/panel_helper.h"
#include "ui/common/celebrations.h"
#include "ui/common/get_reward_window.h"
#include "ui/common/unlock_windows.h"
#include "ui/main/guide/guide_window.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/story_task_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/stages/stage_list_window.h"

using namespace Driver;

// Paths into the scene that the tests share: the main window, its chapter map and the guide's
// window.
static const std::string panel = "UI_BaseMainWindow/Panel/", sky = panel + "GateChoosePanel/GatePanel/Rect/",
                         guide = "ForeverUI/UI_GuidWindow/";

class MainScreen : public MainScenePlay {
protected:
    // This is the client's own record, not a copy, so what a test writes here is what the windows
    // read. The servers learn nothing of it.
    Player& player = UserProxy::player;

    // The servers pass the stages first, the repeated login then brings their record to the
    // client, and entering the scene again builds the screen from it. Without settle the scene
    // could be entered before the login's answer has arrived.
    void arriveAfter(int stages) {
        servers->order("pass?stages=" + std::to_string(stages));
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", {});
        settle();
        enterAgain();
        pass(1);
    }

    // Marks the ten stages of a chapter as passed in the client's record only, and opens the first
    // stage of the next one. For chapter 1 the ids run from 110011001 to 110011010 and the next is
    // 110012001. newChapter is the chapter still to be revealed, or 0 when there is none.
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

// The reveal has an order: the path to the new chapter grows from width 0, and its gate appears
// only afterwards. At 1.5 s the path is already wider than 50 while the gate is still missing,
// which proves that they do not come together. newChapterId falls back to 0 once the reveal has
// been reported.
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

// Chapter 1 has no chapter before it from which a path could grow, so its gate must come by
// itself, and the reveal must still be reported.
TEST_F(MainScreen, TheFirstChapterIsRevealedWithoutAPath) {
    player.gates.newChapterId = 1;
    enterAgain();
    wait(sky + "Gates/1");
    pass(0.5);
    EXPECT_EQ(player.gates.newChapterId, 0);
}

// Follows the whole chain: the reward window, the level window, one window for each unlocked
// function and only then the caller's callback. Each link waits for a tap on the one before it, so
// isOver must stay false until the last unlock window has gone. The record of what was to be
// celebrated is empty at the end, or it would be shown again.
TEST_F(MainScreen, RewardsAreFollowedByAllThatTheyHaveBrought) {
    player.privateState.oldLevel = 1;
    player.privateState.upLevel = 3;
    player.privateState.funUnlockRecord = {7, 26}; // the second one's window does not exist
    bool isOver = false;
    showRewards({ItemVo(1, 500), ItemVo(101, 2), ItemVo(102, 3)}, [&] { isOver = true; });
    // The cells appear one after another: after a quarter of a second the second is there and the
    // third is not.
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

// The second call comes 0.25 s into the first reveal and must restart its timing. 0.15 s later,
// 0.4 s after the first call, the second cell is still absent; at 0.25 s after the second call the
// cells stand just as they would after a single call. A timer left over from the first reveal
// would bring them too early.
TEST_F(MainScreen, RewardsThatComeDuringARevealBeginItAnew) {
    const std::string cell = "UI_GetRewardWindow/Panel/ParentPanel/Prefab:";
    const std::vector<ItemVo> items{ItemVo(1, 500), ItemVo(101, 2), ItemVo(102, 3)};
    showRewards(items);
    pass(0.25);
    showRewards(items);
    pass(0.15);
    EXPECT_FALSE(Driver::find(cell + "1"));
    pass(0.1);
    EXPECT_TRUE(Driver::find(cell + "1"));
    EXPECT_FALSE(Driver::find(cell + "2"));
}

// The reason for a dot exists from the start, as the ASSERT makes sure, so its absence can only
// come from the lock. Passing the first chapter opens the tab, and the same reason then shows.
TEST_F(MainScreen, ALockedTabShowsNoDot) {
    const std::string tab = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/QilingButton/";
    player.privateState.skillLockerNumber = 1;
    ASSERT_TRUE(UserProxy::Instance().isQilingRedTip_Fashushu_FengYin());
    // The record was changed behind the window's back, so it has to be told to look again.
    UI_BottomTabWindow::Instance->Refresh();
    EXPECT_TRUE(Driver::find(tab + "Lock"));
    EXPECT_FALSE(Driver::find(tab + "Tips"));
    passStagesOf(1, 0);
    UI_BottomTabWindow::Instance->Refresh();
    EXPECT_TRUE(Driver::find(tab + "Tips"));
}

// The touches come 0, 1.5 and 2.1 s after the start. The first counts, the second falls into the
// button's pause and the third counts again, so the pause is longer than 1.5 s and no longer than
// 2.1 s, also while a guide lies over the list.
TEST_F(MainScreen, AStartButtonKeepsItsLongPauseUnderTheGuide) {
    const std::string start = "UI_GateListWindow/Panel/ScrollView/Viewport/Content/1/StartButton";
    arriveAfter(1);
    UI_GateListWindow::Open(1);
    UI_GuidWindow::Show(5, 3);
    wait(guide + "BG");
    int starts = 0;
    // The listener is replaced by a counter, so that a touch that gets through starts no battle
    // and the list stays open.
    Driver::find(start)->get<EventTriggerListener>()->onClick = [&](Object&) { ++starts; };
    const Widget& button = *widgetOf(*Driver::find(start));
    for (const auto& [pause, expected] : {std::pair(0.0, 1), {1.5, 1}, {0.6, 2}}) {
        pass(pause);
        // The centre of the button's own box is carried to its place on the screen, where a finger
        // would land.
        touch(button.placing()(button.box().center()));
        EXPECT_EQ(starts, expected) << "after " << pause << " s more";
    }
}

// Two guides are asked for at once and one runs. The button it points at gets a Canvas of its own
// to be drawn above the rest, and must lose it whenever the guide steps aside: for a celebration,
// after which the guide returns, and when the button is tapped.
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

    // With the game's time standing still the tap must still open the window and lower the button,
    // so neither may depend on scaled time. The scale is put back before the scene changes, and a
    // guide must not follow the player to the login scene.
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
    // The amount and its time stamp are set together, so that the stage is entered with no stamina
    // at the present moment.
    player.baseInfo.tili = 0;
    player.baseInfo.tili_ts = int(UserProxy::GetCurrentUnixTimeStamp());
    UI_BaseMainWindow::Instance->ToMapChapter(110011001);
    pass(0.5);
    tap("UI_GateListWindow/Panel/ScrollView/Viewport/Content/0/StartButton");
    EXPECT_TRUE(findText("体力不足"));
    picture("main_stamina");
}

// Two quick taps on different stages must start one battle and cost stamina once, whatever happens
// to the first command. The answers are held back so that the second tap surely falls while the
// first command is under way. A refusal must leave the stamina as it was and the buttons usable.
TEST_F(MainScreen, OneStageStartsAtATime) {
    const std::string rows = "UI_GateListWindow/Panel/ScrollView/Viewport/Content/", first = rows + "0/StartButton1",
                      second = rows + "1/StartButton", noNetwork = "UI_NetWorkErrorWindow/Panel/";
    arriveAfter(1);
    const int stamina = player.CurTili();
    UI_GateListWindow::Open(1);
    pass(0.5);
    servers->order("refuse?cmd=6803&value=1210");
    servers->holdBackAnswers([&] {
        tap(first);
        tap(second);
    });
    waitText("这个操作现在做不了");
    pass(2);
    ASSERT_EQ(player.CurTili(), stamina);

    expectLogged("No answer from the game server");
    // Two commands lose their answers, so the network window comes up twice. The first time it is
    // closed, which gives up the command, and the stage can be tapped again. The second time OK
    // repeats the command, which now gets through while another stage is tapped.
    servers->order("cut?cmd=6803&times=2");
    tap(first);
    tap(noNetwork + "CloseButton");
    pass(2);
    tap(first);
    wait(noNetwork + "OKButton");
    servers->holdBackAnswers([&] {
        tap(noNetwork + "OKButton");
        tap(second);
    });
    wait("UI_BattleMainWindow");
    EXPECT_EQ(player.gates.CurrentGateId, 110011001);
    // The stamina is compared with the amount before the refusal and both cuts: a failed attempt
    // that had been charged would show here.
    EXPECT_EQ(player.CurTili(), stamina - player.gates.CurrentGate()->Mo()->cost_tili);
}

// While the command is under way the button takes no hits, which prevents a second sweep. The
// refusal must give the hits back, or the button would stay dead until the screen is built anew.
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

// The button goes through four states, each read from its line of text: free sweeps left, a wait
// in seconds, an advert that earns one sweep, and free sweeps again after midnight.
TEST_F(MainScreen, AfterTheFreeSweepsTheButtonWaitsAndAnAdvertEarnsOneMore) {
    servers->order("grant?items=3,100");
    arriveAfter(6);
    picture("main_stage_7");
    const std::string button = panel + "NewSaodangButton", line = button + "/SaodangNumText";
    // One sweep from tap to closed reward window. The gold must have grown, and since a sweep may
    // also raise the level, the level window is tapped away when it comes, or it would lie over
    // the button at the next sweep.
    const auto sweep = [&] {
        const int gold = player.baseInfo.gold;
        tap(button);
        wait("UI_GetRewardWindow/Panel/ClickImage");
        pass(0.6);
        tap("UI_GetRewardWindow/Panel/ClickImage");
        EXPECT_GT(player.baseInfo.gold, gold);
        if (Driver::find("UI_LevelUPWindow")) tap("UI_LevelUPWindow/Panel/ClickImage");
    };
    // The line is read before each sweep, so with a limit of 3 it would say 3, 2 and 1, and the
    // wait begins after the last.
    for (int left = GameConfigData::Ins().globalsettings().sweepMaxNum; left > 0; --left) {
        EXPECT_EQ(read(line), "本日免费扫荡次数剩余:" + std::to_string(left) + "次");
        sweep();
    }
    EXPECT_TRUE(read(line).ends_with("秒后可继续扫荡"));
    EXPECT_FALSE(Driver::find(button)->get<Image>()->takesHits);

    // The servers and the client keep separate clocks, and both must move by the same minute, or
    // the servers would still count the wait that the client thinks is over.
    servers->order("clock?seconds=60");
    Clock::jump(60);
    pass(0.3);
    EXPECT_EQ(read(line), "看广告可继续扫荡");
    sweep();
    EXPECT_TRUE(read(line).ends_with("秒后可继续扫荡"));

    const std::string challenges = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/TiaozhanButton/Tips";
    FightProxy::Instance().ResetChallange_RedMask();
    settle();
    // The tower's attempts are set to none so that the dot goes out. When it is back after
    // midnight, the new day must have brought it.
    player.gates.TowerGate.TodayChanNum = 0;
    UI_BottomTabWindow::Instance->Refresh();
    EXPECT_FALSE(Driver::find(challenges));
    servers->order("clock"); // midnight passes while the screen is open
    // The heartbeat is how the open screen learns of the new day; no login and no new scene helps
    // it here.
    SystemProxy::Instance().Heartbeat({});
    settle();
    pass(0.3);
    EXPECT_TRUE(read(line).starts_with("本日免费扫荡次数剩余")) << read(line);
    EXPECT_TRUE(Driver::find(challenges)) << "the tower can be climbed again";
    // The second day's gift can be taken after midnight but has not been taken by itself.
    EXPECT_FALSE(Day7_SignUI::Day7{2}.isHasReceived());
    EXPECT_TRUE(Day7_SignUI::Day7{2}.isCanReceive());
}

// Claiming replaces the task in both places that show it, the task window and the line on the main
// screen, without reopening either. The new task is not done yet and so has no button to claim it.
TEST_F(MainScreen, AClaimedTaskOfTheStoryMakesWayForTheNext) {
    const std::string task = "UI_TaskInfoWindow/Panel/";
    arriveAfter(1);
    EXPECT_TRUE(Driver::find(panel + "TaskInfo/Tips"));
    tap(panel + "TaskInfo/ClickImage");
    EXPECT_EQ(read(task + "DescText"), "通过第1关");
    EXPECT_FALSE(Driver::find(task + "GoButton"));
    tap(task + "GetButton");
    wait("UI_GetRewardWindow");
    EXPECT_EQ(player.store.equip.size(), 1u);
    EXPECT_EQ(read(task + "NameText"), "量体裁衣");
    EXPECT_FALSE(Driver::find(task + "GetButton"));
    EXPECT_EQ(read(panel + "TaskInfo/TaskText"), "量体裁衣(0/1)");

    // The answer to putting a piece on brings no tasks: the screen asks for them when one comes back to it.
    PanelHelper::Instance().ClosePanel("UI_BaseMainWindow");
    StoreProxy::Instance().Equiped(player.store.equip.begin()->first);
    settle();
    PanelHelper::Instance().ShowPanel("UI_BaseMainWindow");
    settle();
    EXPECT_EQ(read(panel + "TaskInfo/TaskText"), "量体裁衣(1/1)");
    EXPECT_TRUE(Driver::find(panel + "TaskInfo/Tips"));
}

// The dot stays while any box is left to claim, so it is checked before each of the three and must
// be gone after the last.
TEST_F(MainScreen, TheDotOfTheStagesBoxesGoesWithTheLastBox) {
    const std::string boxes = "UI_GateListPrizesWindow/Panel/ScrollView/Viewport/Content/Perfab/";
    arriveAfter(1);
    tap(panel + "TiaoZhanPrizeButton");
    for (const std::string box : {"Prize0", "Prize1", "Prize2"}) {
        EXPECT_TRUE(Driver::find(panel + "TiaoZhanPrizeButton/Tips"));
        pass(0.6);
        picture("main_boxes");
        tap(boxes + box + "/btnGet");
        wait("UI_GetRewardWindow");
        PanelHelper::Instance().ClosePanel("UI_GetRewardWindow");
    }
    EXPECT_FALSE(Driver::find(panel + "TiaoZhanPrizeButton/Tips"));

    Ins_GateInfo& second = player.gates.GateList[110011002];
    second.MaxSeconds = 3600; // held out for two of its boxes, but not passed
    // A long stand earns two of the second stage's boxes without a victory. With box 1 claimed,
    // box 2 still keeps the dot; with both claimed it goes, although the stage has a third box.
    for (const auto& [claimed, hasDot] : {std::pair(std::vector{1}, true), {{1, 2}, false}}) {
        second.FirstReward = claimed;
        UI_BaseMainWindow::Instance->RefreshTips();
        EXPECT_EQ(Driver::find(panel + "TiaoZhanPrizeButton/Tips") != nullptr, hasDot);
    }
}

TEST_F(MainScreen, TheOnlineClockRunsFromTheDaysFirstMoment) {
    const std::string clock = panel + "ButtonLeftPanel/ZaiXian/txt_Time";
    servers->order("clock");
    arriveAfter(1);
    const std::string before = read(clock);
    EXPECT_TRUE(before.starts_with("00:00:0")) << before;
    pass(2);
    // The strings compare as times because every field has a fixed width of two digits.
    EXPECT_GT(read(clock), before);
}

// The window closes from inside the callback that ShowPanel runs on it, so showing a panel must
// bear its disappearance before the call returns.
TEST_F(MainScreen, WithoutATaskItsWindowClosesAtOnce) {
    player.task.activeTaskInfo.clear();
    PanelHelper::Instance().ShowPanel(
        "UI_TaskInfoWindow", [](Object& window) { window.get<UI_TaskInfoWindow>()->Init(); });
    EXPECT_FALSE(Driver::find("UI_TaskInfoWindow"));
}

// The preview skips ahead to a stage after the thirteenth, and the button and the window it opens
// must name the same stage. After thirty stages no such reward remains and the button itself is
// absent.
TEST_F(MainScreen, ThePreviewShowsTheNextSpecialReward) {
    arriveAfter(13);
    picture("main_chapter_2");
    const std::string number = read(panel + "Guankayulan/Num");
    tap(panel + "Guankayulan");
    EXPECT_EQ("第" + read("UI_GateRewardWindow/Panel/GateNum") + "关", number);
    EXPECT_GT(player.GetPreviewGateIndex(), 13);
    EXPECT_EQ(read("UI_GateRewardWindow/Panel/Content/ItemPrefab/NameText"), "元宝");
    pass(0.5);
    picture("main_preview");
    tap("UI_GateRewardWindow/Panel/ClickImage");
    EXPECT_FALSE(Driver::find("UI_GateRewardWindow"));
    arriveAfter(30);
    picture("main_no_preview");
    EXPECT_FALSE(Driver::find(panel + "Guankayulan")) << "none is left";
}

TEST_F(MainScreen, AFunctionIsCelebratedWithThePictureOfItsButton) {
    // The button's sprite is changed first, so the celebration must take the picture from the
    // button as it is now, not a fixed one.
    Driver::find(panel + "TiaoZhanPrizeButton")->get<Image>()->set("chest_gold");
    player.privateState.funUnlockRecord = {7};
    Celebrations::functions([] {});
    EXPECT_EQ(Driver::find("UI_UnlockWindow/Panel/Icon")->get<Image>()->sprite, "chest_gold");
}

// The same two skills are handed over again, this time with a callback. Two taps must be enough,
// so the repeated skills are not queued again, yet the callback that came with the repetition must
// still be called, and only after the second tap.
TEST_F(MainScreen, SkillsThatAreHandedOverTwiceAreCelebratedOnce) {
    bool isOver = false;
    PanelHelper::Instance().ShowPanel("UI_UnlockSkillWindow", [&](Object& window) {
        for (const int skill : {6012001, 6004001}) window.get<UI_UnlockSkillWindow>()->Init(skill, {});
        for (const int skill : {6012001, 6004001})
            window.get<UI_UnlockSkillWindow>()->Init(skill, [&] { isOver = true; });
    });
    for (int skill = 0; skill < 2; ++skill) {
        EXPECT_FALSE(isOver);
        tap("UI_UnlockSkillWindow/Panel/ClickImage");
    }
    EXPECT_TRUE(isOver);
}

// Closing starts the flight at once, but the window itself stays for about two seconds more: it is
// still there after 1.9 s and gone after 2.1 s. Of the effects only those for the given items are
// made.
TEST_F(MainScreen, RewardsCanFlyToTheBarBeforeTheirWindowCloses) {
    const std::string effects = "UI_TopMessageWindow/Panel/ItemPanel/";
    showRewards({ItemVo(1, 500), ItemVo(101, 2)});
    Driver::find("UI_GetRewardWindow")->get<UI_GetRewardWindow>()->Close();
    EXPECT_TRUE(Driver::find(effects + "jinbi") && Driver::find(effects + "beibao/1"));
    EXPECT_FALSE(Driver::find(effects + "yuanbao") || Driver::find(effects + "tili"));
    pass(1.9);
    EXPECT_TRUE(Driver::find("UI_GetRewardWindow"));
    pass(0.2);
    EXPECT_FALSE(Driver::find("UI_GetRewardWindow"));
}

// A drag that begins on an object with ScrollViewBase must stop there and leave the map behind it
// unmoved.
TEST_F(MainScreen, MapBehavioursOrderByHeightAndSwallowDrags) {
    Object& island = *Driver::find(sky + "Gates/1");
    const Widget& map = *widgetOf(*island.parent()->parent());
    const Vec2 before = map.anchoredPosition();
    island.add("ScrollViewBase");
    drag(sky + "Gates/1", {0, -300});
    EXPECT_EQ(map.anchoredPosition(), before);

    Object& pet = *Object::create("Pet");
    const Canvas& canvas = *pet.add<Canvas>();
    pet.add("PetRunMapPrefab");
    // The orders fit 1000 - 10 * y with halves going to the even number: 3 gives 970, -0.25 gives
    // 1002.5 and so 1002, -0.75 gives 1007.5 and so 1008. Rounding halves in one direction or
    // cutting them off would fail one of the last two.
    for (const auto& [y, order] : {std::pair(3.f, 970), {-0.25f, 1002}, {-0.75f, 1008}}) {
        pet.position.y = y;
        frame();
        EXPECT_EQ(canvas.order, order);
    }
}
