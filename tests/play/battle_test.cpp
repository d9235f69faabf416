#include "play.h"

#include "battle/stage/battle_entry.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/time_manager.h"
#include "battle/world/battlefield.h"
#include "config/battle_items.h"
#include "config/store.h"
#include "engine/app/input.h"
#include "player/signed_in.h"
#include "shell/settings.h"
#include "start/scenes.h"
#include "ui/battle/box_tips_panel.h"

#include <SDL.h>

using namespace Driver;

// A stage of the sample game with its windows; the hero holds ice cones.
class BattleWindows : public PlayTest {
protected:
    static inline const std::string choice = "UI_BattleSelectSkillWindow",
                                    card = choice + "/Panel/SelectSkillPanel/SkillPanel/Skill0/ClickImage";

    void SetUp() override {
        PlayTest::SetUp();
        defineScenes();
        defineBattleScene();
        Settings::set("stage", "110011001");
        ASSERT_TRUE(tryStage());
        wait("UI_BattleMainWindow");
        waitUntil([] { return GateManager::startFight(); }, "for the fight to begin");
        pass(0.5); // taps count from then on
    }

    void TearDown() override {
        PlayTest::TearDown();
        GameConfigData::OnReload(); // tests change its rows
    }

    static BattleScreen& screen() { return BattleScreen::Instance(); }
    static void key(SDL_Scancode code, bool isDown) {
        SDL_Event event{};
        event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.keysym.scancode = code;
        Input::take(event);
    }
};

TEST_F(BattleWindows, PopUpsComeOneByOneAndHoldTheFight) {
    std::string order;
    screen().UpGradeExp(2, [&] { order += "first "; });
    screen().UpGradeExp(3, [&] { order += "second "; });
    screen().PickupNormalBox();
    EXPECT_TRUE(TimeScale::isPause()) << "a box stops the fight at once";
    for (const char* picked : {"first ", "first second "}) {
        tap(card);
        EXPECT_EQ(order, picked);
        EXPECT_FALSE(find(choice)) << "the next one takes its turn";
    }
    tap("UI_BattleGoodsBoxWindow/Panel/StartButton");
    tap("UI_BattleGoodsBoxWindow/Panel/SkipButton");
    tap("UI_BattleGetRewardWindow/Panel/ClickImage");
    gone("UI_BattleGoodsBoxWindow");
    EXPECT_FALSE(TimeScale::isPause());
    EXPECT_GT(GateManager::Instance().GetGold(), 0);
}

TEST_F(BattleWindows, ALevelUpWaitsBehindThePauseAndNeitherLetsTheFightRunUnderTheOther) {
    screen().UpGradeExp(2, [] {});
    tap("UI_BattleMainWindow/Panel/TopPanel/PauseButton");
    wait("UI_BattlePauselWindow");
    pass(1);
    EXPECT_FALSE(find(choice));
    TimeManager::Instance().Resume(false); // somebody who knows nothing of the pause
    pass(0.1);
    EXPECT_TRUE(TimeScale::isPause());
    tap("UI_BattlePauselWindow/Panel/CloseButton");
    wait(choice);
    EXPECT_TRUE(TimeScale::isPause());
    tap(card);
    pass(0.1);
    EXPECT_FALSE(TimeScale::isPause());
}

TEST_F(BattleWindows, AnEmptyBoxLetsTheFightGoOn) {
    for (const char* words : {"has drawn nothing", "奖励列表出现错误", "技能锦囊里没有技能"}) expectLogged(words);
    for (const int box : {102, 103}) {
        auto& row = const_cast<sm_battleBox&>(*GameConfigData::GetbattleBoxMo(box));
        row.extends = "";
        box == 102 ? screen().PickupNormalBox() : screen().PickupSkillBox();
        pass(0.5);
        EXPECT_FALSE(TimeScale::isPause()) << box;
        EXPECT_FALSE(find("UI_BattleGoodsBoxWindow") || find("UI_2026JinnangWindow")) << box;
    }
}

TEST_F(BattleWindows, ABoxShowsAllThatItHolds) {
    auto& row = const_cast<sm_battleBox&>(*GameConfigData::GetbattleBoxMo(102));
    const std::pair<std::size_t, const char*> boxes[] = {{2, "2:100|4:50,5:50"}, {5, "5:100|4:50,5:50"}};
    for (const auto& [prizes, extends] : boxes) {
        row.extends = extends;
        screen().PickupNormalBox();
        tap("UI_BattleGoodsBoxWindow/Panel/StartButton");
        tap("UI_BattleGoodsBoxWindow/Panel/SkipButton");
        wait("UI_BattleGetRewardWindow/Panel/ClickImage");
        EXPECT_EQ(find("UI_BattleGetRewardWindow/Panel/ParentPanel")->children().size(), prizes);
        std::size_t won = 0;
        for (const Object* cell : find("UI_BattleGoodsBoxWindow/Panel/ChouJiang")->children())
            won += cell->find("Reward")->active();
        EXPECT_EQ(won, prizes);
        tap("UI_BattleGetRewardWindow/Panel/ClickImage");
        pass(0.1);
        EXPECT_FALSE(TimeScale::isPause());
    }
}

TEST_F(BattleWindows, TheHeroWalksByFingerAndByKeys) {
    const auto place = [] { return HeroActor::pInit->playPos; };
    Vec3 before = place();
    pull("UI_BattleMainWindow/Panel/Joystick", {90, 0}, 0.5);
    EXPECT_GT(place().x, before.x + 0.5f);
    pass(0.1);
    before = place();
    pass(0.2);
    EXPECT_EQ(place(), before) << "it stands when the finger has gone";
    key(SDL_SCANCODE_W, true);
    pass(0.5);
    key(SDL_SCANCODE_W, false);
    EXPECT_GT(place().y, before.y + 0.5f);
    EXPECT_EQ(place().x, before.x);
}

TEST_F(BattleWindows, WhoCannotPayStillRisesForNothing) {
    SignedIn::player.baseInfo.cash = 5;
    GateManager::Instance().AddHp(-1e9f);
    wait("UI_ResurrectionWindow");
    pass(0.5);
    EXPECT_EQ(read("UI_ResurrectionWindow/Panel/Buy/Num"), "<color=#ed5c1dff>20</color>/5");
    EXPECT_THROW(tap("UI_ResurrectionWindow/Panel/Buy"), StepFailed);
    EXPECT_TRUE(TimeScale::isPause());
    tap("UI_ResurrectionWindow/Panel/Free");
    pass(0.2);
    EXPECT_FALSE(TimeScale::isPause());
    const GateBattlingInfo& fighter = *GateManager::Instance().m_GateBattlingInfo;
    EXPECT_FLOAT_EQ(fighter.hp, fighter.hpMax() / 2);
}

TEST_F(BattleWindows, OnlyTheFirstResultCountsAndLeadsHome) {
    screen().GameOver(true);
    screen().GameOver(false);
    wait("UI_BattleWinWindow");
    EXPECT_EQ(read("UI_BattleWinWindow/Panel/GateNumText"), GateManager::Instance().GateName());
    tap("UI_BattleWinWindow/Panel/OKButton");
    gone("UI_BattleMainWindow");
    EXPECT_FALSE(find("UI_BattleFailedWindow"));
}

TEST_F(BattleWindows, AStoryIsReadLineByLineAndEndsOnce) {
    const std::string words = "UI_TaskDialogWindow/Panel/Panel/dialog/content";
    int ends = 0;
    SignedIn::player.baseInfo.name = "小龙😀";
    GateManager::Instance().ShowPlot(110011001, 1, [&] { ++ends; });
    pass(0.3);
    EXPECT_EQ(read(words).find("小龙"), 0u);
    EXPECT_EQ(read(words).find("灭了"), std::string::npos) << "it is being typed";
    tap("UI_TaskDialogWindow/Panel");
    EXPECT_EQ(read(words), "小龙😀，不好了！万福灯节还没开始，全村的灯一起灭了！");
    tap("UI_TaskDialogWindow/Panel");
    waitText("别急，先点蜡烛。");
    EXPECT_EQ(read("UI_TaskDialogWindow/Panel/Panel/dialog/RightBG/name"), "小龙😀");
    for (int line = 2; line <= 6; ++line) {
        pass(3);
        tap("UI_TaskDialogWindow/Panel");
    }
    gone("UI_TaskDialogWindow");
    EXPECT_EQ(ends, 1);
}

TEST(BoxTips, ArrowsTurnTowardsWhatTheyMean) {
    const std::pair<Vec3, float> cases[] = {{{1, 0, 0}, 270}, {{0, -1, 0}, 180}, {{-1, 0, 0}, 90}, {{0, 1, 0}, 360}};
    for (const auto& [way, angle] : cases) EXPECT_NEAR(BoxTipsPanel::Angle_360(way), angle, 0.01f);
}
