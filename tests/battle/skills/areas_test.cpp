/*
 * Checks damage that belongs to a place: explosions, a burning field and a single push. The
 * components are put into the world directly, without a skill that casts them, so a test controls
 * every field. Small damage numbers let the loss of a monster be read as a count of blows.
 */
#include "battle/skills/skills_fixture.h"

class Areas : public SkillsTest {
protected:
    Entity blast(SkillBoomComponentData boom) {
        // The damage is odd, so a halved blow also shows the rounding: 3.5 becomes 3.
        boom.damageInfo = {.damage = 7, .bossDamage = 7};
        return world.create(Transform{}, boom);
    }
};

TEST_F(Areas, AnExplosionReachesItsRangeAndFadesInTheOuterHalf) {
    struct {
        float away;
        // The range is 2 and its edge still counts, while 2.01 is outside. With fading, exactly
        // half the range still gets the full 7, and beyond it 3.
        int lost, lostFading;
    } const cases[] = {{1, 7, 7}, {1.5f, 7, 3}, {2, 7, 3}, {2.01f, 0, 0}};
    for (const bool fades : {false, true})
        for (const auto& [away, plain, fading] : cases) {
            enter();
            const Entity demon = bringStill({0, away, 0});
            pass(0.1);
            // The monster is put back exactly, because a tiny shift would decide between 2 and
            // 2.01.
            data(demon).pos = {0, away, 0};
            blast({.explodeRange = 2, .explosionDecay = fades});
            tick();
            tick();
            EXPECT_EQ(lost(demon), fades ? fading : plain) << away;
        }
}

TEST_F(Areas, AnExplosionStrikesAsOftenAsItSaysAndWaitsForMonsters) {
    const Entity boom = blast({.explodeRange = 5, .hitNum = 3, .hitInterval = 0.5f, .hitIntervalTime = 0});
    const Entity short1 = blast({.explodeRange = 5, .isDestroy = true, .hitInterval = 0.5f, .hitIntervalTime = 0});
    // This is longer than the interval, yet nothing runs down while there is no monster to strike.
    pass(1);
    EXPECT_EQ(world.get<SkillBoomComponentData>(boom)->hitIntervalTime, 0);
    EXPECT_TRUE(world.exists(short1));
    const Entity demon = bringStill({1, 0, 0});
    std::vector<std::int64_t> blows;
    for (int i = 0; i < 4; ++i) {
        pass(0.53);
        blows.push_back(lost(demon) / 7);
    }
    // The explosion stops after its third blow. A first value of 1 also shows that the short one
    // beside it added nothing.
    EXPECT_EQ(blows, (std::vector<std::int64_t>{1, 2, 3, 3}));
    EXPECT_FALSE(world.exists(short1)) << "one that lives for a tick may go before it strikes";
}

TEST_F(Areas, AFireBurnsWhoComesAndWhoStays) {
    const Entity demon = bringStill({3, 0, 0});
    pass(0.1);
    SkillTrapComponentData fire{.liveTime = 3.5f, .damageInfo = {.damage = 1}, .interval = 1, .scale = 1};
    fire.speed = 50;
    fire.isBig = true;
    const Entity burning = world.make(world.one<EffectConfigData>().YanHuoZhuBoomEntity, Transform{}, fire);
    pass(0.9);
    EXPECT_EQ(lost(demon), 0);
    // The fire moves onto the monster just before its pulse after one second, so both blows fall
    // within the next 0.2 seconds. The pulses after two and three seconds bring the sum to 4.
    world.get<Transform>(burning)->position = {3, 0, 0};
    pass(0.2);
    EXPECT_EQ(lost(demon), 2) << "once for coming in, once with the pulse that all share";
    pass(2);
    EXPECT_EQ(lost(demon), 4);
    EXPECT_NEAR(world.get<Transform>(burning)->scale, 2, 0.01f);
    pass(1);
    EXPECT_FALSE(world.exists(burning));
}

TEST_F(Areas, ABodyIsPushedOnce) {
    const Entity body = world.create(Transform{}, Motion{}, ApplyForceComponentData{{3, -4, 0}});
    tick();
    // The velocity is read and set to zero in one go, so a second push would show after the next
    // tick.
    EXPECT_EQ(std::exchange(world.get<Motion>(body)->velocity, {}), (Vec3{3, -4, 0}));
    tick();
    EXPECT_EQ(world.get<Motion>(body)->velocity, Vec3{});
}
