/*
 * Plays the challenge tab through its windows: harder stages, the tower and the world boss, from
 * the tap on an entry to the reward or the new count. SetUp() gives the server a player with ten
 * passed stages and logs in again, fight() steers and answers the choices that pop up, and leave()
 * closes the result. Where a fight would take too long, GateManager is told to win or fail it, and
 * servers->order() makes the server refuse, fail or move its clock. The checks read both the
 * windows and the shared player.
 */
#include "signed_in_play.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/helper.h"
#include "battle/world/hit.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "engine/http/http.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "services/fights/world_boss.h"
#include "shell/windows/main_scene.h"
#include "ui/main/stages/stage_list_window.h"

#include <algorithm>
#include <cmath>

using namespace Driver;

// The paths below the hub are built from it, so it has to come before them. Window paths end in a
// slash and names are appended as they are, while tab is a complete path.
static const std::string tab = "UI_BottomTabWindow/Panel/BottomPanel/Buttons/TiaozhanButton",
                         hub = "UI_ChallengeWindow/Panel/", stages = hub + "ZhuXianListPanel/",
                         start = hub + "ZhuXianStartPanel/Panel/", boss = "UI_WordBossWindow/Panel/",
                         battle = "UI_BattleMainWindow/Panel/", victory = "UI_BattleWinWindow/Panel/";

// Who has passed ten stages finds harder ones, the tower and the world boss.
class Challenge : public MainScenePlay {
protected:
    void SetUp() override {
        MainScenePlay::SetUp();
        // These are static and would otherwise keep what an earlier test in the same process left
        // in them.
        MainScene::chooseTab = ETabEnum::tapGate;
        MainScene::subWindow = eChallengeSubWindow::None;
        servers->order("pass?stages=10");
        bool isBack = false;
        // The stages are known to the server alone until this login brings them, so enterAgain()
        // must wait for its answer.
        UserProxy::Instance().UserLogin(player.uid, player.zoneid, "", [&](auto&&...) { isBack = true; });
        waitUntil([&] { return isBack; }, "the login");
        enterAgain();
        pass(1);
    }

    // Runs in circles and takes the first skill on offer.
    static void fight(double seconds) {
        static const std::string answers[]{
            "UI_BattleSelectSkillWindow/Panel/SelectSkillPanel/SkillPanel/Skill0/ClickImage",
            "UI_BattleGoodsBoxWindow/Panel/StartButton", "UI_BattleGetRewardWindow/Panel/ClickImage",
            "UI_2026JinnangWindow/Panel/Tap"};
        wait("UI_BattleMainWindow");
        // Counts half a second a round, also for rounds that tap, so fight(8) makes at most 16
        // rounds. It ends early once the result's button is there, which leave() then taps.
        for (double passed = 0; passed < seconds && !Driver::find(victory + "OKButton"); passed += 0.5) {
            const float angle = float(passed) * 0.7f;
            try {
                const auto open = std::ranges::find_if(answers, [](const auto& path) { return Driver::find(path); });
                if (open == std::end(answers)) {
                    pull(battle + "Joystick", {200 * std::cos(angle), 200 * std::sin(angle)}, 0.5);
                    continue;
                }
                pass(0.6);
                tap(*open);
            } catch (const StepFailed&) {
                pass(0.1); // something has opened above it meanwhile
            }
        }
    }

    static void leave() {
        wait(victory + "OKButton");
        tap(victory + "OKButton");
    }
};

TEST_F(Challenge, AHarderStageGivesItsRewardOnce) {
    tap(tab);
    pass(0.8);
    picture("challenge_hub");
    tap(hub + "TiaoZhanEntry/RuleButton");
    pass(0.5);
    picture("tower_rules");
    tap(hub + "TiaozhanRulePanel/Close");
    gone(hub + "TiaozhanRulePanel");
    EXPECT_TRUE(Driver::find(hub + "ZhuXianEntry/Tips"));
    tap(hub + "ZhuXianEntry/BGImage");
    pass(0.6);
    picture("challenge_stages");
    const std::string last = stages + "ScrollView/Viewport/Content/Perfab:10/";
    scroll(last + "btnEnter_2");
    pass(0.5);
    tap(last + "btnEnter_2");
    pass(0.6);
    picture("challenge_tier");
    tap(start + "btnStart");
    fight(8);
    picture("challenge_fight");
    GateManager::Instance().Win(); // the whole stage takes minutes
    leave();
    wait(last + "btnEnter_2/Box");
    EXPECT_FALSE(Driver::find(last + "btnEnter_3/Box"));
    pass(1);
    picture("challenge_won");
    // Read after the win and before the claim, so that the 20 added below are the reward's alone.
    const int yuanbao = player.baseInfo.cash;
    tap(last + "btnEnter_2"); // far down the list, but in view
    wait("UI_GetRewardWindow/Panel/ClickImage");
    pass(1);
    tap("UI_GetRewardWindow/Panel/ClickImage");
    EXPECT_EQ(player.baseInfo.cash, yuanbao + 20);
    EXPECT_TRUE(Driver::find(last + "btnEnter_2/Geted"));
    pass(1);
    // The same button does three things in turn: it opened the start panel, then paid the reward,
    // and now opens the panel again, with the reward marked as taken.
    tap(last + "btnEnter_2");
    wait(start + "JiangLi/Items/Jiangliyilingqu");
}

TEST_F(Challenge, TheFirstFightThatBeginsIsNotTornAwayByALateStart) {
    const std::string again = "UI_GateListWindow/Panel/ScrollView/Viewport/Content/0/StartButton1";
    // Two fights are asked for while the answers are held: first one from the stage list, then a
    // harder stage from the challenge tab. When the answers are let go, the second must be the one
    // that stands.
    servers->holdBackAnswers([&] {
        UI_GateListWindow::Open(1);
        pass(0.5);
        scroll(again);
        pass(0.5);
        tap(again);
        tap("UI_GateListWindow/Panel/CloseButton");
        tap(tab);
        pass(0.8);
        tap(hub + "ZhuXianEntry/BGImage");
        pass(0.6);
        tap(stages + "ScrollView/Viewport/Content/Perfab:2/btnEnter_1");
        pass(0.6);
        tap(start + "btnStart");
        pass(1);
    });
    waitUntil([] { return GateManager::startFight(); }, "the fight");
    EXPECT_EQ(FightProxy::PickCurGateId().model, E_FightModel::MainChallenge);
}

TEST_F(Challenge, TheRedDotGoesOnceTheServerKnowsThatTheListWasSeen) {
    tap(tab);
    servers->order("refuse?cmd=6821&value=1210");
    // The refusal hits the first visit, so the dot stays; the second visit gets through and the
    // dot goes.
    for (const bool isKnown : {false, true}) {
        pass(0.8);
        tap(hub + "ZhuXianEntry/BGImage");
        pass(0.6);
        EXPECT_FALSE(Driver::find(hub + "TiaoZhanEntry"));
        tap(stages + "Close");
        EXPECT_TRUE(Driver::find(hub + "TiaoZhanEntry"));
        EXPECT_EQ(!Driver::find(hub + "ZhuXianEntry/Tips"), isKnown);
    }
}

TEST_F(Challenge, TheTowerIsClimbedWithSkillsThatItLends) {
    Ins_TowerGateInfo& tower = UserProxy::player.gates.TowerGate;
    const int chances = std::exchange(tower.TodayChanNum, 0);
    const int top = WaveManager::MaxTowerLayer();
    // Sets up two obstacles at once, a layer past the top and no chances left. The top is reported
    // first; with the layer back at 1, the missing chances are. The label shows the top and not
    // top + 1.
    tower.CurLayer = top + 1;
    tap(tab);
    EXPECT_EQ(read(hub + "TiaoZhanEntry/CengShuImage/Text"), "第" + std::to_string(top) + "层");
    tap(hub + "TiaoZhanEntry/BGImage");
    waitText("已达到最高层!");
    tower.CurLayer = 1;
    pass(0.6);
    tap(hub + "TiaoZhanEntry/BGImage");
    waitText("挑战次数不足!");
    tower.TodayChanNum = chances;
    pass(0.6);
    tap(hub + "TiaoZhanEntry/BGImage");
    const std::string skills = "UI_ChallengeSkillWindow/Panel/";
    wait(skills + "EnterButton");
    pass(2);
    tap(skills + "ZhuDong/skill1");
    wait(skills + "ZhuDong/skill1/lockButton/Lock");
    // The division drops the last three digits, so 12001 and 12000 both count as 12. The locked
    // slot must keep this value through the new draw.
    const int kept = tower.skill_zhudong.get(1) / 1000;
    servers->order("status?cmd=6809");
    tap(skills + "RefreshButton");
    wait("UI_NetWorkErrorWindow/Panel/OKButton");
    pass(0.6);
    // The OK and another press on refresh both land before an answer arrives. The locked skill
    // must survive this, and no fight may start from it.
    servers->holdBackAnswers([&] {
        tap("UI_NetWorkErrorWindow/Panel/OKButton");
        tap(skills + "RefreshButton");
    });
    waitText("今日免费次数:2");
    picture("tower_skills");
    EXPECT_EQ(tower.skill_zhudong.get(1) / 1000, kept);
    EXPECT_FALSE(GateManager::startFight());
    tap(skills + "EnterButton");
    const auto layer = [] { return WaveManager::Instance().curWave.waveId(); };
    fight(5);
    EXPECT_EQ(layer(), 1) << "even the first layer is a fight";
    // Together with the call above this allows 13 runs of fight(5), and it stops as soon as the
    // layer is no longer 1.
    for (int i = 0; i < 12 && layer() == 1; ++i) fight(5);
    picture("tower_fight");
    const int reached = layer();
    EXPECT_GT(reached, 1);
    GateManager::Instance().Fail(false); // what was reached counts
    leave();
    wait(hub + "TiaoZhanEntry");
    EXPECT_EQ(read(hub + "TiaoZhanEntry/CengShuImage/Text"), "第" + std::to_string(reached) + "层");
    EXPECT_EQ(read(hub + "TiaoZhanEntry/CountText"), "今日剩余次数:2/3");
}

TEST_F(Challenge, TheTowerDrawsAgainForNothingWhenItsPriceIsNoMoney) {
    // The store hands out its settings as const and shares them, so the price is swapped in place
    // and put back before the checks.
    auto& rules = const_cast<sm_globalsettings&>(GameConfigData::Ins().globalsettings());
    const TextCell price = std::exchange(rules.tower_refreshCost, "3:10");
    Ins_TowerGateInfo& tower = UserProxy::player.gates.TowerGate;
    // Puts the count at the day's limit, so that the next draw is one with a price: with a limit
    // of 3, it goes from 3 to 4.
    tower.RefreshSkillTimes = rules.tower_daily_refreshChanceNum;
    tap(tab);
    tap(hub + "TiaoZhanEntry/BGImage");
    tap("UI_ChallengeSkillWindow/Panel/RefreshButton");
    settle();
    rules.tower_refreshCost = price;
    EXPECT_EQ(tower.RefreshSkillTimes, rules.tower_daily_refreshChanceNum + 1);
    EXPECT_EQ(Json::parse(servers->order("player"))["baseInfo"]["cash"], Json(player.baseInfo.cash));
}

TEST_F(Challenge, TheWorldBossIsNotAskedForAgainWhileTheNetworkIsAway) {
    const std::string noNetwork = "UI_NetWorkErrorWindow/Panel/";
    tap("UI_BaseMainWindow/Panel/ButtonRightPanel/WordBoss");
    pass(1.2);
    expectLogged("No answer from the game server");
    // Two cuts are enough for the first question and for the one after OK, so the error window has
    // to come back.
    servers->order("cut?cmd=6828&times=2");
    pass(15);
    tap(noNetwork + "OKButton");
    pass(3);
    ASSERT_TRUE(find(noNetwork + "OKButton")) << "the second question was the one that is sent again";

    servers->order("well");
    tap(noNetwork + "CloseButton");
    const auto left = Vo_WorldBoss_Main::turns_endDownTs() - UserProxy::GetCurrentUnixTimeStamp();
    // Moves the clock to 300 seconds before the turn ends: with 4000 left, it jumps by 3700.
    servers->order("clock?seconds=" + std::to_string(left - 300));
    waitText("结算中");
}

TEST_F(Challenge, TheWorldBossIsHurtAndPays) {
    tap("UI_BaseMainWindow/Panel/ButtonRightPanel/WordBoss");
    pass(1.2);
    picture("boss_window");
    EXPECT_EQ(read(boss + "MyIconBG/txt_MyRank"), "未上榜");
    tap(boss + "btn_RankList");
    wait("UI_WordBossRankWindow/Panel/Rank1");
    pass(0.5);
    picture("boss_ranks");
    EXPECT_EQ(read("UI_WordBossRankWindow/Panel/Ziji/RankText"), "未上榜");
    tap("UI_WordBossRankWindow/Panel/Rank1");
    wait("UI_PlayerInfoWindow/Panel/EquipmentPanel/EquipItem6/ItemPrefab");
    pass(0.5);
    picture("boss_rival");
    tap("UI_PlayerInfoWindow/Panel/CloseButton");
    tap("UI_WordBossRankWindow/Panel/CloseButton");
    tap(boss + "btn_RankPrize");
    waitText("4-10");
    pass(0.5);
    picture("boss_rank_prizes");
    tap("UI_WordBossRankRewardWindow/Panel/btn_Close");
    tap(boss + "btn_Start");
    fight(12);
    picture("boss_fight");
    // Checked before the next line overwrites the value, since it shows that the fight itself did
    // damage.
    EXPECT_GT(SkillHitSystem::skillHurt, 0);
    SkillHitSystem::skillHurt = 21000; // its three minutes are long
    GateManager::Instance().Fail(false);
    fight(5); // the result waits behind a choice that is open
    wait("UI_BattleWinWindow/Panel");
    const auto hurt = SkillHitSystem::skillHurt; // bullets were still flying
    EXPECT_GE(hurt, 21000);
    leave();
    wait(boss + "btn_Prize/Tips");
    settle();
    EXPECT_EQ(read(boss + "BestHurtInfoBG/txt_BestHurt"), GeneralHelper::GetStringHurt(hurt));
    gone("ForeverUI/UI_LoadingWindow/Root/LoadScene");
    tap(boss + "btn_Prize");
    pass(0.8);
    picture("boss_prizes");
    const std::string prizes = "UI_WordBossPrizeWindow/Panel/";
    // The 21000 must be enough for the first two prizes, and once both are taken the dot has to
    // go, so no further prize may be waiting.
    for (const char* reached : {"Perfab:1/", "Perfab:2/"}) {
        const std::string prize = prizes + "ScrollView/Viewport/Content/" + reached;
        tap(prize + "btnExchange");
        wait("UI_GetRewardWindow/Panel/ClickImage");
        pass(1.5);
        tap("UI_GetRewardWindow/Panel/ClickImage");
        wait(prize + "Geted");
    }
    tap(prizes + "btn_Close");
    gone(boss + "btn_Prize/Tips");
}
