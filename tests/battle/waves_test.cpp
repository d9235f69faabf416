#include "battle/monsters_fixture.h"

#include "battle/world/helper.h"
#include "battle/world/monsters/monster_spawn.h"

#include <cmath>

// Waves, their bosses, boxes and events.
class Waves : public MonstersTest {
protected:
    static Fixed16Int2s shares(std::initializer_list<Int2> pairs) {
        Fixed16Int2s all;
        int place = 0;
        for (const Int2 pair : pairs) all.set(++place, pair);
        return all;
    }
    void kill(int id) {
        world.each([&](Entity self, const MonsterData& monster) {
            if (monster.monsterTypeID == id && !monster.isDie) hit(self, 1'000'000);
        });
    }
    std::vector<Vec3> places() {
        std::vector<Vec3> all;
        world.each([&](const MonsterData&, const Transform& place) { all.push_back(place.position); });
        return all;
    }
};

TEST_F(Waves, EachKindIsKeptAtItsShare) {
    fight(monster(1), monster(2), monster(3));
    // A kind that is listed twice keeps its first share; shares that do not divide evenly are rounded down.
    begin({.monsterIds = shares({{1, 60}, {2, 33}, {1, 90}}), .minnum = 10, .maxnum = 10});
    pass(0.3);
    EXPECT_EQ(count(1), 6);
    EXPECT_EQ(count(2), 3);

    kill(2);
    pass(3);
    EXPECT_EQ(count(2), 3) << "the killed ones come again";
    for (const Vec3 place : places()) EXPECT_LT(std::abs(place.x), 7.5f);
}

TEST_F(Waves, BetweenLeastAndMostTheyComeOneByOneFromThePool) {
    fight(monster(1), monster(2));
    begin({.monsterIds = shares({{1, 100}}), .minnum = 3, .maxnum = 6, .frequency = 500}, {2, 2, 0, 2, 2});
    pass(0.4);
    EXPECT_EQ(count(1) + count(2), 3);
    pass(0.5);
    EXPECT_EQ(count(2), 1);
    pass(3);
    EXPECT_EQ(count(2), 2) << "an empty place ends it for this wave";

    begin({.monsterIds = shares({{1, 100}}), .minnum = 3, .maxnum = 6}, {2, 2, 2, 2, 2});
    pass(2);
    EXPECT_EQ(count(1) + count(2), 6) << "the next wave counts the old one's monsters";
}

TEST_F(Waves, RunnersBoxesAndBombsDoNotCount) {
    fight(monster(1), monster(4, MonsterKind::Runner), monster(6, MonsterKind::Exploding));
    for (const int id : {4, 4, 6, 6}) bring(id, {3, 3, 0});
    world.create(WoodBoxWave{.dropId = 11});
    begin({.monsterIds = shares({{1, 100}}), .minnum = 4, .maxnum = 4});
    pass(0.5);
    EXPECT_EQ(count(1), 4);
    EXPECT_EQ(count(MonsterKind::WoodBox), 1);
}

TEST_F(Waves, NobodyComesBeforeTheFightOrAfterTheHeroHasFallen) {
    fight(monster(1));
    BattleSharedData::isFightStarted = false;
    begin({.monsterIds = shares({{1, 100}}), .minnum = 4, .maxnum = 4});
    pass(0.5);
    EXPECT_EQ(count(1), 0);
    BattleSharedData::isFightStarted = true;
    playerAttribute.HP = 0;
    pass(0.5);
    EXPECT_EQ(count(1), 0);
    playerAttribute.HP = 100;
    pass(0.5);
    EXPECT_EQ(count(1), 4);
}

TEST_F(Waves, ABossClosesTheArenaAndHoldsEverybodyElseBack) {
    fight(monster(1), monster(3, MonsterKind::Boss), monster(33, MonsterKind::Boss));
    const WaveComponent wave{
        .monsterIds = shares({{1, 100}}), .minnum = 5, .maxnum = 5, .bossId = 3, .bossId2 = 33, .mechanism = 2};
    begin(wave);
    pass(0.2);
    ASSERT_EQ(count(3), 1);
    EXPECT_TRUE(BossFenceSystem::FenceInfo.bCreate);
    EXPECT_EQ(count<JiGuanData>(), 1) << "the altar that comes with the wave";
    const Entity boss = world.entityWith<HPProgressData>();
    EXPECT_EQ(world.get<Transform>(boss)->scale, 0) << "only the mark of its arrival is seen";
    hit(boss, 50);
    pass(1);
    EXPECT_EQ(data(boss).hp, 100) << "nothing hits it before it is there";
    pass(1);
    EXPECT_EQ(world.get<Transform>(boss)->scale, 1);
    pass(5);
    EXPECT_EQ(count(1) + count(33), 0);

    reports.clear();
    hit(boss, 1000);
    pass(2.5);
    EXPECT_EQ(kills, std::vector{3});
    ASSERT_EQ(countReports(eBattleEventType::BossHp), 2) << "the blow and the end";
    EXPECT_EQ(reports.back().val, -1);
    EXPECT_EQ(count(33), 1) << "the second boss waited for the first";
    EXPECT_EQ(count(1), 0);
}

TEST_F(Waves, ASecondBossHasAFenceOfItsOwnHoweverSoonItComes) {
    for (const int frequency : {1, 16, 17, 500}) {
        fight(monster(3, MonsterKind::Boss), monster(33, MonsterKind::Boss));
        begin({.frequency = frequency, .bossId = 3, .bossId2 = 33});
        pass(3.3);
        kill(3);
        pass(3);
        ASSERT_EQ(count(33), 1) << frequency;
        EXPECT_TRUE(BossFenceSystem::FenceInfo.bCreate) << frequency;
        EXPECT_EQ(count<BossFenceData>(), 60) << frequency;
        pass(3);
        kill(33);
        pass(3);
        EXPECT_FALSE(BossFenceSystem::FenceInfo.bCreate) << frequency;
    }
}

TEST_F(Waves, WhereABossArrivesDependsOnTheMap) {
    struct {
        int map, form;
        Vec3 hero, boss;
        bool hasFence;
    } const cases[] = {
        {1, 0, {5, 8, 0}, {5, 10, 0}, true},
        {2, 0, {5, 8, 0}, {0, 10, 0}, true},
        {3, 0, {5, 8, 0}, {0, 2, 0}, false},
        {4, 0, {5, 8, 0}, {5, 6, 0}, true},
        {5, 2, {5, -3, 0}, {5, 3, 0}, true},
    };
    for (const auto& [map, form, hero, boss, hasFence] : cases) {
        fight(monster(3, MonsterKind::Boss));
        MapCreateSystem::mapTye = map;
        world.one<HeroActorData>().pos = hero;
        pass(0.05);
        begin({.bossId = 3, .isBianshen = form});
        pass(0.1);
        const Vec3 place = placeOf(world.entityWith<HPProgressData>());
        EXPECT_NEAR(place.x, boss.x, 0.01f) << "map " << map;
        EXPECT_NEAR(place.y, boss.y, 0.01f) << "map " << map;
        EXPECT_EQ(BossFenceSystem::FenceInfo.bCreate, hasFence) << "map " << map;
    }
    MapCreateSystem::mapTye = 1;
}

TEST_F(Waves, AFirstFormIsHeldAndMakesRoomForTheSecond) {
    fight(monster(3, MonsterKind::Boss), monster(33, MonsterKind::Boss));
    begin({.bossId = 3, .isBianshen = 1, .BianshenHpPer = 30});
    pass(3.3);
    const Entity first = world.entityWith<HPProgressData>();
    hit(first, 95);
    pass(0.1);
    EXPECT_EQ(data(first).hp, 30);

    begin({.bossId = 33, .isBianshen = 2});
    pass(0.5);
    EXPECT_EQ(count(3), 0);
    EXPECT_EQ(count(33), 1);
    EXPECT_TRUE(kills.empty());
    EXPECT_TRUE(BossFenceSystem::FenceInfo.bCreate) << "the arena stays closed";
    EXPECT_TRUE(MonsterWaveCreateSystem::bBossing);
}

TEST_F(Waves, ARingClosesAroundTheHeroAndAPackComesFromACorner) {
    fight(monster(1), monster(2), monster(4, MonsterKind::Runner));
    WaveEventItem ring{.eventType = En_EventType::FlowerWall, .num = 13, .duration = 4000, .radius = 5};
    ring.monsterIds.set(1, 1);
    ring.monsterIds.set(2, 2);
    world.next.send(ring);
    pass(0.05);
    EXPECT_EQ(count(1), 6);
    EXPECT_EQ(count(2), 6);
    for (const Vec3 place : places()) EXPECT_NEAR(length(place), 5, 0.5f);

    enter();
    WaveEventItem pack{.eventType = En_EventType::WaveComing, .num = 10, .duration = 4000};
    pack.monsterIds.set(1, 4);
    world.next.send(pack);
    pass(0.05);
    ASSERT_EQ(count(4), 10);
    const Vec3 first = places()[0];
    EXPECT_NEAR(std::abs(first.x), 6, 1.2f);
    EXPECT_NEAR(std::abs(first.y), 10, 1.2f);
    pass(4.1);
    EXPECT_EQ(count(4), 0) << "runners are gone when their time is up";
}

TEST_F(Waves, BoxesStandOutOfSightFollowTheHeroAndBreakAtOnce) {
    fight(monster(1));
    world.create(WoodBoxWave{.dropId = 11});
    pass(0.1);
    const Entity box = world.entityWith<MonsterData>();
    const float away = length(placeOf(box));
    EXPECT_TRUE(away >= 12 && away <= 20) << away;

    world.one<HeroActorData>().pos = {80, 0, 0};
    pass(0.1);
    EXPECT_LT(distance(placeOf(box), playerAttribute.pos), 20.1f);
    hit(box, 1);
    pass(0.1);
    EXPECT_FALSE(world.exists(box));
    EXPECT_EQ(kills, std::vector{int(MonsterKind::WoodBox)});

    BattleSharedData::GameMode = E_FightModel::WorldBoss;
    world.create(WoodBoxWave{.dropId = 11});
    pass(0.1);
    EXPECT_EQ(count<MonsterData>() + count<WoodBoxWave>(), 0);
}

TEST_F(Waves, NoCrowdCarriesABoxAway) {
    fight(monster(1));
    world.create(WoodBoxWave{.dropId = 11});
    pass(0.1);
    const Entity box = world.entityWith<MonsterData>();
    world.get<Transform>(box)->position = {3, 0, 0};
    for (int i = 0; i < 20; ++i) bring(1, {4 + 0.1f * float(i), 0.1f * float(i % 5 - 2), 0});
    pass(4);
    EXPECT_EQ(placeOf(box).xy(), (Vec2{3, 0}));
}

TEST_F(Waves, WhatABossWearsGrowsWithIt) {
    sm_monster boss = monster(3, MonsterKind::Boss), small = monster(1);
    boss.displayEffect = small.displayEffect = "LeiJia";
    boss.scale = small.scale = 2.5f;
    fight(boss, small);
    begin({.bossId = 3});
    pass(0.2);
    const auto worn = [&](Entity one) { return world.get<Transform>(world.get<Family>(one)->firstChild)->scale; };
    EXPECT_EQ(worn(world.entityWith<HPProgressData>()), 2.5f);
    EXPECT_EQ(worn(bring(1, {3, 0, 0})), 1);
}

TEST_F(Waves, NoTableBringsMoreThanTheFieldHolds) {
    fight(monster(1));
    begin({.monsterIds = shares({{1, 100}}), .minnum = 77'777'777, .maxnum = 77'777'777});
    WaveEventItem ring{.eventType = En_EventType::FlowerWall, .num = 77'777'777, .radius = 5};
    ring.monsterIds.set(1, 1);
    pass(0.05);
    world.next.send(ring);
    pass(0.15);
    EXPECT_GT(count(1), 3000);
    EXPECT_EQ(roomForMonsters(world), 0);
}
