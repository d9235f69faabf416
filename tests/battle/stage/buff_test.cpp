/*
 * Checks how many layers a buff may have, how long it lasts when it comes again, how regeneration
 * keeps its rhythm, and how a duel holds its start until an opponent is found. The tests fill the
 * tables through enter(), act on fighter() or manager(), let pass() run the clock, and compare hit
 * points or the buffs still running.
 */
#include "battle/stage/stage_fixture.h"

#include "battle/world/shared_data.h"

// Buffs for a while, regeneration, and a duel that waits for its opponent.

TEST_F(StageTest, BuffsPileUpAsTheirKindAllows) {
    enter(predicateRow(1, "mulAtk", "0.1"), buffRow(1, "addtive_Max1", 5), buffRow(2, "addtive_Max2", 5),
        buffRow(3, "addtive_Max0", 5));
    std::vector<int> percent;
    // The digit in the kind is the limit of layers, and 0 sets none: three additions of 0.1 give
    // 10, 20 and 30. RemoveBuff() takes the layers away together, so the next buff starts from
    // nothing.
    for (const int id : {1, 2, 3}) {
        for (int i = 0; i < 3; ++i) fighter().AddBuff(id);
        // Half is added before the cut to int, so a sum that comes out as 29.999 percent still
        // counts as 30.
        percent.push_back(int(fighter().dynamicBuffInfo().mulAtk * 100 + 0.5f));
        fighter().RemoveBuff(id);
    }
    EXPECT_EQ(percent, (std::vector{10, 20, 30}));
    fighter().AddBuff(77);
    EXPECT_TRUE(fighter().RunTimeExtraBuffs.empty()) << "there is no such buff";
}

TEST_F(StageTest, ABuffThatComesAgainLastsLongerOrBeginsAnew) {
    struct Case {
        const char* overlap;
        double secondsLeft; // after it came at second 0 and at second 3
    };
    // With a length of 5, addTime ends at second 10, which is 7 after second 3; a fresh start at 3
    // leaves 5. Looking 0.2 seconds before and after that moment catches an error either way.
    for (const Case& c : {Case{"addTime", 7}, {"addtive_Max1", 5}}) {
        SCOPED_TRACE(c.overlap);
        waves = {waveRow(1, "CountSeconds:99")};
        enter(predicateRow(1, "mulAtk", "0.1"), buffRow(1, c.overlap, 5));
        fighter().AddBuff(1);
        pass(3);
        fighter().AddBuff(1);
        pass(c.secondsLeft - 0.2);
        EXPECT_EQ(fighter().RunTimeExtraBuffs.size(), 1u);
        pass(0.4);
        EXPECT_EQ(fighter().RunTimeExtraBuffs.size(), 0u);
        leave();
    }
}

TEST_F(StageTest, ASkillThatRegeneratesHealsInItsRhythm) {
    waves = {waveRow(1, "CountSeconds:99")};
    sm_skills spring = skillRow(7001001, 2);
    spring.predicates = "9";
    // A tenth of 1000 comes every 3 seconds: nothing by 2.5, 200 at 3.5 and 300 at 6.5.
    enter(spring, predicateRow(9, "recoverHpPerSecs", "3", "0.1"));
    manager().SelectOneSkill(7001001);
    fighter().hp = 100;
    pass(2.5);
    EXPECT_EQ(fighter().hp, 100);
    fighter().UpdateEcsPlayerSkills(); // its count goes on
    pass(1);
    EXPECT_EQ(fighter().hp, 200);
    pass(3);
    EXPECT_EQ(fighter().hp, 300);
}

TEST_F(StageTest, ADuelWaitsForItsOpponent) {
    struct : FightServer {
        std::function<void(const Player&)> found;
        void FightSettle(const FightReport&, std::function<void(const ::FightSettle&)>, Failure) override {}
        void GateTowerChallengeRewards(int, int, int, Action, Failure) override {}
        void PassMainTZ(int, int, int, int, Action, Failure) override {}
        void ReliveCost(int, Action, Action) override {}
        void PvPmatchOnePlayer(std::function<void(const Player&)> done, Action) override { found = std::move(done); }
    } server;
    // The stub lives in this function's frame, so current goes back to nullptr before the test
    // returns.
    FightServer::current = &server;
    currentFight.model = E_FightModel::PvP;
    enter();
    takeTold();
    pass(3);
    EXPECT_FALSE(GateManager::startFight());
    server.found(player);
    EXPECT_TRUE(GateManager::startFight());
    EXPECT_EQ(manager().ai_BattleInfo->hp, 100000);
    EXPECT_FALSE(SSR::Exist()) << "a duel is not resumed";
    manager().AddAIHp(-100001);
    pass(2.5);
    EXPECT_FALSE(GateManager::startFight());
    FightServer::current = nullptr;
}

TEST_F(StageTest, AllRegenerationHealsAlsoWhenAHealReleasesASkill) {
    sm_skills spring = skillRow(7001001, 2), rain = skillRow(7002001, 2);
    spring.predicates = "8";
    rain.predicates = "9";
    enter(spring, rain, skillRow(coneId, 1), predicateRow(1, "releaseSkillAfterRecoverHP", "6012001"),
        predicateRow(8, "recoverHpPerSecs", "1", "0.01"), predicateRow(9, "recoverHpPerSecs", "1", "0.1"));
    give(1);
    for (const int id : {7001001, 7002001}) manager().SelectOneSkill(id);
    fighter().hp = 100;
    // Three rounds of 10 and 100 add 330. If the released skill cut a round of healing short, the
    // sum would be lower.
    pass(3.5);
    EXPECT_FLOAT_EQ(fighter().hp, 430);
}

TEST_F(StageTest, ABuffOfAnUnknownKindKeepsOneLayer) {
    enter(predicateRow(1, "mulAtk", "0.1"), buffRow(1, "42", 5));
    for (int i = 0; i < 3; ++i) fighter().AddBuff(1);
    EXPECT_FLOAT_EQ(fighter().dynamicBuffInfo().mulAtk, 0.1f);
    EXPECT_NE(takeLog().find("overlapType 42"), std::string::npos);
}

TEST_F(StageTest, ABuffIsSpentAfterItsEffects) {
    sm_buff spring = buffRow(1, "addtive_Max1", 0);
    spring.effectTimes = 2;
    enter(spring, predicateRow(1, "recoverHpPerSecs", "0.5", "0.1"));
    fighter().hp = 100;
    fighter().AddBuff(1);
    // At a heal of 100 each half second there is time for far more than the three that are
    // counted.
    pass(6);
    EXPECT_EQ(fighter().hp, 400) << "it ends with the effect that is one too many";
    EXPECT_TRUE(fighter().RunTimeExtraBuffs.empty());
}
