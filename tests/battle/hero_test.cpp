#include "battle/battle_fixture.h"

#include "battle/world/monsters/monster_skills.h"

TEST_F(BattleTest, TheHeroFollowsItsObjectWithinTheMap) {
    HeroActorData& actor = *world.find<HeroActorData>();
    actor = {1, {3.5f, 10, 0}, {1, 0, 0}};
    tick();
    EXPECT_EQ(playerAttribute.pos.xy(), (Vec2{3.5f, 10}));
    EXPECT_FLOAT_EQ(playerAttribute.pos.z, 0.001f) << "who stands lower stands in front";
    EXPECT_EQ(playerAttribute.roleState, eRoleState::Move);
    actor = {0, {50, -50, 0}, {}};
    tick();
    EXPECT_EQ(playerAttribute.pos.xy(), (Vec2{20, -20}));
    EXPECT_EQ(playerAttribute.roleState, eRoleState::Idle);
}

TEST_F(BattleTest, AHeroWithoutHitPointsFallsAndCanRiseAgain) {
    EcsPlayerProps dead = strong();
    dead.hp = 0;
    props(dead);
    tick(2);
    EXPECT_EQ(world.find<HeroActorData>()->state, 3);
    EXPECT_EQ(playerAttribute.roleState, eRoleState::Dead);
    EcsPlayerProps risen = strong();
    risen.isReliveIng = true;
    props(risen);
    tick(2);
    EXPECT_EQ(world.find<HeroActorData>()->state, 0);
    EXPECT_EQ(world.count<EffectDeletData>(), 1u) << "a light shows where it rises";
}

TEST_F(BattleTest, ATouchHurtsAtMostEveryTwoThirdsOfASecond) {
    pass(0.5f);
    monster({.hp = 10, .damage = 30}, {0.3f, 0, 0});
    pass(1.5f);
    tick();
    EXPECT_EQ(heard(), "hp -30; hp -30; hp -30; ");
    EXPECT_TRUE(PlayerMoveSystem::playerBehit);
}

TEST_F(BattleTest, AShieldTakesOneBlowAndProtectsForAMoment) {
    EcsPlayerProps shielded = strong();
    shielded.sheildLayer = 1;
    shielded.sheildProtectTime = 1;
    props(shielded);
    tick(3);
    const Entity shield = playerAttribute.shieldEntity;
    EXPECT_TRUE(world.exists(shield));
    monster({.hp = 10, .damage = 30}, {0.3f, 0, 0});
    pass(1);
    EXPECT_EQ(heard(), "");
    EXPECT_FALSE(world.exists(shield));
    pass(0.2f);
    EXPECT_EQ(heard(), "hp -30; ");
}

TEST_F(BattleTest, ALayerOfAShieldTakesAWholeBite) {
    EcsPlayerProps shielded = strong();
    shielded.sheildLayer = 1;
    props(shielded);
    pass(0.5f);
    monster({.hp = 10, .damage = 30}, {0.3f, 0, 0});
    pass(0.6f);
    EXPECT_EQ(heard(), "");
    pass(0.2f);
    EXPECT_EQ(heard(), "hp -30; ");
}

TEST_F(BattleTest, OnceInALifeADeadlyBlowIsPutOff) {
    EcsPlayerProps tough = strong();
    tough.extraInvincibleOnDeath = 1;
    tough.hp = 40;
    props(tough);
    tick(2);
    monster({.hp = 10, .damage = 60}, {0.3f, 0, 0});
    pass(0.9f);
    EXPECT_EQ(heard(), "");
    pass(0.3f);
    EXPECT_EQ(heard(), "hp -60; ");
}

TEST_F(BattleTest, ABulletHurtsAsOftenAsItMayAndVanishes) {
    MonsterBulletData shot{.damage = 5, .attackCount = 1};
    shot.ecsMonsterSkill.bullet_hitType = EF_BulletHitType::Dispear;
    const Entity bullet = world.make(GeneralHelper::GetSkillEntity(0), Transform{}, shot);
    shot.attackCount = 0;
    const Entity spent = world.make(GeneralHelper::GetSkillEntity(0), Transform{}, shot);
    tick(3);
    EXPECT_EQ(heard(), "hp -5; ");
    EXPECT_FALSE(world.exists(bullet));
    EXPECT_FALSE(world.exists(spent));
}

TEST_F(BattleTest, TheNextFightStartsWithoutTheLastOnesShield) {
    EcsPlayerProps shielded = strong();
    shielded.sheildLayer = 2;
    shielded.isInvincible = true;
    props(shielded);
    tick(2);
    world.create(PlayerDeleteData{});
    tick(2);
    EXPECT_FALSE(playerAttribute.entity || playerAttribute.showShield || playerAttribute.isInvincible);
    EXPECT_EQ(world.count<PlayerData>(), 0u);
    props(strong());
    tick();
    props(shielded);
    tick(2);
    EXPECT_TRUE(world.exists(playerAttribute.shieldEntity));
}

TEST_F(BattleTest, SkillsAimAtTheNearestAndOfEqualOnesAtTheFirst) {
    monster({.hp = 1}, {3, 0, 0});
    const Entity first = monster({.hp = 1}, {0, 2, 0});
    monster({.hp = 1}, {0, -2, 0});
    tick();
    EXPECT_EQ(playerAttribute.nearMonsterInfo.entity, first);
    EXPECT_EQ(playerAttribute.nearMonsterInfo.dir, (Vec3{0, 1, 0}));
    EXPECT_FLOAT_EQ(playerAttribute.nearMonsterInfo.dis, 2);
}
