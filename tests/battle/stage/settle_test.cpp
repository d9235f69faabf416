/*
 * Plays fights to their end and compares what is reported to the server with what the player is
 * shown as prizes. The fixture takes the server's place: each kind of fight ends in its own call,
 * which writes a short text into heard and answers at once. settle() starts the report and returns
 * the result, which works because no answer comes later. Tests choose the kind of fight through
 * currentFight, and the gate and waves, before entering.
 */
#include "battle/stage/stage_fixture.h"

#include "battle/world/battle_world.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/monsters/monster.h"
#include "battle/world/shared_data.h"
#include "engine/world/world.h"

// What the server hears of a fight, and what the player reads.

class SettleTest : public StageTest, protected FightServer {
protected:
    // An empty answer accepts the report. "lost" stands for a broken connection and calls
    // failed(true); other texts refuse it with failed(false).
    std::string heard, answer;

    void SetUp() override {
        StageTest::SetUp();
        FightServer::current = this;
    }
    void TearDown() override {
        FightServer::current = nullptr;
        StageTest::TearDown();
    }
    ::FightSettle settle(bool isWon) {
        ::FightSettle result;
        // When the report fails the callback is not called, and the default result is returned.
        manager().GetFightSettle(isWon, [&](const ::FightSettle& settled) { result = settled; });
        return result;
    }

    void FightSettle(const FightReport& r, std::function<void(const ::FightSettle&)> done, Failure failed) override {
        if (!answer.empty()) return failed ? failed(answer == "lost") : void();
        heard = std::string(r.resultType ? "won" : "lost") + " wave " + std::to_string(r.finalLayer) + " with " +
            std::to_string(r.finalHpPercent) + "% and " + r.pickups;
        done({.gold = 5, .gateId = r.gateId});
    }
    void GateTowerChallengeRewards(int finalLayer, int, int, Action done, Failure) override {
        heard = "layer " + std::to_string(finalLayer);
        // The player's own record moves on as well.
        player.gates.TowerGate.CurLayer = finalLayer;
        done();
    }
    void PassMainTZ(int, int index, int, int, Action done, Failure) override {
        heard = "tier " + std::to_string(index);
        done();
    }
    void ReliveCost(int, Action, Action failed) override { failed(); }
    void PvPmatchOnePlayer(std::function<void(const Player&)>, Action failed) override { failed(); }
};

TEST_F(SettleTest, AStageIsReportedWithAllThatWasFound) {
    enter();
    // The first wave lasts 10 seconds, so the report names wave 2.
    pass(10.5);
    manager().AddItem(1005, 3);
    manager().AddItem(50, 4);
    manager().AddItem(204, 1);
    manager().AddHp(-750);
    manager().Fail(true);
    const auto result = settle(false);
    // 250 of 1000 hit points are 25%. The three of 1005 are reported as one, 50 keeps its 4, and
    // 204 is left out.
    EXPECT_EQ(heard, "lost wave 2 with 25% and 1005,1;50,4");
    ASSERT_EQ(result.prizeList().size(), 1u);
    // The 5 gold of the server's answer, shown as item 1.
    EXPECT_EQ(result.prizeList()[0].ToString(), "1,5");
}

TEST_F(SettleTest, WhatTheLastBossDropsIsKeptUntilTheResultIsThere) {
    waves = {bossWaveRow(1, 2001)};
    sm_monster boss = bossRow(2001, 100);
    boss.droplist = "1005:100";
    enter(boss);
    pass(3.5);
    // Wide enough for the drop to be gathered without the hero walking to it.
    playerAttribute.defaultCollectRadius = 20;
    battleWorld().each([](Entity self, const MonsterData&) {
        // Handed in through the world's next changes, not during the loop over its entities. The
        // damage equals the boss's 100 hit points.
        battleWorld().next.add(self, SkillHitData{.skillDamageInfo = {.bossDamage = 100}});
    });
    pass(1);
    ASSERT_FALSE(GateManager::startFight());
    // The fight is already over, but the drop may still be gathered until the result is told. What
    // comes after that, 1006, no longer counts.
    pass(1.5);
    EXPECT_TRUE(takeTold().ends_with("won; "));
    manager().AddItem(1006, 1);
    settle(true);
    EXPECT_EQ(heard, "won wave 1 with 100% and 1005,1");
}

TEST_F(SettleTest, AWonFightGoesOnAfterAStartUntilItsResultIsAnswered) {
    enter();
    manager().Win();
    pass(2.5);
    for (const std::string each : {"lost", "refused", ""}) {
        answer = each;
        // Saved anew for every answer, because an accepted or refused report removes the snapshot.
        // It has to outlive just the broken connection, so that the result can be sent again.
        fighter().save();
        settle(true);
        EXPECT_EQ(SSR::Exist(), answer == "lost") << answer;
    }
}

TEST_F(SettleTest, TheTowerPaysForEachLayerThatWasPassed) {
    gate.gateId = 940011999;
    currentFight = {.gateId = gate.gateId, .model = E_FightModel::Tower};
    // The climb begins at the player's layer, so layer 11 is neither played nor paid.
    player.gates.TowerGate.CurLayer = 12;
    waves.clear();
    for (int layer = 11; layer <= 13; ++layer) {
        waves.push_back(waveRow(layer, "CountSeconds:2"));
        // waveRow() writes the gate of the main story; without the tower's id the rows would not
        // belong to this gate.
        waves.back().gateId = gate.gateId;
        waves.back().rewards = layer == 12 ? "1,100" : "1,50;3,2";
    }
    enter();
    EXPECT_EQ(wave(), 12);
    // Two layers of 2 seconds are passed, 12 and 13, so the layer told is 14. Their rewards add up
    // by item: 100 + 50 of item 1, and 2 of item 3.
    pass(5);
    const auto result = settle(true);
    EXPECT_EQ(heard, "layer 14");
    EXPECT_EQ(*result._prizeList, "1,150;3,2");
    EXPECT_TRUE(result.settleType);
}

TEST_F(SettleTest, OnlyAWonChallengeIsTold) {
    currentFight = {.gateId = gateId, .model = E_FightModel::MainChallenge, .difficaultIndex = 2};
    enter();
    EXPECT_FALSE(settle(false).settleType);
    // The lost challenge stays between the game and the player; no call is made.
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(settle(true).settleType);
    EXPECT_EQ(heard, "tier 2");
}

TEST_F(SettleTest, NeitherAnEmptyBagNorALargeBlowReachesTheServer) {
    sm_battleBox bag;
    bag.typeId = 301;
    enter(bag);
    manager().AddItem(301, 2);
    // Far below zero, yet the percentage must not become negative.
    manager().AddHp(-5500);
    settle(false);
    EXPECT_EQ(heard, "lost wave 1 with 0% and ");
}

TEST_F(SettleTest, AClimbThatWasCutOffEndsWhereItWouldHaveEnded) {
    gate.gateId = 940011999;
    currentFight = {.gateId = gate.gateId, .model = E_FightModel::Tower};
    player.gates.TowerGate.CurLayer = 1;
    waves.clear();
    for (int layer = 1; layer <= 40; ++layer) {
        waves.push_back(waveRow(layer, "CountSeconds:1"));
        waves.back().gateId = gate.gateId;
    }
    enter();
    pass(14.5);
    const SSR snapshot = SSR::Value();
    leave();
    // Saved again after leaving, so that the next start finds the climb as it stood at layer 15.
    snapshot.Save();
    enterAgain();
    EXPECT_EQ(wave(), 15);
    pass(25);
    settle(true);
    // A climb ends after twenty layers counted from where it began, 1 to 20, so 21 is told.
    // Counting from the restart at 15 would have led further in these 25 seconds.
    EXPECT_EQ(heard, "layer 21");

    player.gates.TowerGate.CurLayer = 30; // the result of the climb before has come late
    settle(true);
    EXPECT_EQ(heard, "layer 30") << "the server refuses a lower one";
}
