/*
 * Follows ice cones from the cast to their last shard: how they fan out, burst, spend their hits,
 * go on to another demon and bring frost cones along. Tests start from the plain row of cones()
 * and change what they need, then compare headings, losses or the number of bullets in flight at
 * chosen moments.
 */
#include "battle/skills/skills_fixture.h"

class IceCones : public SkillsTest {
protected:
    // Cones that fly 6 units in their second and hit once.
    static EcsSkillMo cones(int count, int star = 1) {
        EcsSkillMo row = skill(eSkillType::BingZhui, star);
        row.bullet_num = count;
        row.bullet_speed = 6;
        row.bullet_sustainTime = 1;
        row.bullet_damageTimes = 1;
        // Longer than most of these tests last, so that a single cast is seen.
        row.coolTime = 10;
        return row;
    }
};

TEST_F(IceCones, FanOutTowardsTheNearestDemon) {
    bringStill({6, 0, 0});
    pass(0.1);
    // The demon is due east, at 0 degrees. Odd counts spread evenly around it, 75 apart; even ones
    // are 50 apart with one more on the lower side, so four begin at -100.
    for (const auto& [count, angles] :
        {std::pair(3, std::vector{-75, 0, 75}), {2, {-50, 0}}, {4, {-100, -50, 0, 50}}}) {
        const auto& slot = learn<SkillBingZhuiMo>(cones(count));
        pass(0.06);
        EXPECT_EQ(headings(), angles);
        EXPECT_NEAR(slot.skillCD, 10, 0.1);
        world.destroy(world.entityWith<SkillBingZhuiMo>());
        pass(2);
        EXPECT_EQ(headings(), std::vector<int>{}) << "their time is over";
    }
}

TEST_F(IceCones, BurstIntoShardsFromTheSecondStar) {
    for (const int star : {1, 2}) {
        enter();
        const Entity target = bringStill({2, 0, 0});
        pass(0.1);
        learn<SkillBingZhuiMo>(cones(1, star));
        pass(0.5);
        // The cone is spent on its only hit, so what flies now are shards. Headings are not
        // brought into one turn: 225 is the same way as -135.
        EXPECT_EQ(headings(), star == 1 ? std::vector<int>{} : (std::vector{-225, 0, 225}));
        EXPECT_GE(lost(target), 100);
    }
}

TEST_F(IceCones, ShardsHurtAThirdAndConesAreSpentOnTheirHits) {
    const Entity first = bringStill({2, 0, 0}), second = bringStill({4, 0, 0});
    pass(0.1);
    learn<SkillBingZhuiMo>(cones(1, 2));
    pass(2);
    EXPECT_EQ(lost(second), 33);
    EXPECT_EQ(lost(first), 133) << "shards begin within the demon that was hit";
}

TEST_F(IceCones, TheLastHitGoesToAllWhomItEntersTogether) {
    bringStill({1.5f, 0, 0});
    pass(0.1);
    learn<SkillBingZhuiMo>(cones(1));
    tick();
    // The cone is already on its way east. Without its target, the pair at x = 3 is the first
    // thing it meets, both in the same step.
    world.destroy(world.entityWith<MonsterData>());
    const Entity left = bringStill({3, 0.4f, 0}), right = bringStill({3, -0.4f, 0}), behind = bringStill({5, 0, 0});
    pass(2);
    EXPECT_EQ(lost(left), 100);
    EXPECT_EQ(lost(right), 100);
    EXPECT_EQ(lost(behind), 0);
}

TEST_F(IceCones, FromTheFifthStarAConeGoesOnToTheNextDemon) {
    for (const auto& [star, sentOn] : {std::pair{4, 0}, {5, 133}}) {
        enter();
        bringStill({2, 0, 0});
        // Seen from the first demon it stands at about 99 degrees, away from shards at 0 and 135,
        // so only a cone sent on can hurt it: 100 and a shard's 33.
        const Entity aside = bringStill({1.5f, 3, 0});
        pass(0.1);
        EcsSkillMo row = cones(1, star);
        row.bullet_damageTimes = 3;
        learn<SkillBingZhuiMo>(row);
        pass(2);
        EXPECT_EQ(lost(aside), sentOn) << star << " stars; the new cone bursts into shards as well";
    }
}

TEST_F(IceCones, EveryThirdCastBringsFrostCones) {
    EcsSkillMo frost = cones(2), row = cones(1);
    // In 0.3 seconds cones fly 1.8 units, short of the demon, and are gone before the next cast.
    // Each count is thus one cast: 1, or 1 + 2 frost cones at the third.
    row.bullet_sustainTime = frost.bullet_sustainTime = 0.3f;
    SharedStaticTool::skillInfo[6013001] = frost;
    row.extraSkillId.set(1, 6013001);
    row.emit_number.set(1, 3);
    row.coolTime = 0.5f;
    bringStill({6, 0, 0});
    pass(0.1);
    learn<SkillBingZhuiMo>(row);
    std::vector<std::size_t> seen;
    for (int cast = 0; cast < 4; ++cast) {
        pass(0.1);
        seen.push_back(flying().size());
        pass(0.4);
    }
    EXPECT_EQ(seen, (std::vector<std::size_t>{1, 1, 3, 1}));
}

TEST_F(IceCones, FrostConesFlyEvenWithoutADemonToAimAt) {
    SharedStaticTool::skillInfo[6013001] = cones(1);
    // No cones of its own, so the one found in flight is the frost cone.
    EcsSkillMo row = cones(0);
    row.extraSkillId.set(1, 6013001);
    learn<SkillBingZhuiMo>(row);
    pass(0.5);
    EXPECT_GT(length(flying().at(0).position), 2.5f);
}

TEST_F(IceCones, ADeadHeroCastsNothingAndItsCoolDownStands) {
    bringStill({5, 0, 0});
    pass(0.1);
    auto& slot = learn<SkillBingZhuiMo>(cones(1));
    slot.skillCD = 1;
    world.create(EcsPlayerProps{.hp = 0, .hpMax = 1000, .speed = 1});
    pass(0.05);
    const float left = slot.skillCD;
    // Longer than the second that was left, so a running cooldown would have ended.
    pass(2);
    EXPECT_EQ(slot.skillCD, left);
    world.create(EcsPlayerProps{.hp = 1000, .hpMax = 1000, .speed = 1});
    pass(1.2);
    EXPECT_GT(slot.skillCD, 5);
}
