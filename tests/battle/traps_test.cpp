#include "battle/monsters_fixture.h"

// Traps charge under the hero's feet.
class Traps : public MonstersTest {
protected:
    Entity trap(int type) {
        fight(monster(1));
        world.next.send(JiGuanCreateRequest{type});
        pass(0.05);
        const Entity made = world.entityWith<JiGuanData>();
        stand(made, true);
        return made;
    }
    void stand(Entity place, bool on) {
        world.one<HeroActorData>().pos = placeOf(place) + Vec3{on ? 0.0f : 5.0f, 0, 0};
    }
};

TEST_F(Traps, AMinePaysWhenItIsFullAndLosesItsChargeWhileNobodyStandsThere) {
    const Entity mine = trap(3);
    pass(1.5);
    stand(mine, false);
    pass(1);
    stand(mine, true);
    pass(1.3);
    EXPECT_TRUE(reports.empty());
    pass(0.5);
    ASSERT_EQ(countReports(eBattleEventType::Gold), 1);
    EXPECT_EQ(reports.back().val, 100);
    pass(2.2);
    EXPECT_EQ(countReports(eBattleEventType::Gold), 2) << "it pays again and again";
}

TEST_F(Traps, AnAltarGivesAChickenLeg) {
    trap(2);
    pass(2.3);
    ASSERT_EQ(countReports(eBattleEventType::GetItem), 1);
    EXPECT_EQ(reports.back().val, 13);
}

TEST_F(Traps, FlamesBurnMonstersForAWhileAndGo) {
    const Entity flames = trap(1);
    pass(1);
    playerAttribute.damage = 3;
    const Entity one = bring(1, placeOf(flames) + Vec3{1, 0, 0});
    data(one).waitTime = 0;
    pass(0.8);
    EXPECT_EQ(data(one).hp, 100);
    pass(0.8);
    EXPECT_LT(data(one).hp, 100);
    EXPECT_EQ(data(one).hp % 30, 10) << "ten times the hero's attack each time";
    pass(4);
    EXPECT_EQ(count<JiGuanData>() + count<JiGuanProgressData>() + count<PenHuoJiGuanData>(), 0);
}

TEST_F(Traps, ThePortalStandsFarAwayAndLeadsToTheLastWaveButNotPastABoss) {
    fight(monster(1));
    world.create(EcsMapInfo{});
    pass(0.1);
    const Entity portal = world.entityWith<EndWaveJiGuanTag>();
    ASSERT_TRUE(world.exists(portal));
    EXPECT_GT(length(placeOf(portal)), 55);
    stand(portal, true);
    MonsterWaveCreateSystem::bBossing = true;
    pass(3);
    EXPECT_EQ(countReports(eBattleEventType::ToEndWave), 0);
    MonsterWaveCreateSystem::bBossing = false;
    pass(2.3);
    EXPECT_EQ(countReports(eBattleEventType::ToEndWave), 1);
    EXPECT_FALSE(world.exists(portal));
}

TEST_F(Traps, NoPortalSkipsLayersOfTheTower) {
    fight(monster(1));
    BattleSharedData::GameMode = E_FightModel::Tower;
    world.create(EcsMapInfo{});
    pass(0.1);
    EXPECT_EQ(count<EndWaveJiGuanTag>(), 0);
}

TEST_F(Traps, OneThatChargesByItselfWaitsForTheHeroWhenItIsFull) {
    const Entity mine = trap(3);
    world.get<JiGuanData>(mine)->enterRange = false;
    stand(mine, false);
    pass(1.9);
    EXPECT_FALSE(world.find<JiGuanProgressData>()->bOpen);
    pass(1);
    EXPECT_TRUE(world.find<JiGuanProgressData>()->bOpen);
    EXPECT_TRUE(reports.empty());
    stand(mine, true);
    pass(0.2);
    EXPECT_EQ(countReports(eBattleEventType::Gold), 1);
}
