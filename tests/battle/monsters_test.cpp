/*
 * Checks how monsters walk, get pushed, die, burst and suffer buffs, and that a whole battle can
 * be repeated exactly. Each test changes a few fields of a row, loads it with fight, places
 * monsters with bring and lets time pass. The results are then read from the components in the
 * world or from the reports and kills that the fixture has gathered. Many checks come in pairs,
 * one shortly before a change is due and one shortly after, so the lengths of the pauses matter.
 */
#include "battle/monsters_fixture.h"

#include <cmath>

// How monsters move, fall and explode.
class Monsters : public MonstersTest {};

TEST_F(Monsters, ACrowdSurroundsTheHeroWithoutStandingInOneAnother) {
    fight(monster(1));
    // The start distances run from 6 to 10, so all forty have to walk in before the checks below
    // can hold.
    for (int i = 0; i < 40; ++i) bring(1, direction(float(i) * 3) * (6 + float(i % 5)));
    pass(15);
    int sides[4] = {};
    std::vector<Vec3> places;
    world.each([&](const MonsterData&, const Transform& place) {
        // The two comparisons make an index from 0 to 3: x above zero adds 1 and y above zero adds
        // 2, so a monster at (-1, 2) counts for side 2.
        ++sides[(place.position.x > 0) + 2 * (place.position.y > 0)];
        // Only the places visited earlier are in the list, so each pair is compared once and no
        // monster with itself.
        for (const Vec3 other : places) EXPECT_GT(distance(place.position, other), 0.4f);
        EXPECT_LT(length(place.position), 4);
        EXPECT_FLOAT_EQ(place.position.z, place.position.y * 0.0001f) << "who stands lower stands in front";
        places.push_back(place.position);
    });
    for (const int here : sides) EXPECT_GT(here, 3);
}

// The way from the hero to this monster has length zero. Dividing by that length while it walks or
// is pushed would give a NaN, which isfinite catches.
TEST_F(Monsters, WhoStandsExactlyOnTheHeroIsNotLost) {
    fight(monster(1));
    const Entity one = bring(1, playerAttribute.pos);
    pass(0.5);
    hit(one, 1, 1);
    pass(0.5);
    EXPECT_TRUE(std::isfinite(placeOf(one).x) && std::isfinite(placeOf(one).y));
}

TEST_F(Monsters, WhoFallsBehindComesAgainAtTheEdgeOfTheViewButABossStays) {
    fight(monster(1), monster(3, MonsterKind::Boss));
    const Entity one = bring(1, {8, 0, 0}), boss = bring(3, {14, 0, 0});
    // At its speed of 1 a monster walks about 0.05 in this time, so getting from 8 to below 6.6
    // can't be walking.
    pass(0.05);
    EXPECT_LT(std::abs(placeOf(one).x), 6.6f);
    EXPECT_LT(std::abs(placeOf(one).y), 12.1f);
    EXPECT_NEAR(placeOf(boss).x, 14, 0.1f);
}

TEST_F(Monsters, APushSlidesItAwayOnceInAWhileAndStopsAtTheBorder) {
    sm_monster heavy = monster(1);
    heavy.repulse_distance = 2;
    heavy.speed = 2;
    heavy.hp = 100'000;
    fight(heavy);
    struct {
        const char* name;
        Vec3 from;
        float factor, way;
    } const cases[] = {
        {"away", {3, 0, 0}, 1, 2},
        {"towards the hero", {5, 0, 0}, -1, -2},
        {"up to the border", {98.5f, 0, 0}, 1, 1.5f},
    };
    for (const auto& [name, from, factor, way] : cases) {
        // The hero always stands 3 to the west of the monster, so a factor of 1 pushes it along
        // positive x and -1 along negative x. The distance is the factor times 2, except at the
        // border: the map ends at 100, so from 98.5 only 1.5 are left.
        world.one<HeroActorData>().pos = from - Vec3{3, 0, 0};
        pass(0.05);
        const Entity one = bring(1, from);
        hit(one, 1, factor);
        // One tick takes in the blow before the starting point is read.
        tick();
        const float begin = placeOf(one).x;
        pass(0.4);
        const float end = placeOf(one).x;
        EXPECT_NEAR(end - begin, way, 0.15f) << name;
        hit(one, 1, factor);
        pass(0.3);
        EXPECT_LT(placeOf(one).x, end + 0.01f) << name << ": it cannot be pushed again so soon";
        world.destroy(one);
    }
}

TEST_F(Monsters, EveryDeathIsToldOnceAndTheBodyFallsAndGoes) {
    fight(monster(1));
    const Entity one = bring(1, {2, 0, 0});
    hit(one, 1000);
    pass(0.1);
    EXPECT_TRUE(data(one).isDie);
    EXPECT_FALSE(world.has<Body>(one)) << "nobody stumbles over it";
    // This blow strikes a body that is already falling and must not add a second entry to the
    // kills.
    hit(one, 1000);
    pass(0.2);
    EXPECT_TRUE(world.exists(one));
    pass(1.5);
    EXPECT_FALSE(world.exists(one));
    EXPECT_EQ(kills, std::vector{1});
}

TEST_F(Monsters, ARootedOneFallsLikeAnyOtherFromTheFirstPictureOn) {
    fight(monster(1));
    const Entity one = bring(1, {4, 0, 0});
    pass(0.4);
    // The buff outlasts the whole test, so the fall has to play while the monster is still rooted.
    world.add(one, ImmovableBuffData{.liveTime = 9});
    pass(0.1);
    hit(one, 1000);
    pass(0.1);
    EXPECT_EQ(world.get<Look>(one)->playRow, 1);
    // The walk has been playing for half a second by now. An index below 1 shows that the fall
    // began with its own first picture instead of going on from there.
    EXPECT_LT(world.get<Look>(one)->index, 1);
    pass(0.3);
    EXPECT_GT(world.get<Look>(one)->index, 1);
}

TEST_F(Monsters, OneThatNeverWalksCanBePushedAgain) {
    sm_monster stump = monster(1);
    stump.speed = 0;
    fight(stump);
    const Entity one = bring(1, {2, 0, 0});
    for (int i = 0; i < 2; ++i) {
        hit(one, 1, 1);
        pass(0.6);
    }
    // The two pushes move it by about 1 each, from 2 to 4. If the second were refused, it would
    // stay near 3.
    EXPECT_NEAR(placeOf(one).x, 4, 0.3f);
}

TEST_F(Monsters, ABombSwellsAndBurstsUnlessItIsKilledInTime) {
    sm_monster bomb = monster(6, MonsterKind::Exploding);
    bomb.skill = "11020";
    // The bomb is placed at 1.2, inside this range, so its fuse starts without a walk. The checks
    // at 0.9 and 1.2 seconds enclose the moment of the burst.
    bomb.atkRange = 1.5f;
    sm_monster_Skill bang = fan(11020);
    bang.skillType = 6;
    bang.atkRate = 5;
    bang.bullet_explodeRange = 2;
    fight(bomb, bang);
    bring(6, {1.2f, 0, 0});
    pass(0.9);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 0);
    pass(0.3);
    ASSERT_EQ(countReports(eBattleEventType::Hp), 1);
    EXPECT_EQ(reports.back().val, -50);
    EXPECT_EQ(count(6), 0);
    // A bomb that bursts by itself disappears without being told as a kill.
    EXPECT_TRUE(kills.empty());

    reports.clear();
    const Entity second = bring(6, {1.2f, 0, 0});
    pass(0.5);
    // Killed after half a second, before the fuse has burnt down, it counts as a kill and does the
    // hero no harm in the three seconds that follow.
    hit(second, 1000);
    pass(3);
    EXPECT_EQ(countReports(eBattleEventType::Hp), 0);
    EXPECT_EQ(kills, std::vector{6});

    const Entity third = bring(6, {1.2f, 0, 0});
    // The blows fall at 0.3, 0.6 and 0.9 seconds. If any of them restarted the fuse, the bomb
    // would still be there at 1.2.
    for (int i = 0; i < 3; ++i) {
        pass(0.3);
        hit(third, 1);
    }
    pass(0.3);
    EXPECT_FALSE(world.exists(third)) << "blows that it outlives do not put out its fuse";
}

TEST_F(Monsters, TheNearestOneLosesItsLifeBitByBit) {
    fight(monster(1));
    const Entity near = bring(1, {3, 0, 0}), far = bring(1, {5, 0, 0});
    data(near).hp = 25;
    const Entity seeker = world.create(NearMonsterComponent{}, Transform{});
    // The first tick only chooses the target. Each later one takes 20 hit points, so 25 become 5
    // and the next tick finishes the monster.
    tick();
    EXPECT_EQ(world.get<NearMonsterComponent>(seeker)->target, near);
    tick();
    EXPECT_EQ(data(near).hp, 5);
    tick();
    EXPECT_FALSE(world.exists(near));
    EXPECT_EQ(data(far).hp, 100);
}

TEST_F(Monsters, ADeathCanBeShownWithoutABody) {
    fight(monster(1));
    // Pictures that are there already, such as the hero's, must not be counted as the death
    // effect.
    const unsigned before = world.count<Look>();
    world.next.send(MonsterDieEffectRequest{.pos = {1, 1, 0}, .liveTime = 0.5f});
    pass(0.3);
    EXPECT_EQ(world.count<Look>(), before + 1);
    pass(0.4);
    EXPECT_EQ(world.count<Look>(), before);
}

TEST_F(Monsters, BuffsHoldSlowAndBleedUntilTheyRunOut) {
    fight(monster(1));
    const auto afflict = [&](auto buff) {
        const Entity one = bring(1, {4, 0, 0});
        world.add(one, buff);
        return one;
    };
    const Entity rooted = afflict(ImmovableBuffData{.liveTime = 1});
    pass(0.9);
    EXPECT_NEAR(placeOf(rooted).x, 4, 0.05f);
    // By now two seconds have passed, one held and one walking at speed 1, which leads from 4 to
    // 3.
    pass(1.1);
    EXPECT_NEAR(placeOf(rooted).x, 3, 0.1f);
    world.destroy(rooted);

    const Entity slow = afflict(ModerateBuffData{.liveTime = 1, .valPercentage = 0.3f});
    pass(0.5);
    // Thirty percent are taken from the speed of 1, which leaves 0.7 until the buff ends after a
    // second.
    EXPECT_FLOAT_EQ(data(slow).moveSpeed, 0.7f);
    pass(0.6);
    EXPECT_FLOAT_EQ(data(slow).moveSpeed, 1);
    world.destroy(slow);

    const Entity bleeding = afflict(BleedBuffData{.liveTime = 3.5f, .intervalTime = 1, .damagePercentage = 0.4f});
    pass(0.5);
    // Each pulse takes 40 percent of the full 100. The hit points go from 100 to 60 at the start,
    // to 20 after one second, and the pulse after two seconds kills. The two monsters before this
    // one were destroyed, not killed, so the list holds a single entry.
    EXPECT_EQ(data(bleeding).hp, 60) << "it begins at once";
    pass(2);
    EXPECT_EQ(kills, std::vector{1});
}

TEST_F(Monsters, AnAttractedOneIsPulledTowardsTheBullet) {
    fight(monster(1));
    const Entity bullet = world.create(AttractTag{}, Transform{{20, 2, 0}});
    const Entity one = bring(1, {20, 0, 0});
    // The hero stands on the side away from the bullet, so walking would lower y and only the pull
    // can raise it. He also has to be near, or the monster would be moved to the edge of the view.
    world.one<HeroActorData>().pos = {20, -3, 0};
    data(one).buffUnmove = true;
    world.add(one, AttractBuffData{.attractSpeed = 3, .attractRange = 4});
    pass(0.5);
    EXPECT_GT(placeOf(one).y, 0.5f);
    // With the bullet gone, the buff has to remove itself and also give back the monster's freedom
    // to move.
    world.destroy(bullet);
    pass(0.05);
    EXPECT_FALSE(world.has<AttractBuffData>(one));
    EXPECT_FALSE(data(one).buffUnmove);
}

TEST_F(Monsters, TheSameSeedGivesTheSameBattleToTheBit) {
    sm_monster archer = monster(2);
    archer.skill = "10,11";
    archer.atkRange = 5;
    const auto play = [&] {
        fight(monster(1), archer, fan(10, 3), fan(11, 5));
        world.time += 10; // no feedback is left over from before
        WaveComponent wave{.minnum = 40, .maxnum = 60};
        wave.monsterIds.set(1, {1, 50});
        wave.monsterIds.set(2, {2, 50});
        begin(wave, std::vector(60, 2));
        // The sum is a hash in the manner of FNV-1a, taken over whole 32-bit words. Every step
        // depends on the one before, so a change in the order of entities alters it as much as a
        // change in a position.
        std::uint64_t sum = 14695981039346656037u;
        for (int i = 0; i < 600; ++i) {
            tick();
            // Twice a second everyone within 3 of the middle is struck, so that pushes, deaths and
            // freed entities are part of the comparison.
            if (i % 30 == 0)
                world.each([&](Entity self, const MonsterData& one) {
                    if (length(one.pos) < 3) hit(self, 60, 1);
                });
            world.each([&](Entity self, const Transform& place) {
                // The bits of each float are hashed, not a rounded value, so even the smallest
                // drift makes the two runs differ.
                for (const float part : {float(self.index), place.position.x, place.position.y, place.rotation.z})
                    sum = (sum ^ __builtin_bit_cast(std::uint32_t, part)) * 1099511628211u;
            });
        }
        return sum;
    };
    const std::uint64_t first = play();
    EXPECT_GT(kills.size(), 10u);
    EXPECT_EQ(play(), first);
}
