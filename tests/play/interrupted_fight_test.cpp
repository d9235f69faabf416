// Fights that the end of the client, of the server or of the network gets in the way of.
#include "signed_in_play.h"

#include "battle/stage/battle_screen.h"
#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/hit.h"
#include "config/rows/heroes.h"
#include "config/store.h"
#include "engine/clock.h"
#include "engine/draw/sprite.h"
#include "engine/scene/scene.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/stage_map.h"
#include "shell/windows/main_scene.h"
#include "start/scenes.h"
#include "ui/battle/challenge/start_challenge.h"

using namespace Driver;

namespace {

const std::string pauseButton = "UI_BattleMainWindow/Panel/TopPanel/PauseButton",
                  card = "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill0/ClickImage",
                  loadout = "UI_ChallengeSkillWindow/Panel/", victory = "UI_BattleWinWindow/Panel/",
                  defeat = "UI_BattleFailedWindow/Panel/", box = "ForeverUI/UI_CueDialog/CueDialog/Panel/";

class InterruptedFight : public MainScenePlay {
protected:
    static constexpr int stage = 110012001, passedStage = 110011010;
    const Player& player = UserProxy::player;

    void SetUp() override {
        MainScenePlay::SetUp();
        servers->order("pass?stages=10");
        servers->order("grant?items=2,100");
        bool isBack = false;
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", [&](auto&&...) { isBack = true; });
        waitUntil([&] { return isBack; }, "the login");
    }

    static void enter(E_FightModel model) {
        using enum E_FightModel;
        if (model == MainPlot) startChallenge(stage, 0, model);
        if (model == MainChallenge) startChallenge(passedStage, 0, model, 2);
        if (model == WorldBoss) startChallenge(Vo_WorldBoss_Main::gateId(), 0, model);
        if (model == Tower) startChallenge(GateManager::TowerGateId(), 1, model);
        wait("UI_BattleMainWindow");
        pass(2);
        if (model == Tower) tap(loadout + "EnterButton");
        if (Driver::find("UI_TaskDialogWindow")) tap("UI_TaskDialogWindow/Panel/CloseButton");
        tap(card);
        pass(0.5);
    }

    static void giveUp() {
        tap(pauseButton);
        tap("UI_BattlePauselWindow/Panel/ReturnToMain");
    }

    static void win() {
        GateManager::Instance().Win();
        pass(2.5);
        if (Driver::find("UI_TaskDialogWindow")) tap("UI_TaskDialogWindow/Panel/CloseButton");
    }

    static void close() {
        Scenes::shutDown();
        clearBattleWorld(); // it would end with the process, and so would a pause
        TimeScale::PauseOver();
    }

    static void startAgain() {
        const std::string way = "UI_LoginWindow/Panel/LoginPanel/Enter";
        defineScenes();
        Scenes::load("UpdateRes");
        wait(way);
        pass(0.5);
        tap(way);
    }

    // A window that opens in game time would stay transparent for as long as the fight stands still.
    static void expectSeenInThePause(const std::string& path) {
        wait(path);
        pass(0.6);
        EXPECT_EQ(Clock::timeScale(), 0);
        for (const Object* part = Driver::find(path); part; part = part->parent())
            EXPECT_EQ(alphaOf(*part), 1) << part->name << " of " << path;
    }
};

class ResumedFight : public InterruptedFight, public testing::WithParamInterface<E_FightModel> {};

}

TEST_P(ResumedFight, GoesOnAndIsSettledAfterBothSidesHaveStartedAnew) {
    using enum E_FightModel;
    const E_FightModel model = GetParam();
    enter(model);
    const FightGate_StartInfo begun = currentFight;
    const int chances = player.gates.TowerGate.TodayChanNum;
    const std::size_t stagesWithBoxes = player.GetGateInfoVos().size();
    SSR snapshot = SSR::Value();
    snapshot.killNum = 77;
    if (model == Tower) snapshot.waveId = 3;

    close();
    snapshot.Save();
    currentFight = {};
    servers->stop();
    servers->start();
    startAgain();
    wait("UI_BattleMainWindow");
    tap(card);
    EXPECT_EQ(currentFight.gateId, begun.gateId);
    EXPECT_EQ(currentFight.model, model);
    EXPECT_EQ(currentFight.difficaultIndex, begun.difficaultIndex);
    EXPECT_GE(GateManager::Instance().GetMonsterNum(), 77);
    EXPECT_EQ(player.gates.TowerGate.TodayChanNum, chances);
    EXPECT_EQ(player.GetGateInfoVos().size(), stagesWithBoxes);

    SkillHitSystem::skillHurt = 9000;
    win();
    wait(victory + "OKButton");
    picture("won_" + std::to_string(int(model)));
    double hurt = 0;
    FightProxy::Instance().WorldBoss_GetSelfRank(
        [&](const Vo_WorldBoss_Main& view) { hurt = view.selfRankInfo.score; });
    settle();
    EXPECT_EQ(player.gates.GateList.get(stage).pass, model == MainPlot);
    EXPECT_EQ(player.gates.GateList.get(passedStage).tz_state, model == MainChallenge ? 2 : 0);
    EXPECT_EQ(player.gates.TowerGate.CurLayer, model == Tower ? 3 : 1);
    EXPECT_EQ(hurt >= 9000, model == WorldBoss);
    EXPECT_FALSE(SSR::Exist());
}
INSTANTIATE_TEST_SUITE_P(OfEveryKind, ResumedFight,
    testing::Values(E_FightModel::MainPlot, E_FightModel::MainChallenge, E_FightModel::Tower, E_FightModel::WorldBoss),
    [](const auto& kind) { return "Model" + std::to_string(int(kind.param)); });

TEST_F(InterruptedFight, AClimbThatIsClosedWhileItsSkillsAreChosenGoesOnThere) {
    const std::string main = "UI_BottomTabWindow/Panel";
    startChallenge(GateManager::TowerGateId(), 1, E_FightModel::Tower);
    wait(loadout + "EnterButton");
    pass(2);
    close();
    startAgain();
    tap(loadout + "EnterButton");
    EXPECT_EQ(player.gates.TowerGate.TodayChanNum, 2) << "its chance was taken once";
    tap(card);
    pass(0.5);
    giveUp();
    tap(victory + "OKButton");
    wait(main);
    close();
    startAgain();
    wait(main); // since that climb is over

    startChallenge(GateManager::TowerGateId(), 1, E_FightModel::Tower);
    wait(loadout + "EnterButton");
    pass(2);
    close();
    SSR::Clear(); // as on another device
    startAgain();
    wait(main);
}

TEST_F(InterruptedFight, AClimbIsSettledWhetherOneClosesTheGameBeforeItsResultOrLeavesIt) {
    const std::string layer = "UI_ChallengeWindow/Panel/TiaoZhanEntry/CengShuImage/Text";
    MainScene::chooseTab = ETabEnum::tapChallenge;
    enter(E_FightModel::Tower);
    SSR snapshot = SSR::Value();
    snapshot.waveId = 3;
    snapshot.Save();
    expectLogged("No answer from the game server");
    servers->stop();
    giveUp();
    wait(box + "ButtonConfirm");
    close();
    servers->start();
    startAgain();
    tap(card);
    pass(0.5);

    servers->order("cut?cmd=6804");
    giveUp();
    wait(box + "ButtonCancel");
    servers->holdBackAnswers([&] {
        tap(box + "ButtonCancel");
        wait(layer);
        EXPECT_EQ(read(layer), "第1层");
    });
    pass(0.1);
    EXPECT_EQ(read(layer), "第3层");
    EXPECT_EQ(player.gates.TowerGate.TodayChanNum, 2) << "it took one chance";
}

TEST_F(InterruptedFight, ALostResultIsSentAgainToAServerThatHasStartedAnew) {
    enter(E_FightModel::MainPlot);
    UserProxy::player.heros.CurrentHeroId = 301;
    expectLogged("No answer from the game server");
    servers->stop();
    giveUp();
    expectSeenInThePause(box + "ButtonConfirm");
    picture("result_lost");
    servers->start();
    tap(box + "ButtonConfirm");
    wait(defeat + "OKButton");
    picture("defeat");
    EXPECT_EQ(Driver::find(defeat + "Hero")->get<Image>()->sprite, "hero_downcast_fox") << "the one who fought";
    for (const sm_hero& hero : GameConfigData::Ins().Hero())
        EXPECT_TRUE(Sprites::find("hero_downcast" + hero.imgBig.substr(4))) << hero.imgBig;
    EXPECT_EQ(player.gates.GateList.get(stage).fightNum_fail, 1);
}

TEST_F(InterruptedFight, WhoLeavesALostResultComesHomeToARunningGame) {
    enter(E_FightModel::MainPlot);
    expectLogged("No answer from the game server");
    servers->order("cut?cmd=6801");
    giveUp();
    wait(box + "ButtonCancel");
    servers->order("refuse?cmd=6801&value=1210");
    servers->holdBackAnswers([&] {
        tap(box + "ButtonCancel");
        wait("UI_BottomTabWindow/Panel");
        gone("ForeverUI/UI_LoadingWindow/Root/LoadScene");
        EXPECT_FALSE(TimeScale::isPause());
    });
    EXPECT_FALSE(findText("这个操作现在做不了")) << "nobody waits for that answer any more";
}

TEST_F(InterruptedFight, WhoLeavesALostResultSeesWhatItHasBroughtWhenItIsAnswered) {
    const std::string home = "UI_BaseMainWindow/Panel/", passed = home + "NewSaodangButton/MaxGateText";
    enter(E_FightModel::MainPlot);
    expectLogged("No answer from the game server");
    servers->order("cut?cmd=6801");
    win();
    wait(box + "ButtonCancel");
    std::string next;
    servers->holdBackAnswers([&] {
        tap(box + "ButtonCancel");
        wait(passed);
        pass(5);
        EXPECT_EQ(read(passed), "第10关");
        next = read(home + "GateName/NameText");
    });
    pass(0.1);
    EXPECT_EQ(read(passed), "第11关");
    EXPECT_NE(read(home + "GateName/NameText"), next);
    enterAgain();
    wait("UI_LevelUPWindow");
}

TEST_F(InterruptedFight, RefusalsAreToldWhileItStandsStill) {
    enter(E_FightModel::MainPlot);
    const std::string toast = "UI_TipsWindow/ParentPanel/FloatWaringPrefab";
    servers->order("refuse?cmd=6805&value=3015");
    GateManager::Instance().AddHp(-1e9f);
    tap("UI_ResurrectionWindow/Panel/Buy");
    expectSeenInThePause(toast);
    EXPECT_EQ(read(toast + "/ContentText"), "元宝不足");
    gone(toast);

    servers->order("refuse?cmd=6801&value=1210");
    BattleScreen::Instance().UpGradeExp(2, [] {}); // a skill that the dead hero doesn't choose any more
    tap("UI_ResurrectionWindow/Panel/CloseButton");
    expectSeenInThePause(toast);
    picture("result_refused");
    EXPECT_FALSE(Driver::find(box + "ButtonConfirm")) << "asking again would not help";
    tap(defeat + "OKButton");
    wait("UI_BottomTabWindow/Panel");
}

TEST_F(InterruptedFight, StandsStillUntilARevivalIsPaidForOnce) {
    enter(E_FightModel::MainPlot);
    GateManager& gate = GateManager::Instance();
    const std::string buy = "UI_ResurrectionWindow/Panel/Buy";
    const int cash = player.baseInfo.cash;
    UserProxy::player.baseInfo.cash = 20; // the price, and no more
    gate.AddHp(-1e9f);
    expectLogged("No answer from the game server");
    servers->order("cut?cmd=6805");
    for (const bool isLost : {true, false}) {
        pass(0.6);
        servers->holdBackAnswers([&] {
            tap(buy);
            BattleScreen::Instance().UpGradeExp(2, [] {});
            tap(pauseButton);
            pass(1);
            EXPECT_FALSE(Driver::find("UI_BattlePauselWindow")) << "it would let the fight go on, or give it up";
            EXPECT_FALSE(Driver::find(card)) << "so would a choice of skills";
            EXPECT_TRUE(TimeScale::isPause());
        });
        EXPECT_EQ(bool(Driver::find(buy)), isLost);
    }
    EXPECT_EQ(gate.m_GateBattlingInfo->hp, gate.m_GateBattlingInfo->hpMax());
    EXPECT_EQ(player.baseInfo.cash, cash - 20) << "as the server has it";
    for (int waiting = 2; waiting > 0; --waiting) {
        tap(card);
        pass(0.5);
    }
    EXPECT_FALSE(TimeScale::isPause());
    giveUp();
    wait(defeat + "OKButton");
    EXPECT_EQ(player.baseInfo.cash, cash - 20) << "as the server has it";
}

TEST_F(InterruptedFight, LostDamageToTheWorldBossCanBeSentAgain) {
    enter(E_FightModel::WorldBoss);
    expectLogged("No answer from the game server");
    servers->order("cut?cmd=6830");
    giveUp();
    expectSeenInThePause("UI_NetWorkErrorWindow/Panel/OKButton");
    EXPECT_NE(read(victory + "GoldText"), "");
    tap("UI_NetWorkErrorWindow/Panel/OKButton");
    settle();
    EXPECT_EQ(read(victory + "GoldText"), "");
    tap(victory + "OKButton");
}

TEST_F(InterruptedFight, TheBackKeyAsksBeforeQuittingAndPausesNothing) {
    startChallenge(GateManager::TowerGateId(), 1, E_FightModel::Tower);
    wait("UI_BattleMainWindow");
    const std::string goOn = "SoftCanvas/ActionLayer/ExitGamePanel/BackPanel/CancelButton";
    back();
    waitText("您确定要退出游戏");
    tap(goOn);
    tap(loadout + "EnterButton");
    tap(card);
    back();
    wait(goOn);
    EXPECT_FALSE(TimeScale::isPause());
}
