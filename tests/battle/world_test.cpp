#include "battle/battle_fixture.h"

#include "engine/app/loop.h"
#include "engine/clock.h"

// The whole world of a battle, with all its systems.

TEST_F(BattleTest, ANewBattleKnowsNothingOfTheLastOne) {
    World& battle = battleWorld();
    battle.create(MonsterData{});
    battle.create(WaveComponent{});
    battle.next.send(DroppedItemDataRequest{.type = eDroppedItemType::Bomb});
    battle.next.play();
    battle.next.send(JiGuanCreateRequest{1});
    playerAttribute.entity = battle.create();
    playerAttribute.showShield = true;
    clearBattleWorld();
    battle.next.play();
    EXPECT_EQ(battle.count<MonsterData>() + battle.count<WaveComponent>(), 0u);
    EXPECT_TRUE(battle.find<Buffer<DroppedItemDataRequest>>()->empty());
    EXPECT_TRUE(battle.find<Buffer<JiGuanCreateRequest>>()->empty());
    EXPECT_FALSE(playerAttribute.entity || playerAttribute.showShield);
    EXPECT_TRUE(battle.find<EffectConfigData>() && battle.find<Random>()) << "what every battle needs stays";
}

TEST_F(BattleTest, TicksAreEvenAndAPauseTakesNoTime) {
    Clock::drive(1'700'000'000'000);
    startBattleWorld();
    const auto frame = [](double seconds) {
        const double before = battleWorld().time;
        Loop::frame(seconds);
        return int((battleWorld().time - before) * 60 + 0.5);
    };
    EXPECT_EQ(frame(1 / 60.0), 1);
    EXPECT_EQ(frame(1 / 20.0), 3);
    EXPECT_EQ(frame(1), 5) << "a long halt is not made up for";
    Clock::setTimeScale(0);
    battleWorld().next.create(MagnetPickupData{});
    EXPECT_EQ(frame(1 / 60.0), 0);
    EXPECT_EQ(battleWorld().count<MagnetPickupData>(), 1u) << "but what was asked for happens";
    Clock::setTimeScale(1);
    clearBattleWorld();
}

// Ten seconds among demons that chase the hero, are hit and drop things; what came of it, to the bit.
static std::uint64_t fight(std::uint32_t seed) {
    World world;
    Schedule schedule;
    prepareWorld(world);
    addBattleSystems(schedule);
    playerAttribute = {};
    BossFenceSystem::FenceInfo = {};
    BombBoomSystem::containBoss = false;
    world.one<Random>() = Random(seed);
    world.create(MainCameraData{-4.5f, 4.5f, -10, 10});
    world.create(MapBorderData{-50, 50, 50, -50});
    const Entity actor = world.create(HeroActorData{});
    world.create(EcsPlayerProps{.atk = 10, .hp = 100, .hpMax = 100, .speed = 1, .collectRadius = 3});
    for (int i = 0; i < 200; ++i) {
        const Vec3 place = direction(float(i) * 37) * (2 + float(i) * 0.02f);
        const Entity demon =
            world.make(GeneralHelper::GetEntityFormMonsterID(1100), Transform{place}, RoleAnimationData{});
        MonsterData data{.monsterEntity = demon,
            .moveSpeed = 1,
            .hp = 40,
            .maxHP = 40,
            .damage = 1,
            .pos = place,
            .initScale = 1,
            .monsterType = MonsterKind::Normal,
            .repulse_distance = 1};
        data.DropIds.set(1, i % 5 ? 7 : 12);
        world.add(demon, data);
    }
    std::uint64_t sum = 14695981039346656037u;
    for (int i = 0; i < 600; ++i) {
        const Vec3 way = direction(float(i));
        *world.get<HeroActorData>(actor) = {1, way * 3, way};
        if (i % 5 == 0)
            world.each([&](Entity self, const MonsterData&) {
                if (self.index % 7 == unsigned(i) % 7)
                    world.next.add(self, SkillHitData{.skillDamageInfo = {.damage = 6}, .skillRepulseDistance = 0.5f});
            });
        schedule.tick(world, 1 / 60.0f);
        world.each([&](Entity self, const Transform& place) {
            for (const float part : {place.position.x, place.position.y, place.rotation.w, float(self.index)})
                sum = (sum ^ __builtin_bit_cast(std::uint32_t, part)) * 1099511628211u;
        });
    }
    return sum;
}

TEST_F(BattleTest, TheSameSeedAndInputGiveTheSameBattle) {
    const std::uint64_t first = fight(5);
    EXPECT_EQ(fight(5), first);
    EXPECT_NE(fight(6), first);
}
