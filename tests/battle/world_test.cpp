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
