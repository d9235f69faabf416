#include "battle/battle_fixture.h"

using Type = eDroppedItemType;

TEST_F(BattleTest, EquipmentComesInABagAndSmallThingsFallWhereTheyAre) {
    MonsterData demon{.pos = {5, 5, 0}};
    for (int i = 1; const int id : {7, 7, 1500}) demon.DropIds.set(i++, id);
    dropItems(world.next, demon);
    tick(2);
    EXPECT_EQ(items(), (std::vector{7, 7, 201}));
    pass(0.6f);
    world.each([&](const DroppedItemData& item, const Transform& place) {
        const float away = distance(place.position.xy(), Vec2{5, 5});
        EXPECT_LE(away, item.itemType == Type::WeaponBag ? 0.61f : 0.001f);
        EXPECT_EQ(item.value, item.itemType == Type::WeaponBag ? 1500 : 0);
    });
}

TEST_F(BattleTest, GoldFliesToTheHeroFromFartherThanABomb) {
    playerAttribute.defaultCollectRadius = 1;
    playerAttribute.collectRadius = 3;
    world.create(Transform{{2, 0, 0}}, DroppedItemData{.itemType = Type::Gold1, .value = 5});
    world.create(Transform{{0, 1, 0}}, DroppedItemData{.itemType = Type::Bomb});
    pass(2);
    EXPECT_EQ(heard(), "gold 5; ");
    EXPECT_EQ(items(), std::vector{int(Type::Bomb)});
}

TEST_F(BattleTest, WhatIsInReachAlsoCatchesUpWithAHeroWhoRuns) {
    EcsPlayerProps fast = strong();
    fast.speed = 1.8f;
    props(fast);
    tick(2);
    for (int i = 0; i < 5; ++i)
        world.create(Transform{{-0.9f, float(i) * 0.4f - 0.8f, 0}},
            DroppedItemData{.itemType = i ? Type::Gold1 : Type::ChickenLeg, .value = 5});
    playerAttribute.defaultCollectRadius = playerAttribute.collectRadius = 2;
    for (int i = 0; i < 80; ++i) {
        world.one<HeroActorData>().pos.x += playerAttribute.MoveSpeed / 60;
        tick();
    }
    EXPECT_TRUE(items().empty());
}

TEST_F(BattleTest, AMagnetCallsAllGoldAndGemsHoweverFar) {
    world.create(Transform{{15, 0, 0}}, DroppedItemData{.itemType = Type::ExpGem1, .value = 3});
    world.create(Transform{{0, 15, 0}}, DroppedItemData{.itemType = Type::ChickenLeg});
    world.create(Transform{}, DroppedItemData{.itemType = Type::Magnet});
    pass(2);
    EXPECT_EQ(heard(), "exp 3; ");
    EXPECT_EQ(items(), std::vector{int(Type::ChickenLeg)});
}

TEST_F(BattleTest, OnlyWhatABossOfTheStoryLeavesBehindComesToTheHero) {
    const auto gains = [&](int monsterType, E_FightModel model) {
        BattleSharedData::GameMode = model;
        MonsterData dead{.pos = {5, 5, 0}, .monsterType = monsterType};
        for (int i = 1; const Type type : {Type::GoldBox, Type::BlueprintBag}) dead.DropIds.set(i++, int(type));
        dropItems(world.next, dead);
        pass(2); // until the result
        return heard();
    };
    EXPECT_EQ(gains(MonsterKind::Big, E_FightModel::MainPlot), "");
    EXPECT_EQ(gains(MonsterKind::Boss, E_FightModel::MainChallenge), "");
    EXPECT_EQ(gains(MonsterKind::Boss, E_FightModel::MainPlot), "got 1 x 102; got 1 x 301; ");
}

TEST_F(BattleTest, ABombKillsSmallAndBigOnesAndSparesBossesAndBoxes) {
    const Entity small = monster({.hp = 5, .DropId = 8}), big = monster({.hp = 5, .monsterType = MonsterKind::Big});
    const Entity boss = monster({.hp = 5, .monsterType = MonsterKind::Boss});
    const Entity box = monster({.hp = 1, .monsterType = MonsterKind::WoodBox});
    world.create(Transform{}, DroppedItemData{.itemType = Type::Bomb});
    tick(4);
    EXPECT_EQ(heard(), "got 1 x 12; ");
    EXPECT_TRUE(at(small).isDie && at(big).isDie);
    EXPECT_TRUE(at(boss).hp == 5 && at(box).hp == 1);
    EXPECT_EQ(items(), std::vector{8});
    EXPECT_EQ(world.count<BombItemData>(), 0u);
}

TEST_F(BattleTest, SomeStagesLetGemsRainAgainAndAgain) {
    EcsGateEvent rain = EcsGateEvent::Parse("1:3,5,4,10,7");
    EXPECT_EQ(rain.EventType, 1);
    EXPECT_EQ(EcsGateEvent::Parse("abc:1").EventType, 0);
    playerAttribute.collectRadius = 0;
    world.create(rain);
    pass(2.9f);
    EXPECT_TRUE(items().empty());
    pass(0.2f);
    EXPECT_EQ(items(), std::vector(10, 7));
    pass(5);
    EXPECT_EQ(items().size(), 20u);
}

TEST_F(BattleTest, AFenceStandsAroundTheBossAndTurnsIntoGems) {
    world.next.send(BossFenceRequest{{1, 2, 0}, 1, 7});
    tick();
    world.next.send(BossFenceRequest{{0, 0, 0}, 1, 3});
    tick();
    EXPECT_EQ(world.count<BossFenceData>(), 60u) << "the next one waits";
    EXPECT_EQ(BossFenceSystem::FenceInfo.clamp({50, -50, 1}), (Vec3{8, -5, 1}));
    world.create(BossFenceDeleteData{});
    tick(3);
    EXPECT_EQ(items(), std::vector(60, int(Type::ExpGem1)));
    EXPECT_EQ(world.count<BossFenceData>(), 28u);
}

TEST_F(BattleTest, AMapBeginsWithABoxAndGemsOnlyInTheStory) {
    EcsMapInfo map;
    map.hasGoldBox = map.hasSpreadCash = true;
    BattleSharedData::GameMode = E_FightModel::Tower;
    world.create(map);
    tick(3);
    EXPECT_TRUE(items().empty());
    BattleSharedData::GameMode = E_FightModel::MainPlot;
    world.create(map);
    tick(3);
    EXPECT_EQ(items().size(), 21u);
    EXPECT_EQ(world.count<EcsMapInfo>(), 0u);
}
