/*
 * Drives the fight service against a scripted game server and checks what it sends, what its
 * callers hear and what it changes in the shared player. A test sets `reply`, `answer` or `spoil`
 * before the call, lets the exchange finish with `settle` or `takeHeard`, and then compares the
 * commands and the player's state. Much of it is about lost answers: a repeated command must keep
 * its time, so that the server can tell it from a new one.
 */
#include "battle/world/shared_data.h"
#include "config/rows/equipment.h"
#include "player/views/red_tips.h"
#include "services/fights/challenge_views.h"
#include "services/fights/fight_proxy.h"
#include "services/services_fixture.h"
#include "shell/windows/level_manager.h"

// Stands before stage 1001, which costs 5 stamina; 1002 follows it, and 90001 is the tower.
class FightProxyTest : public ServicesTest {
protected:
    FightProxyTest() : ServicesTest(ASSETS_DIR) {}

    FightProxy& proxy = FightProxy::Instance();

    // The base class goes first because it resets the player. One row object is reused, so fields
    // that aren't set again carry over: 1002 keeps the cost of 5 and the name of 1001, and 90001
    // keeps chapter 2.
    void SetUp() override {
        ServicesTest::SetUp();
        sm_gate gate;
        gate.gateId = 11000, gate.chapterId = 1;
        tables.put(gate);
        gate.gateId = 1001, gate.gateNum = 1, gate.cost_tili = 5, gate.gateName = "村口";
        gate.first_ts1 = "5", gate.first_ts2 = "10", gate.tz_reward2 = "1,20";
        tables.put(gate);
        gate.gateId = 1002, gate.gateNum = 2, gate.unlockGateId = 1001, gate.chapterId = 2;
        gate.challengeUnlockId = 1001;
        tables.put(gate);
        gate.gateId = 90001;
        tables.put(gate);
        sm_globalsettings settings;
        settings.Relive_cost = "10,30", settings.sweep_cost_tili = 4;
        tables.put(settings);
        load();
        player.gates.CurrentGateId = 1001;
        player.gates.GateList[1001] = {.GateId = 1001, .MaxSeconds = 300};
    }
};

// The same reply serves the first two starts. On the main line its 12 becomes the stamina passed
// on, and the 5 from the stage's row count towards the battle pass. In the tower the 12 is
// ignored: the callback gets the player's own 20, and one of three chances goes. The challenge
// sends nothing and doesn't call back either, yet its difficulty 2 is remembered.
TEST_F(FightProxyTest, AStartCostsStaminaOrAChance) {
    player.gates.TowerGate.TodayChanNum = 3;
    reply(R"({"tili":12,"tili_ts":1700000000})");
    const auto ok = [this](int tili) { heard.push_back("stamina " + std::to_string(tili)); };
    proxy.StartFight(1001, 0, E_FightModel::MainPlot, 0, ok);
    EXPECT_EQ(takeHeard(), Heard{"stamina 12"});
    EXPECT_EQ(lastAsked(), "6808[1001,0]");
    EXPECT_EQ(player.privateState.battlePass_tili, 5);

    player.baseInfo.tili = 20;
    proxy.StartFight(90001, 7, E_FightModel::Tower, 0, ok);
    EXPECT_EQ(takeHeard(), Heard{"stamina 20"});
    EXPECT_EQ(player.gates.TowerGate.TodayChanNum, 2);
    EXPECT_EQ(player.privateState.battlePass_tili, 5);

    const std::size_t asked = this->asked().size();
    proxy.StartFight(1001, 0, E_FightModel::MainChallenge, 2, ok);
    EXPECT_TRUE(takeHeard().empty());
    EXPECT_EQ(this->asked().size(), asked) << "challenges need no leave";
    EXPECT_EQ(FightProxy::PickCurGateId().difficaultIndex, 2);
}

// A refusal must bring the player back to the main scene without calling the success callback.
TEST_F(FightProxyTest, ARefusedStartLeavesTheBattle) {
    for (const char* scene : {"2Main", "3Battle"}) Scenes::define(scene, [] {});
    LevelManager::create();
    answer = [](const ReqVo&) { return RespVo{ErrCode::notenough_tili, {}, 0, "体力不足"}; };
    LevelManager::pInit->toBattle();
    proxy.StartFight(1001, 0, E_FightModel::MainPlot, 0, [](int) { FAIL(); });
    settle();
    EXPECT_EQ(Scenes::current(), "2Main");
    LevelManager::pInit->toBattle();
    // Two seconds of frames give a leftover of the refused start time to throw the player out of
    // the new battle.
    for (int frame = 0; frame < 120; ++frame) Loop::frame(1. / 60);
    EXPECT_EQ(Scenes::current(), "3Battle") << "the next one is as good as any";
}

// The server hears of it as soon as it can, and once; nothing is won in a fight that it doesn't know of.
TEST_F(FightProxyTest, ALostStartIsToldAgainWhileItsFightRuns) {
    for (const char* scene : {"2Main", "3Battle"}) Scenes::define(scene, [] {});
    LevelManager::create();
    const auto loadBattle = [] { LevelManager::pInit->toBattle(); };
    // Seven seconds in steps of one, with the requests of each step finished before the next, so
    // that a repeated start has its chance to go out and be answered.
    const auto play = [] {
        for (int second = 0; second < 7; ++second) Loop::frame(1), settle();
    };
    // Writes the commands as number@seconds since 1,700,000,000, where the test's clock begins.
    // That shows both their order and whether a repetition kept the time of the first try.
    const auto commands = [this] {
        std::string all;
        for (const std::string& text : asked()) {
            const auto command = fromJson<ReqVo>(Json::parse(text));
            all += std::to_string(command.cmd) + "@" + std::to_string(command.ts - 1'700'000'000) + " ";
        }
        return all;
    };
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 500, true; };
    loadBattle();
    proxy.StartFight(1001, 0, E_FightModel::MainPlot, 0, [this](int) { heard.push_back("started"); });
    settle();
    play();
    EXPECT_EQ(Scenes::current(), "3Battle");
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow"));
    EXPECT_EQ(commands(), "6808@0 6808@0 ");
    Clock::jump(600);

    // True for a start alone, so starts still fail while the result gets through to `answer`.
    spoil = [](const ReqVo& command, httplib::Response& response) {
        return command.cmd == CmdCode::fight_startFight && (response.status = 500);
    };
    // While `spoil` is set the server refuses the result, like one that never heard of the start.
    // Afterwards the same lambda hands out `result`, which is why the later `reply` is enough to
    // change the answer.
    answer = [this](const ReqVo&) { return RespVo{spoil ? ErrCode::ope_err : 0, result}; };
    proxy.FightSettle({.gateId = 1001}, {}, [this](bool isLost) { heard.push_back(isLost ? "again" : "in vain"); });
    EXPECT_EQ(takeHeard(), Heard{"again"}) << "the network came back between the start and the result";

    spoil = {};
    reply(R"({"gold":5})");
    proxy.FightSettle({.gateId = 1001}, [this](const FightSettle&) { heard.push_back("settled"); }, {});
    EXPECT_EQ(takeHeard(), (Heard{"started", "settled"}));
    // The start keeps time 0 in all four tries, the last two sent just ahead of a result. The
    // first result carries 607, the 600 jumped plus the 7 played, and the second one 608, as a
    // command of its own.
    EXPECT_EQ(commands(), "6808@0 6808@0 6808@0 6801@607 6808@0 6801@608 ");

    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 500, true; };
    proxy.StartFight(1001, 0, E_FightModel::MainPlot);
    settle();
    // Going to the main scene ends the fight whose start was lost. The challenge after it sends
    // nothing itself, so a higher count after seven more seconds could come only from that old
    // start.
    LevelManager::pInit->LoadLevel(E_Level::Main, "2Main");
    loadBattle();
    proxy.StartFight(1002, 0, E_FightModel::MainChallenge);
    const std::size_t asked = this->asked().size();
    play();
    EXPECT_EQ(this->asked().size(), asked) << "that fight was left";
    const int lostAt = lastCommand().ts;
    spoil = {};
    proxy.StartFight(1001, 0, E_FightModel::MainPlot);
    settle();
    EXPECT_GT(lastCommand().ts, lostAt) << "the server would take it for that fight, whose result it may have";
}

TEST_F(FightProxyTest, AFightGoesOnWithoutTheNetwork) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 500, true; };
    // The fighting case runs first, because nothing between the two rounds closes a window that
    // the other case has opened.
    for (const bool isFighting : {true, false}) {
        BattleSharedData::isFightStarted = isFighting;
        proxy.ResetChallange_RedMask();
        settle();
        EXPECT_NE(sees("UI_NetWorkErrorWindow"), isFighting);
    }
}

// The values stand in the order in which the command carries them, so the report can be compared
// with the text of command 6801 item by item.
static const FightReport report{true, 1001, 40, 1800, "301,2;301,1", 9, 55, 70, 2, 12, 1};

TEST_F(FightProxyTest, ASettledFightBringsItsPrizes) {
    reply(R"({"gates":{"CurrentGateId":1002},"store":{"equip":{"7":{"uid":"7","typeId":101001}}},
        "baseInfo":{"level":3},"privateState":{"gateSettleGold_daily":50},"gold":50,"exp":8,
        "reward":["301,2","","77777","301,1"],"reward_equip":["7","99"],"reward_Gem":[],"oldLevel":2,"newLevel":3})");
    FightSettle settled;
    ASSERT_TRUE(FightServer::current) << "the stage finds its server by itself";
    FightServer::current->FightSettle(
        report, [&](const FightSettle& result) { settled = result; }, [this](bool) { heard.push_back("failed"); });
    EXPECT_EQ(takeHeard(), Heard{"power 0"});
    EXPECT_EQ(lastAsked(), R"(6801[true,1001,40,1800,"301,2;301,1",9,55,70,2,12,1])");
    // The best time from before the fight: the 300 seconds that SetUp has given stage 1001.
    EXPECT_EQ(settled.historyTs, 300);
    EXPECT_TRUE(settled.settleType && settled.isNewTs());
    // 301,2 and 301,1 are added up to 301,3, while the empty entry and 77777 leave no trace.
    // Equipment 7 is listed by its type, 101001, which is found through the store of the same
    // reply; 99 isn't in that store and is dropped.
    std::string prizes;
    for (const ItemVo& item : settled.prizeList()) prizes += item.ToString() + ";";
    EXPECT_EQ(prizes, "301,3;101001,1;1,50;");
    EXPECT_EQ(player.privateState.upLevel, 3) << "the rise is celebrated later";
    EXPECT_EQ(player.gates.CurrentGateId, 1002);
}

// Whoever asks again for what the network has lost must not have it done, or paid, twice.
TEST_F(FightProxyTest, TheStageHearsOfALostAnswerAndMayAskAgain) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 500, true; };
    player.baseInfo.cash = 100;
    proxy.ReliveCost(1, hears("alive"), hears("failed"));
    EXPECT_EQ(takeHeard(), Heard{"failed"});
    EXPECT_FALSE(sees("UI_NetWorkErrorWindow")) << "the stage has a question of its own";
    // The time of the lost try. The clock then moves on by five seconds, so an equal time in the
    // second try can't be chance.
    const int moment = lastCommand().ts;
    Clock::advance(5);
    spoil = {};
    proxy.ReliveCost(1, hears("alive"), hears("failed"));
    EXPECT_EQ(takeHeard(), Heard{"alive"});
    EXPECT_EQ(lastCommand().ts, moment);
    // The reply is empty, so the price comes from the 30 in Relive_cost: 100 - 30 = 70. Paying for
    // the lost try as well would leave 40.
    EXPECT_EQ(player.baseInfo.cash, 70);
    proxy.ReliveCost(1, hears("alive"), hears("failed"));
    settle();
    EXPECT_GT(lastCommand().ts, moment) << "the next one is another one";

    heard.clear();
    // The server now answers with code 0 but no result, which has to count as refused and not as
    // lost, since the answer did arrive.
    result = {};
    proxy.FightSettle(
        report, [this](const FightSettle&) { heard.push_back("settled"); },
        [this](bool isLost) { heard.push_back(isLost ? "lost" : "refused"); });
    EXPECT_EQ(takeHeard(), Heard{"refused"}) << "an answer without a result is none";
}

TEST_F(FightProxyTest, TheServerKnowsALostResultAgainUntilTheNextFight) {
    spoil = [](const ReqVo&, httplib::Response& response) { return response.status = 500, true; };
    for (const bool isClimb : {false, true}) {
        // Sends the same result and returns the time it went out under. Both kinds of result, of a
        // stage and of the tower, follow the same rule.
        const auto tell = [&] {
            if (isClimb)
                proxy.GateTowerChallengeRewards(7, 30, 1, {}, [](bool) {});
            else
                proxy.FightSettle(report, {}, [](bool) {});
            settle();
            return lastCommand().ts;
        };
        const int moment = tell();
        Clock::jump(600);
        EXPECT_EQ(tell(), moment);
        // A challenge is enough to begin another fight. It sends no command, so the time read next
        // belongs to the result.
        proxy.StartFight(1001, 0, E_FightModel::MainChallenge);
        EXPECT_GT(tell(), moment) << "an equal result of another fight";
    }
}

TEST_F(FightProxyTest, TheMapListsStagesOfTheMainLine) {
    // A row with id 1003 under the key 1004: looking it up by its own id fails, and the list must
    // leave it out.
    const auto misfiled = std::make_shared<sm_gate>();
    misfiled->gateId = 1003;
    tables.table("gate")->addKey(1004);
    tables.table("gate")->addRow(misfiled);
    load();
    const auto list = FightProxy::GetGateVo();
    ASSERT_EQ(list.size(), 2u) << "neither the intro nor the tower, nor a stage that its id does not find";
    // Just 1002, although the tower's row names chapter 2 as well.
    EXPECT_EQ(FightProxy::GetGateInfoVos(2).size(), 1u);
    // The position in the list, counted from 0. The tower isn't in the list and gets 0 too, the
    // same as the first stage.
    EXPECT_EQ(FightProxy::GateVo(1002), 1);
    EXPECT_EQ(FightProxy::GateVo(90001), 0);
    EXPECT_EQ(list[1].unlockDesc(), "通过村口解锁");
    EXPECT_EQ(list[0].unlockDesc(), "");

    const GateInfoVo gate = list[0];
    // Asks for the boxes anew at each call, so one `gate` shows the player's state before and
    // after the pass. The first box wants 5 minutes, which the 300 seconds just reach; the second
    // wants 10.
    const auto open = [&] {
        std::string text;
        for (const GateBoxVo& box : gate.GetGateBoxVos()) text += box.IsSatisfyCondition() ? "1" : "0";
        return text;
    };
    EXPECT_EQ(open(), "100") << "five minutes were survived";
    EXPECT_FALSE(gate.tz_canGetReward(1));
    player.gates.GateList[1001] = {.GateId = 1001, .pass = 1, .tz_state = 2, .tz_rewards = 2};
    EXPECT_EQ(open(), "111") << "a pass opens all";
    EXPECT_TRUE(gate.tz_canGetReward(2) && gate.tz_rewarded(2));
    // A reward taken for tier 2 is not one taken for tier 1, so tz_rewards can't be read as "up to
    // this tier".
    EXPECT_FALSE(gate.tz_canGetReward(3) || gate.tz_rewarded(1));
    EXPECT_EQ(gate.tz_jiangli(2).size(), 1u);
}

// Rewards of the same item are joined at the place of the first: 1,10 and 1,5 become 1,15 ahead of
// 301,1. The battle pass gains the 4 of sweep_cost_tili for the sweep and nothing for the box.
TEST_F(FightProxyTest, BoxesAndSweepsBringRewards) {
    reply(R"({"gold":70,"cash":8,"reward":["1,10","301,1","1,5"],"reward_Gem":[],"reward_equip":[],
        "funUnlockRecord_3":[8],"tili":6,"level":2,"fightSweepNum":1})");
    proxy.PassGateTsPrizeReceive(1001, 3, hearsRewards());
    EXPECT_EQ(takeHeard(), Heard{"won 1,15 301,1"});
    EXPECT_EQ(lastAsked(), "6802[1001,3]");
    EXPECT_EQ(player.baseInfo.gold, 70);
    EXPECT_EQ(player.privateState.funUnlockRecord_3, std::vector{8});
    proxy.FightSweep(hearsRewards());
    EXPECT_EQ(takeHeard(), Heard{"won 1,15 301,1"});
    EXPECT_EQ(player.privateState.battlePass_tili, 4);
    EXPECT_EQ(player.gates.fightSweepNum, 1);
    answer = [](const ReqVo&) { return RespVo{ErrCode::notenough_tili, {}}; };
    proxy.FightSweep(hearsRewards(), hears("refused"));
    EXPECT_EQ(takeHeard(), Heard{"refused"});
}

TEST_F(FightProxyTest, AnAnswerThatFailsHalfwayLeavesNobodyWaiting) {
    // The success callback itself throws. The error must end in the failure callback, or a window
    // that waits for either would hear nothing.
    proxy.FightSweep([](const std::vector<ItemVo>&) { throw DataError("no such item"); }, hears("failed"));
    EXPECT_EQ(takeHeard(), Heard{"failed"});
}

TEST_F(FightProxyTest, StaminaAndHeroesOfOthersAreNotOurs) {
    // One reply serves the four commands. The first two ask about other players, so its hero must
    // not reach ours; opening the boxes is our own affair and takes both hero and stamina.
    reply(R"({"tili":99,"heros":{"CurrentHeroId":701}})");
    proxy.GetUidEquipInfo("other", {});
    proxy.PvPmatchOnePlayer([](const Player&) {}, hears("failed"));
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 0);
    proxy.AllGateBoxReceive();
    settle();
    EXPECT_EQ(player.heros.CurrentHeroId, 701);
    EXPECT_EQ(player.baseInfo.tili, 99);
}

// The replies are empty, so the tiers and the tower's layer 8 come from the arguments of the calls
// once the server has agreed.
TEST_F(FightProxyTest, ChallengesAreReportedInTheOrderThatTheServerReads) {
    player.gates.GateList[1001].pass = 1;
    proxy.PassMainTZ(1001, 2, 70, 3, hears("passed"), [](bool) {});
    EXPECT_EQ(takeHeard(), Heard{"passed"});
    EXPECT_EQ(lastAsked(), "6819[1001,2,70,3]");
    proxy.PassMainTZ(1001, 1, 70, 3, hears("passed"), [](bool) {});
    EXPECT_EQ(takeHeard(), Heard{"passed"});
    EXPECT_TRUE(GateInfoVo{1001}.tz_canGetReward(2)) << "a lower tier takes nothing away";
    proxy.GetMainTZReward(1001, 2);
    settle();
    EXPECT_EQ(lastAsked(), "6820[1001,2]");
    EXPECT_EQ(GateInfoVo{1001}.tz_rewards(), int(GateInfoVo::E_123::two));
    proxy.GateTowerChallengeRewards(8, 70, 3, hears("settled"), [](bool) {});
    EXPECT_EQ(takeHeard(), Heard{"settled"});
    EXPECT_EQ(lastAsked(), "6804[8,70,3]");
    EXPECT_EQ(player.gates.TowerGate.CurLayer, 8);
}

TEST_F(FightProxyTest, ChallengesOpenWithTheirStages) {
    // The tower wants a chance left, and either a layer above the first or a pass of its stage.
    // The rows try no chance, neither of the two, the pass alone and the layer alone.
    const struct {
        int chances, layer, pass;
        bool isOpen;
    } towers[] = {{0, 5, 1, false}, {1, 1, 0, false}, {1, 1, 1, true}, {1, 2, 0, true}};
    for (const auto& [chances, layer, pass, isOpen] : towers) {
        player.gates.TowerGate.TodayChanNum = chances;
        player.gates.TowerGate.CurLayer = layer;
        player.gates.GateList[ChallengeMainUIVo::gateId].pass = pass;
        EXPECT_EQ(ChallengeMainUIVo().isCanChallenge(), isOpen) << chances << " chances on layer " << layer;
    }

    // The entry is challenge 1002 of chapter 2, whose row names stage 1001 in challengeUnlockId.
    // Mind the sense of isUnlock(): it is true here, before 1001 is passed, and false below, after
    // the pass. isReceived() looks in the record of the entry's own chapter.
    const GateItem entry{2, 1002};
    player.gates.GatesChallengeRecord[1] = {1002};
    EXPECT_TRUE(entry.isUnlock());
    EXPECT_FALSE(entry.isReceived()) << "the record is another chapter's";
    player.gates.GateList[1001].pass = 1;
    player.gates.GatesChallengeRecord[2] = {1002};
    EXPECT_FALSE(entry.isUnlock());
    EXPECT_TRUE(entry.isReceived());
}

TEST_F(FightProxyTest, EitherRankingLightsTheDot) {
    // Only the first element names the pair type; the braces after it are converted to it.
    for (const auto& [stages, power] : {std::pair(0, 0), {1, 0}, {0, 1}}) {
        player.privateState.redTip_RewardMainGateRank = stages;
        player.privateState.redTip_RewardFightPowerRank = power;
        EXPECT_EQ(RedTips::rank(), stages || power) << stages << power;
    }
}
