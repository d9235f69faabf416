#include "play.h"

#include "battle/stage/battle_entry.h"
#include "battle/stage/battle_screen.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/field/battlefield.h"
#include "config/rows/battle_items.h"
#include "config/rows/plots.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "engine/app/input.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/pointer.h"
#include "player/records/signed_in.h"
#include "shell/resources/audio.h"
#include "shell/settings/settings.h"
#include "start/scenes.h"
#include "ui/battle/boxes/lucky_train.h"
#include "ui/battle/fight/edge_marks.h"
#include "ui/battle/story/fight_talk_window.h"
#include "ui/battle/story/story_dialog_window.h"

#include <SDL_image.h>
#include <cmath>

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
        pass(0.5);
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

// Two cards stand where three did, so the second tap may meet another one.
TEST_F(BattleWindows, ADoubleTapChoosesOnce) {
    const std::string other = choice + "/Panel/SelectSkillPanel/SkillPanel/Skill1/ClickImage";
    int chosen = 0;
    for (const int level : {2, 3, 4}) screen().UpGradeExp(level, [&] { ++chosen; });
    for (const std::string& second : {card, other}) {
        wait(card);
        pass(0.5);
        const int before = chosen;
        const Vec2 place = middleOf(*find(second));
        tap(card);
        wait(choice);
        touch(place);
        EXPECT_EQ(chosen, before + 1);
        EXPECT_TRUE(find(choice));
    }
}

TEST_F(BattleWindows, WhatOpensByItselfDoesNotTakeTheTapThatWasUnderWay) {
    const struct {
        std::string window, answer;
        std::function<void()> comes;
    } cases[] = {
        {choice, card, [] { screen().UpGradeExp(2, [] {}); }},
        {"UI_ResurrectionWindow", "UI_ResurrectionWindow/Panel/Free", [] { GateManager::Instance().AddHp(-1e9f); }},
    };
    for (const auto& [window, answer, comes] : cases) {
        comes();
        wait(answer);
        const Vec2 place = middleOf(*find(answer));
        touch(place);
        EXPECT_TRUE(find(window)) << window;
        pass(0.4);
        touch(place);
        EXPECT_FALSE(find(window)) << window;
    }
}

TEST_F(BattleWindows, ALevelUpWaitsBehindThePauseAndNeitherLetsTheFightRunUnderTheOther) {
    tap("UI_BattleMainWindow/Panel/TopPanel/PauseButton");
    screen().UpGradeExp(2, [] {});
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

// The field is wider and higher than the canvas, the window's shade is not.
TEST_F(BattleWindows, HalfAPixelBesideAWindowShowsNothingOfTheFight) {
    tap("UI_BattleMainWindow/Panel/TopPanel/PauseButton");
    const struct { int width, height, x, y; } cases[] = {{541, 1200, 540, 600}, {540, 1201, 270, 1200}};
    for (const auto& [width, height, x, y] : cases) {
        showOn(width, height);
        frame();
        const std::string file = testing::TempDir() + "edge.png";
        ASSERT_TRUE(Screen::savePng(file));
        SDL_Surface* image = IMG_Load(file.c_str());
        ASSERT_TRUE(image);
        const auto* pixel = static_cast<const std::uint8_t*>(image->pixels) + y * image->pitch + x * 4;
        EXPECT_EQ(pixel[0] + pixel[1] + pixel[2], 0) << width << " x " << height;
        SDL_FreeSurface(image);
    }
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
    expectLogged("奖励列表出现错误"); // of the box with two prizes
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

TEST_F(BattleWindows, TheTrainOpensItsCellsInTurnAndADrawCanBeBegunAnew) {
    const std::string wheel = "UI_BattleGoodsBoxWindow/Panel/";
    const auto opened = [&] {
        const auto& cells = find(wheel + "ChouJiang")->children();
        return std::ranges::count_if(cells, [](const Object* cell) { return cell->find("Reward")->active(); });
    };
    const_cast<sm_battleBox&>(*GameConfigData::GetbattleBoxMo(102)).extends = "5:100|4:50,5:50";
    screen().PickupNormalBox();
    tap(wheel + "StartButton");
    wait(wheel + "SkipButton");
    find("UI_BattleGoodsBoxWindow")->get<BaseXingyunlieche>()->ResetData();
    pass(5);
    EXPECT_EQ(opened(), 0);
    tap(wheel + "StartButton");
    for (int next = 1; next <= 5; ++next) {
        waitUntil([&] { return opened() >= next; }, "for the next cell");
        pass(0.4);
        EXPECT_EQ(opened(), next);
    }
    wait("UI_BattleGetRewardWindow");
}

TEST_F(BattleWindows, ASkillBagOpensInItsTimeOrSoonAfterATap) {
    const std::string bag = "UI_2026JinnangWindow", rewards = "UI_BattleGetRewardWindow";
    // The ice cones rise three stars and one; then nothing is left to rise, and the bags hold gold and buns.
    const struct {
        std::size_t skills;
        double tapLock, opening;
        bool isTapped;
    } cases[] = {{3, 2, 5, false}, {1, 1, 2, false}, {5, 3, 10, false}, {5, 3, 3.3, true}};
    for (const auto& [skills, tapLock, opening, isTapped] : cases) {
        SCOPED_TRACE(opening);
        const_cast<sm_battleBox&>(*GameConfigData::GetbattleBoxMo(103)).extends = std::to_string(skills) + ":100:50:50";
        screen().PickupSkillBox();
        wait(bag);
        const double start = Clock::sinceStart();
        EXPECT_TRUE(SharedStaticAudioControl::GetMusicMute());
        pass(tapLock - 0.5);
        tap(bag + "/Panel/Tap"); // too early
        pass(start + tapLock + 0.15 - Clock::sinceStart());
        if (isTapped) tap(bag + "/Panel/Tap");
        wait(rewards);
        EXPECT_NEAR(Clock::sinceStart() - start, opening, 0.1);

        wait(rewards + "/Panel/ClickImage");
        picture("bag_" + std::to_string(skills));
        const auto cards = find(rewards + "/Panel/ParentPanel")->children();
        EXPECT_EQ(cards.size(), skills);
        for (const Object* prize : cards) {
            EXPECT_NE(prize->find("Detail/NameText")->get<Text>()->text(), "");
            EXPECT_FALSE(prize->find("Detail/SuperStar")->active()) << "none of them is a breakthrough";
        }
        tap(rewards + "/Panel/ClickImage");
        EXPECT_FALSE(find(bag) || find(rewards) || TimeScale::isPause());
        EXPECT_FALSE(SharedStaticAudioControl::GetMusicMute());
    }
}

TEST_F(BattleWindows, TheWheelOfASkillBoxCountsItsGold) {
    const std::string wheel = "UI_BattleSkillBoxWindow/Panel/";
    const_cast<sm_battleBox&>(*GameConfigData::GetbattleBoxMo(103)).extends = "3:100:500:500";
    TimeManager::Instance().Pause(false);
    PanelHelper::Instance().ShowPanel(
        "UI_BattleSkillBoxWindow", [](Object& window) { window.get<BaseXingyunlieche>()->Init(); });
    EXPECT_EQ(read(wheel + "RollText/NumText"), "0");
    tap(wheel + "StartButton");
    wait(wheel + "SkipButton");
    picture("skill_wheel");
    const int counted = std::stoi(read(wheel + "RollText/NumText"));
    EXPECT_TRUE(counted > 0 && counted < 500) << counted;
    tap(wheel + "SkipButton");
    wait("UI_BattleGetRewardWindow");
    EXPECT_EQ(read(wheel + "RollText/NumText"), "500");
    int marked = 0;
    for (const Object* cell : find(wheel + "ChouJiang")->children())
        marked += cell->find("Reward/ZhudongImage")->visible();
    EXPECT_EQ(marked, 3);
}

TEST_F(BattleWindows, AnOfferIsDrawnAgainAsOftenAsAdvertsAllow) {
    const std::string offer = choice + "/Panel/SelectSkillPanel/";
    const auto titles = [&] {
        std::string all;
        for (const char* place : {"0", "1", "2"}) all += read(offer + "SkillPanel/Skill" + place + "/TitleText");
        return all;
    };
    auto& limits = const_cast<sm_globalsettings&>(GameConfigData::Ins().globalsettings());
    limits.skillRefreshNum_Limit = 0;
    limits.skillRefreshNum_Limit_Guanggao = 2;
    std::vector<int>& sealed = SignedIn::player.privateState.skillReLocked;
    for (const sm_skills& skill : GameConfigData::Ins().Skills())
        if (skill.skillType == 1 && skill.typeId != 6011 && skill.typeId != 6012 && skill.typeId != 6021)
            sealed.push_back(skill.typeId);
    screen().UpGradeExp(2, [] {});
    wait(card);
    EXPECT_FALSE(find(offer + "SkipButton")) << "these are all weapons that the player has";
    pass(0.6);
    picture("all_skills_offered");
    tap(card);
    sealed.clear();
    SignedIn::player.gates.GateList[110011010] = {.GateId = 110011010, .pass = 1};
    screen().UpGradeExp(3, [] {});
    wait(card);
    for (int left = 2; left > 0; --left) {
        const std::string before = titles();
        EXPECT_EQ(read(offer + "SkipButton"), "广告刷新");
        pass(0.6);
        tap(offer + "SkipButton");
        waitUntil([&] { return titles() != before; }, "for other cards");
        if (left > 1) tap(offer + "SkipButton"); // too fast: it would cost the second advert
    }
    EXPECT_FALSE(find(offer + "SkipButton"));
    tap(card);
    EXPECT_FALSE(TimeScale::isPause());
}

TEST_F(BattleWindows, ThePlainCanvasSaysWhatItsPauseButtonHasDone) {
    const std::string button = "UI_BattleCanvas/TopLeftPanel/btn_Pause";
    PanelHelper::Instance().ShowPanel("UI_BattleCanvas");
    for (const bool pauses : {false, true, false}) {
        pass(0.6);
        tap(button);
        EXPECT_EQ(TimeScale::isPause(), pauses);
        EXPECT_EQ(read(button), pauses ? "暂停" : "继续");
    }
    picture("plain_canvas");
    EXPECT_TRUE(read("UI_BattleCanvas/TopLeftPanel/Exp/TextExp").starts_with("怪物数量："));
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

TEST_F(BattleWindows, AThumbSteersAsSoonAsNothingElseHoldsTheStick) {
    const std::string pause = "UI_BattleMainWindow/Panel/TopPanel/PauseButton";
    const Vec2 right{300, -700}, left{-300, -700}, besideThePicture{900, -700};
    const auto nothing = [] {};
    const struct {
        const char* what;
        Vec2 thumb;
        std::function<void()> before, meanwhile;
        bool steers;
    } cases[] = {
        {"on a wide screen", besideThePicture, nothing, nothing, true},
        {"the other thumb is lifted", right, [&] { pointerDown(1, left); }, [&] { pointerUp(1, left); }, true},
        {"the other thumb chooses a card", right,
            [] {
                screen().UpGradeExp(2, [] {});
                wait(choice);
            },
            [] { tap(card); }, true},
        {"the other hand only rests", right,
            [&] {
                pointerDown(3, {-900, -300});
            },
            nothing, true},
        {"and has slid when the stick was free", right,
            [&] {
                pointerDown(1, left);
                pointerMove(1, left + Vec2{0, 90});
                pointerDown(3, {450, -200});
                pointerMove(3, {480, -200});
                pointerUp(1, left + Vec2{0, 90});
                pointerMove(3, {481, -200});
            },
            nothing, true},
        {"on a button", middleOf(*find(pause)), nothing, nothing, false},
    };
    for (const auto& [what, thumb, before, meanwhile, steers] : cases) {
        before();
        pointerDown(2, thumb);
        pass(0.1);
        meanwhile();
        const float x = HeroActor::pInit->playPos.x;
        for (const float way : {-10.f, -50.f, -90.f}) {
            pointerMove(2, thumb + Vec2{way, 0});
            pass(0.1);
        }
        EXPECT_EQ(HeroActor::pInit->playPos.x < x, steers) << what;
        for (const int id : {2, 3}) pointerLost(id);
        pass(0.1);
    }
}

// By then the finger may have slid far from where it came down.
TEST_F(BattleWindows, WhoTakesTheStickOverStandsUntilHeSteers) {
    const Vec2 left{-300, -700}, right{300, -700};
    const auto movesTo = [](int finger, Vec2 at) {
        const float x = HeroActor::pInit->playPos.x;
        pointerMove(finger, at);
        pass(0.1);
        return HeroActor::pInit->playPos.x - x;
    };
    pointerDown(1, left);
    pointerMove(1, left + Vec2{0, 90});
    pointerDown(2, right);
    pointerMove(2, right + Vec2{90, 0});
    pointerUp(1, left + Vec2{0, 90});
    EXPECT_EQ(movesTo(2, right + Vec2{100, 0}), 0) << "a hand that only rests";
    EXPECT_EQ(movesTo(2, right + Vec2{85, 0}), 0) << "and trembles";
    EXPECT_LT(movesTo(2, right + Vec2{60, 0}), 0);
    pointerDown(3, left);
    pointerUp(3, left);
    EXPECT_EQ(movesTo(2, right + Vec2{55, 0}), 0) << "after another touch";
    EXPECT_LT(movesTo(2, right + Vec2{20, 0}), 0);
    pointerLost(2);
}

TEST_F(BattleWindows, TheBannerOfATransformationAlsoPlaysWhileTheFightStandsStill) {
    const std::string banner = "UI_BattleMainWindow/Boss_bianshen";
    int ends = 0;
    TimeManager::Instance().Pause(false);
    screen().BossBianShen([&] { ++ends; });
    pass(2.9);
    picture("boss_transformation");
    ASSERT_TRUE(find(banner));
    EXPECT_EQ(alphaOf(*find(banner + "/Words")), 1);
    EXPECT_EQ(ends, 0);
    pass(0.2);
    EXPECT_FALSE(find(banner));
    EXPECT_EQ(ends, 1);
}

TEST_F(BattleWindows, WhoCannotPayStillRisesForNothing) {
    SignedIn::player.baseInfo.cash = 5;
    GateManager::Instance().AddHp(-1e9f);
    wait("UI_ResurrectionWindow");
    pass(0.5);
    picture("revive_offer");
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
    EXPECT_FALSE(find("UI_TaskDialogWindow/Panel/Panel/pos_point/center/RolePrefab")) << "she is not who speaks";
    picture("story_hero");
    for (int line = 2; line <= 6; ++line) {
        pass(3);
        tap("UI_TaskDialogWindow/Panel");
    }
    gone("UI_TaskDialogWindow");
    EXPECT_EQ(ends, 1);
}

// The first scene of the story, which a test may write anew.
class StoryScene : public BattleWindows {
protected:
    static inline const std::string stage = "UI_TaskDialogWindow/Panel/Panel/", box = stage + "dialog/",
                                    figure = stage + "pos_point/center/RolePrefab";

    static sm_plot& line(int number) { return const_cast<sm_plot&>(*sm_plot::GetDialog(110011001, 1, number)); }
    static void begin() {
        GateManager::Instance().ShowPlot(110011001, 1, [] {});
    }
    static void next() { UI_TaskDialogWindow::Instance()->PlayerFinishEvent(); }
    static std::string stateOf(const std::string& path) { return find(path)->get<Animator>()->state(); }
};

TEST_F(StoryScene, OpensByItsParameterAndTypesAtThePaceOfTheLine) {
    const std::string words = "一二三四五六七八九十一二三四五六七八九十";
    line(1).dialogue = "桃桃:" + words;
    line(1).printTime = 0.05f;
    int ends = 0;
    TimeManager::Instance().Pause(false);
    PanelHelper::Instance().ShowPanel(
        "UI_TaskDialogWindow", {}, DialogDataInfo{.gateId = 110011001, .stageIndex = 1, .closeAC = [&] { ++ends; }});
    wait(box + "content");
    pass(1.02);
    EXPECT_NE(read(box + "content"), words);
    pass(0.06);
    EXPECT_EQ(read(box + "content"), words);
    picture("story_dusk");
    back();
    EXPECT_FALSE(find("UI_TaskDialogWindow"));
    EXPECT_EQ(ends, 1);
}

TEST_F(StoryScene, KeepsOrChangesBackgroundFigureAndNameAsEachLineSays) {
    line(2).speakerRes = "";
    line(3).backgroundRes = "";
    line(3).dialogue = ":风停了。";
    line(3).leftright = int(ETaskDialogPosType::Narrator);
    line(4).leftright = int(ETaskDialogPosType::Player);
    line(5).backgroundRes = "story_nowhere";
    line(6).backgroundRes = "story_cave";
    line(6).backgroundAnim = "quake";
    begin();
    const Object* village = find(stage + "story_village");
    EXPECT_EQ(stateOf(stage + "story_village"), "dusk");
    EXPECT_EQ(stateOf(figure), "hop");
    next();
    EXPECT_EQ(find(stage + "story_village"), village);
    EXPECT_EQ(find(figure + "/RoleImage")->get<Image>()->color, white) << "she stays as she is while the player speaks";
    next();
    EXPECT_FALSE(find(stage + "story_village") || find(figure) || find(box + "LeftBG") || find(box + "RightBG"));
    next();
    EXPECT_TRUE(find(stage + "story_village"));
    EXPECT_EQ(read(box + "LeftBG/name"), "土地公") << "on the narrator's side";
    next();
    EXPECT_FALSE(find(stage + "story_village") || find(stage + "story_nowhere"));
    waitText("三十片？");
    next();
    EXPECT_EQ(stateOf(stage + "story_cave"), "quake");
}

TEST_F(StoryScene, FiguresAtTheSidesMakeRoomForWhoSpeaks) {
    using enum ETaskDialogPosType;
    // A stands on the left and B on the right, both a little off their places. "-": gone, "~": dimmed.
    const struct {
        ETaskDialogPosType from;
        const char *speaker, *a, *b;
        bool isStaged;
    } cases[] = {{Center, "B", "-", "0", true}, {Center, "C", "-", "-", false}, {Left, "A", "-300", "~300", true},
        {Left, "B", "-", "~300", false}, {Right, "B", "~-300", "300", true}, {OnlyLeft, "A", "0", "-", true},
        {OnlyRight, "A", "-", "-", false}, {Narrator, "", "~-300", "~300", true}, {Player, "", "~-100", "~100", true},
        {GradualLeft, "A", "-300", "~100", true}, {GradualRight, "B", "~-100", "300", true}};
    begin();
    UI_TaskDialogWindow& window = *UI_TaskDialogWindow::Instance();
    const auto enter = [](Handle<CMPT_SpeakerAnimator>& slot, const char* name, float x) {
        if (slot) slot->object().destroy();
        slot = find(figure)->copy(find(stage + "pos_point"))->add<CMPT_SpeakerAnimator>();
        slot->speakerName = name;
        slot->find<Widget>().setWorldPosition({x, 0});
    };
    const auto look = [](const Handle<CMPT_SpeakerAnimator>& slot) -> std::string {
        if (!slot) return "-";
        return (slot->find<Image>("RoleImage").color == white ? "" : "~") +
            std::to_string(std::lround(slot->find<Widget>().worldPosition().x));
    };
    for (const auto& [from, speaker, a, b, isStaged] : cases) {
        SCOPED_TRACE(std::to_string(int(from)) + speaker);
        enter(window.speaker_one, "A", -100);
        enter(window.speaker_two, "B", 100);
        EXPECT_EQ(window.SetSpeakerShowType(line(2), from, speaker), isStaged);
        pass(1.1);
        EXPECT_EQ(look(window.speaker_one), a);
        EXPECT_EQ(look(window.speaker_two), b);
    }
}

TEST_F(BattleWindows, BubblesFollowEachOtherInTheTimeOfTheFight) {
    const std::string bubble = "UI_PlotDialogWindow/Panel", words = "一二三四五六七八九十";
    UI_PlotDialogWindow::HidePlot();
    showSpeech("speaker_village_girl", "桃桃:", words);
    showSpeech("speaker_earth_god", "土地公:", "");
    showSpeech("speaker_earth_god", "", "咳咳");
    pass(0.19);
    EXPECT_EQ(read(bubble + "/Content"), words);
    TimeManager::Instance().Pause(false);
    pass(3);
    TimeManager::Instance().Resume(false);
    pass(1.9);
    picture("bubble");
    EXPECT_EQ(read(bubble + "/Name"), "桃桃:");
    pass(0.2);
    EXPECT_EQ(read(bubble + "/Name") + read(bubble + "/Content"), "土地公:");
    UI_PlotDialogWindow::HidePlot();
    pass(2.5);
    EXPECT_FALSE(find(bubble));
}

TEST(BoxTips, ArrowsTurnTowardsWhatTheyMean) {
    const std::pair<Vec3, float> cases[] = {{{1, 0, 0}, 270}, {{0, -1, 0}, 180}, {{-1, 0, 0}, 90}, {{0, 1, 0}, 360}};
    for (const auto& [way, angle] : cases) EXPECT_NEAR(BoxTipsElement::Angle_360(way), angle, 0.01f);
}
