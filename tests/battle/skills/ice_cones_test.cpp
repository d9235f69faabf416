#include "battle/skills/skill_fixture.h"

TEST_F(SkillTest, ConesFanOutTowardsTheNearestDemon) {
    monster({.hp = 1000}, {6, 0, 0});
    tick();
    for (const auto& [count, angles] :
        {std::pair(3, std::vector{-75, 0, 75}), {2, {-50, 0}}, {4, {-100, -50, 0, 50}}}) {
        const auto& slot = hold<SkillBingZhuiMo>(skill(count));
        tick(4);
        EXPECT_EQ(headings(), angles);
        EXPECT_NEAR(slot.skillCD, 10, 0.1);
        world.destroy(world.entityWith<SkillBingZhuiMo>());
        pass(2);
        EXPECT_EQ(headings(), std::vector<int>{}) << "their time is over";
    }
}

TEST_F(SkillTest, ConesBurstIntoShardsFromTheSecondStar) {
    for (const int star : {1, 2}) {
        const Entity target = monster({.hp = 1000}, {2, 0, 0});
        tick();
        hold<SkillBingZhuiMo>(skill(1, star));
        pass(0.5);
        EXPECT_EQ(headings(), star == 1 ? std::vector<int>{} : (std::vector{-225, 0, 225}));
        EXPECT_GE(lost(target), 100);
        world.destroy(target);
        world.destroy(world.entityWith<SkillBingZhuiMo>());
        pass(2);
    }
}

TEST_F(SkillTest, ShardsHurtAThirdAndConesAreSpentOnTheirHits) {
    const Entity first = monster({.hp = 1000}, {2, 0, 0}), second = monster({.hp = 1000}, {4, 0, 0});
    tick();
    hold<SkillBingZhuiMo>(skill(1, 2));
    pass(2);
    EXPECT_EQ(lost(second), 33);
    EXPECT_EQ(lost(first), 133) << "shards begin within the demon that was hit";
}

TEST_F(SkillTest, EveryThirdCastBringsFrostCones) {
    EcsSkillMo frost = skill(2), cones = skill(1);
    cones.bullet_sustainTime = frost.bullet_sustainTime = 0.3f;
    SharedStaticTool::skillInfo[6013001] = frost;
    cones.extraSkillId.set(1, 6013001);
    cones.emit_number.set(1, 3);
    cones.coolTime = 0.5f;
    monster({.hp = 1000}, {9, 0, 0});
    tick();
    hold<SkillBingZhuiMo>(cones);
    std::vector<std::size_t> flying;
    for (int cast = 0; cast < 4; ++cast) {
        tick(4);
        flying.push_back(headings().size());
        tick(26);
    }
    EXPECT_EQ(flying, (std::vector<std::size_t>{1, 1, 3, 1}));
}

TEST_F(SkillTest, ADeadHeroCastsNothingAndItsCoolDownStands) {
    monster({.hp = 1000});
    tick();
    auto& slot = hold<SkillBingZhuiMo>(skill(1));
    slot.skillCD = 1;
    EcsPlayerProps dead = strong();
    dead.hp = 0;
    props(dead);
    tick(3);
    const float left = slot.skillCD;
    pass(2);
    EXPECT_EQ(slot.skillCD, left);
    props(strong());
    pass(1.2);
    EXPECT_GT(slot.skillCD, 5);
}
