/*
 * Checks the paths of single bullets by placing monsters where a right path must hit or miss them,
 * then reading their losses and the places and headings of what still flies. Most tests teach the
 * hero a skill and let it cast; those for firecrackers, slowing blades and swords put a bullet
 * straight into the world with shoot(). Distances and waiting times belong together: a change of
 * speed, size or duration in a row moves the moment at which a check holds.
 */
#include "battle/skills/firecrackers.h"
#include "battle/skills/flame_pillars.h"
#include "battle/skills/skills_fixture.h"
#include "battle/skills/slowing_blades.h"
#include "battle/skills/spare_swords.h"
#include "battle/skills/sword_volleys.h"

#include <algorithm>

// The ways that the bullets of single families take.
class Flights : public SkillsTest {
protected:
    void moveHero(Vec3 place) {
        // Hero and camera bounds move together, and the short pass lets the systems take them in.
        // The view is 9 wide and 20 high, so a hero at (40, 30) still has a demon at (40, 38) in
        // sight.
        world.one<HeroActorData>().pos = place;
        world.one<MainCameraData>() = {place.x - 4.5f, place.x + 4.5f, place.y - 10, place.y + 10};
        pass(0.05);
    }

    // Casts a phased cudgel and waits until it has come down. Its first blast is then the only effect that lasts long.
    Vec3 smash(float seconds) {
        EcsSkillMo row = skill(eSkillType::NewJinGuBang);
        row.bullet_sustainTime = seconds;
        learn<SkillNewJGBMo>(row);
        pass(0.1);
        // The limit ends the wait if the cudgel never comes down. Should no lasting effect be
        // found either, the far point (1000, 1000) is returned, which fails the callers' distance
        // checks.
        for (int i = 0; i < 1200 && !flying().empty(); ++i) tick();
        Vec3 found{1000, 1000, 0};
        world.each([&](const EffectDeletData& effect, const Transform& place) {
            if (effect.liveTime > 9) found = place.position;
        });
        return found;
    }

    // A bullet that no skill casts, on its way east from the hero.
    template<class Bullet> Bullet& shoot(Entity original) {
        // Each bullet takes its numbers from the same BaoZhu row, whatever its type. It is aimed
        // before it is copied into the world, and the reference returned is to that copy, so
        // callers can still set a range or scale before time passes.
        Bullet bullet{{bulletOf(skill(eSkillType::BaoZhu), 0, 0, world.one<Random>())}};
        bullet.aim(0);
        return *world.get<Bullet>(world.make(original, parked({}), bullet));
    }
    const SkillConfigData& templates() { return world.one<SkillConfigData>(); }
};

TEST_F(Flights, APhasedCudgelComesDownOnItsLastVictimWithThreeBlastsEachWiderThanTheLast) {
    const Entity victim = bringStill({2, 0, 0});
    pass(0.1);
    EXPECT_LT(distance(smash(1), {2, 0, 0}), 0.01f);
    // The flight has already hurt the victim, so that part is taken off. The others stand 2.5, 5.5
    // and 6.5 units from the blasts and are looked at after 1, 3, 5 and 7 seconds: the second
    // blast reaches the first of them, the third the next, none the last, and the fourth look
    // shows that no blast follows.
    const auto before = lost(victim);
    const Entity near = bringStill({2, 2.5f, 0}), far = bringStill({2, -5.5f, 0}), safe = bringStill({2, 6.5f, 0});
    std::vector<std::vector<std::int64_t>> losses;
    for (int blast = 0; blast < 4; ++blast) {
        pass(blast ? 2 : 1);
        losses.push_back({lost(victim) - before, lost(near), lost(far), lost(safe)});
    }
    EXPECT_EQ(losses, (decltype(losses){{100, 0, 0, 0}, {200, 100, 0, 0}, {300, 200, 100, 0}, {300, 200, 100, 0}}));
}

TEST_F(Flights, APhasedCudgelWithoutAVictimComesDownNearBy) {
    const Vec3 hero{40, 30, 0}, demon{40, 38, 0};
    moveHero(hero);
    EXPECT_LT(distance(smash(1), hero), 1) << "where it is";
    enter();
    moveHero(hero);
    bringStill(demon);
    EXPECT_LT(distance(smash(0.15f), demon), 0.01f) << "on the nearest monster";
}

TEST_F(Flights, APhasedCudgelThatHitsTwoAtOnceRemembersWhomItChased) {
    const Entity chased = bringStill({0, 9, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::NewJinGuBang);
    // The flight ends at about 0.4 seconds. The two monsters are put on both sides of the cudgel
    // at 0.35, so it hits them together just before it comes down, and must still choose the one
    // it chased.
    row.bullet_sustainTime = 0.4f;
    learn<SkillNewJGBMo>(row);
    pass(0.35);
    ASSERT_EQ(lost(chased), 0);
    const Transform cudgel = flying().at(0);
    const Entity one = bringStill(cudgel.position + cudgel.rotation.right() * 0.4f),
                 other = bringStill(cudgel.position - cudgel.rotation.right() * 0.4f);
    pass(0.05);
    ASSERT_EQ(lost(one) + lost(other), 200);
    pass(3);
    EXPECT_GE(lost(chased), 100);
}

TEST_F(Flights, WheelsCircleTheHeroEvenlySpreadAtTwiceTheirSize) {
    EcsSkillMo row = skill(eSkillType::FengHuoLun);
    row.bullet_num = 2;
    row.bullet_speed = 90;
    learn<SkillFengHuoLunMo>(row);
    pass(0.5);
    moveHero({10, 0, 0});
    // With the 0.05 in moveHero() this makes 1.03 seconds, about a quarter turn at 90 degrees a
    // second: the first wheel has gone from east to north, around the hero's new place.
    pass(0.48);
    EXPECT_LT(distance(flying().at(0).position, {10, 2, 0}), 0.1f);
    EXPECT_LT(distance(flying().at(1).position, {10, -2, 0}), 0.1f);
    pass(1.2);
    EXPECT_LT(flying().at(0).scale, 0.7f) << "they shrink away";
    pass(0.4);
    EXPECT_TRUE(flying().empty());
}

TEST_F(Flights, ARingBouncesOffWhomItHits) {
    // The ring goes to and fro between east and west. The one behind stands in line with east, so
    // a ring that flew on through would hurt it.
    const Entity east = bringStill({2, 0, 0}), behind = bringStill({4, 0, 0}), west = bringStill({-2, 0, 0});
    pass(0.1);
    learn<SkillQianKunQuanMo>(skill(eSkillType::QianKunQuan));
    pass(3);
    EXPECT_GE(lost(east), 300);
    EXPECT_GE(lost(west), 300);
    EXPECT_EQ(lost(behind), 0);
}

TEST_F(Flights, ADemonFireWindsOutwardsAndBurstsInTheEnd) {
    EcsSkillMo row = skill(eSkillType::YaoHuYiHuo);
    row.bullet_speed = 180;
    row.bullet_sustainTime = 4;
    const Entity demon = bringStill({2.4f, 0, 0}); // just beyond its way
    learn<SkillYaoHuYiHuoMo>(row);
    pass(1);
    EXPECT_NEAR(length(flying().at(0).position), 0.1f + 0.36f, 0.03f);
    // A single blow in all this time is the burst; touching the demon on the way would have added
    // others.
    EXPECT_EQ(blows(demon, 4), std::vector{40});
}

TEST_F(Flights, FewPillarsFallOnTheNearestMonsterFirstManyGoRoundTheHero) {
    // The hours of a clock around the hero, from the east against its hands; -1 is the monster.
    const auto targets = [&](SkillSlot& slot) {
        // Forces a cast now. The pillars are read while they still wait to fall, and the five
        // seconds at the end clear them away, so that the next call sees only its own.
        slot.skillCD = 0;
        pass(0.05);
        std::vector<std::pair<float, int>> pillars;
        world.each([&](const SkillYHZComponentData& pillar) {
            const bool isOnMonster = distance(pillar.tangetPos, {-2, 0, 0}) < 0.01f;
            EXPECT_TRUE(isOnMonster || std::abs(length(pillar.tangetPos) - 3) < 0.01f);
            // Angles below zero are brought back into 0 to 11: -90 degrees is -3, and -3 + 12
            // gives 9. Pairs sort by delay first, which is the order of falling.
            pillars.push_back(
                {pillar.delayTime, isOnMonster ? -1 : (rounded(angleOf(pillar.tangetPos) / 30) + 12) % 12});
        });
        std::ranges::sort(pillars);
        std::vector<int> hours;
        for (const auto& [delay, hour] : pillars) hours.push_back(hour);
        pass(5);
        return hours;
    };
    const Entity demon = bringStill({-2, 0, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::YanHuoZhu);
    row.bullet_num = 3;
    row.bullet_ejectInterval = 0.1f;
    SkillSlot& slot = learn<SkillYanHuoZhuMo>(row);
    EXPECT_EQ(targets(slot), (std::vector{-1, 1, 2}));
    EXPECT_GE(lost(demon), 400) << "its fire burns twice a second";
    // Four pillars no longer seek the monster. Each cast goes on where the last one stopped, so
    // three casts of four fill the twelve hours.
    slot.skillData.bullet_num = 4;
    EXPECT_EQ(targets(slot), (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(targets(slot), (std::vector{5, 6, 7, 8}));
    EXPECT_EQ(targets(slot), (std::vector{9, 10, 11, 0}));
}

TEST_F(Flights, ABrickIsThrownOneIntervalLateAndShattersAfterItsHits) {
    EcsSkillMo row = skill(eSkillType::QingZhuan);
    row.bullet_ejectInterval = 0.5f;
    row.bullet_damageTimes = 2;
    learn<SkillQingZhuanMo>(row);
    pass(0.45);
    EXPECT_TRUE(flying().empty());
    pass(0.35);
    EXPECT_GT(flying().at(0).position.y, 1);
    // The number is how many bricks are left after each hit. The demon is removed at once, so that
    // the second hit falls on the next one.
    for (const std::size_t left : {1, 0}) {
        const Entity demon = bringStill(flying().at(0).position);
        pass(0.05);
        EXPECT_EQ(lost(demon), 100);
        ASSERT_EQ(flying().size(), left);
        world.destroy(demon);
    }
}

TEST_F(Flights, SealsLeaveEvenlySpreadAndGoThroughEveryone) {
    std::vector<Entity> demons;
    for (const float degrees : {0, 90, 180, 270})
        for (const float away : {3, 5}) demons.push_back(bringStill(direction(degrees) * away));
    const Entity between = bringStill({3, 3, 0});
    EcsSkillMo row = skill(eSkillType::QingZhuan, 6);
    row.bullet_num = 4;
    // Each seal meets two demons in its direction, so one allowed hit would be too few if hits
    // were used up.
    row.bullet_damageTimes = 1;
    learn<SkillQingZhuanMo>(row);
    pass(1);
    for (const Entity demon : demons) EXPECT_EQ(lost(demon), 100);
    EXPECT_EQ(lost(between), 0);
}

TEST_F(Flights, AHomingBladeComesBackToItsMonsterAndFliesStraightInItsLastSecond) {
    const Entity demon = bringStill({0, 2, 0});
    pass(0.1);
    EcsSkillMo row = skill(eSkillType::ZhanLongJue);
    row.bullet_speed = 6;
    row.bullet_sustainTime = 5;
    learn<SkillZhanLongJueMo>(row);
    EXPECT_GE(blows(demon, 4.1).size(), 3u);
    const auto heading = headings();
    const Vec3 from = flying().at(0).position;
    // Ends at 4.9 of the 5 seconds, while the blade still flies. A curve would bring it less far
    // from its start than 0.8 * 6 = 4.8.
    pass(0.8);
    EXPECT_EQ(headings(), heading);
    EXPECT_NEAR(distance(from, flying().at(0).position), 4.8f, 0.01f);
}

TEST_F(Flights, SuperBladesWindOutwardsAsARing) {
    EcsSkillMo row = skill(eSkillType::ZhanLongJue, 6);
    row.bullet_num = 2;
    learn<SkillZhanLongJueMo>(row);
    pass(0.5);
    const auto blades = flying();
    EXPECT_GT(length(blades.at(0).position), 3);
    EXPECT_LT(length(blades.at(0).position + blades.at(1).position), 0.01f) << "on opposite sides";
    const Vec3 way = blades[0].rotation.right();
    pass(0.1);
    EXPECT_NEAR(signedAngle(way, flying()[0].rotation.right()), 30, 0.1f);
}

TEST_F(Flights, AFirecrackerBurstsOnTheFirstItMeets) {
    // The one beside is 1.5 off the path but about 1.6 from the one met, within the burst's 2; the
    // one behind is 3 away from it.
    const Entity met = bringStill({3, 0, 0}), beside = bringStill({2.5f, 1.5f, 0}), behind = bringStill({6, 0, 0});
    shoot<SkillBZComponentData>(templates().BaoZhuEntity).explodeRange = 2;
    EXPECT_EQ(blows(met, 1), std::vector{100});
    EXPECT_EQ(lost(beside), 100);
    EXPECT_EQ(lost(behind), 0);
    EXPECT_TRUE(flying().empty());
}

TEST_F(Flights, ASuperFirecrackerHitsOnItsWayAndBurstsAtItsPoint) {
    // The first stands 3 units from the burst at (5, 0) and is hurt only in passing. Of the
    // others, 1.5 is within the range of 2 and 2.3 is not.
    const Entity passed = bringStill({2, 0, 0}), beside = bringStill({5, 1.5f, 0}), behind = bringStill({7.3f, 0, 0});
    auto& cracker = shoot<SkillBZLV6ComponentData>(templates().BaoZhuLV6Entity);
    cracker.explodeRange = 2;
    cracker.tangetPos = {5, 0, 0};
    EXPECT_EQ(blows(beside, 1.5), std::vector{100});
    EXPECT_EQ(lost(passed), 100);
    EXPECT_EQ(lost(behind), 0);
}

TEST_F(Flights, ASlowingBladeTurnsBackAndHitsAgain) {
    // The first is hit on the way out and on the way back; the second stands beyond the turning
    // point.
    const Entity passed = bringStill({2, 0, 0}), beyond = bringStill({6, 0, 0});
    shoot<SkillZLJComponentData>(templates().ZhanLongJueEntity);
    EXPECT_EQ(blows(passed, 3), (std::vector{100, 100}));
    EXPECT_EQ(lost(beyond), 0);
}

TEST_F(Flights, SwordsOfEveryKindFlyAsFarAsTheirSize) {
    const Entity near = bringStill({3, 0, 0}), far = bringStill({6, 0, 0});
    shoot<NewQYJComponentData>(templates().NewQingYunJianEntity).scale = 4;
    pass(1);
    shoot<NewQYJ2ComponentData>(templates().NewQingYunJianEntity).scale = 4;
    pass(1);
    shoot<NewQYJSuperComponentData>(templates().NewQingYunJianEntity).scale = 4;
    pass(1);
    EXPECT_EQ(lost(near), 300);
    EXPECT_EQ(lost(far), 0);
}
