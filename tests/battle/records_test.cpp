/*
 * Checks how table rows become battle records and how these compute their values. Rows are filled
 * in by hand and turned into records with of, and the results are compared without letting any
 * time pass. The examples sit on the edges: full lists, unknown words, limits, and halves that
 * have to be rounded.
 */
#include "battle/battle_fixture.h"

#include "config/rows/monsters.h"
#include "config/rows/skills.h"

TEST_F(BattleTest, ASkillIsReadForItsCaster) {
    sm_skills row;
    row.prime_bullet_speed = 2;
    row.bullet_speed = 3;
    row.buffId = "101:30,102:100";
    row.bullet_hitType = "PassThrough,Repulse";
    EcsSkillMo skill = EcsSkillMo::of(row);
    // The two speeds of the row are multiplied: 2 * 3 = 6.
    EXPECT_EQ(skill.bullet_speed, 6);
    // Both names of the list are combined as flags in one number.
    EXPECT_EQ(int(skill.bullet_hitType), 12);
    // A buff that is there already counts as added. After 103 and 104 all four places are taken,
    // so 105 is refused.
    EXPECT_TRUE(skill.AddBuffId(102, 50));
    EXPECT_EQ(skill.buffPercent, (Int4{30, 100, 0, 0})) << "what it has keeps its chance";
    EXPECT_TRUE(skill.AddBuffId(103, 50) && skill.AddBuffId(104, 50));
    EXPECT_FALSE(skill.AddBuffId(105, 50));
    row.bullet_hitType = "Unknown";
    EXPECT_EQ(EcsSkillMo::of(row).bullet_hitType, EF_BulletHitType::Dispear);
}

TEST_F(BattleTest, MonstersGrowWithTheHeroAndTheWave) {
    MonsterComponent demon{.attack = 7, .hp = 100, .isVarHp = 1, .varHp_Max = 50, .varHp_Min = 1};
    BattleSharedData::gatewave_MonsterRate = {1.5f, 1.5f};
    // The level is held between 1 and 50 before it multiplies: 100 * 50 * 1.5 = 7500 for level 60,
    // and 100 * 1 * 1.5 = 150 for level 0.
    EXPECT_EQ(demon.GetHp(60), 7500);
    EXPECT_EQ(demon.GetHp(0), 150);
    // 7 * 1.5 is 10.5, which becomes 10.
    EXPECT_EQ(demon.GetAtk(999), 10) << "halves go to the even neighbour";
    demon.damageByPercent = 10;
    // Now the attack is a tenth of the given value, without the wave's rate: 99.9 is cut to 99.
    EXPECT_EQ(demon.GetAtk(999), 99);
}

TEST_F(BattleTest, SmallMonstersDropOneThingAndBigOnesAll) {
    allowLogged("配置数据尚未初始化"); // its row needs no tables
    sm_monster row;
    // The 8 has no chance beside it and is not dropped in either case.
    row.droplist = "5:100,6:100,8";
    row.monsterType = MonsterKind::Big;
    EXPECT_EQ(MonsterComponent::of(row).GetDropItems(Random(3)), EcsMonsterDrop::FromList(std::vector{5, 6}));
    row.monsterType = MonsterKind::Normal;
    EXPECT_EQ(MonsterComponent::of(row).GetDropItems(Random(3)), EcsMonsterDrop::FromList(std::vector{5}));
    row.skill = "10051,x,7";
    // A part that is no number becomes 0 and keeps its place, so the 7 stays third.
    EXPECT_EQ(MonsterComponent::of(row).skillIds, (Int4{10051, 0, 7, 0}));
}

TEST_F(BattleTest, BuffsOfAStageAddUpAndStrengthenAMonster) {
    // Added together, the shares double. Attack grows by half, 7 to 10.5 and so 10, hit points go
    // from 5 to 10, speed from 2 to 3, and two shield layers join the one it has.
    const GateBuff_Monster one{1, 0.25f, 0.5f, 0.25f, 0.5f, 1, 2}, both = one + one;
    const MonsterComponent demon = both.Effect({.scale = 1, .attack = 7, .speed = 2, .hp = 5, .shieldLayers = 1});
    EXPECT_EQ(std::tuple(demon.shieldLayers, demon.attack, demon.hp, demon.speed, demon.scale),
        std::tuple(3, 10, 10, 3.0f, 2.0f));
    EXPECT_EQ(std::pair(both.MulMonsterNum_min, both.MulMonsterNum_max), std::pair(2.0f, 4.0f));
}

TEST_F(BattleTest, AHerosValuesCanBeReadInTheLog) {
    EcsPlayerProps{.hp = 70, .hpMax = 100, .speed = 1.5f, .isInvincible = true}.Dump();
    for (const char* words :
        {"Hero :\nplayerId:0\n", "\nhp:70\nhpChange:0\nhpMax:100\n", "\nspeed:1.5\n", "\nisInvincible:1\n"})
        EXPECT_TRUE(wasLogged(words)) << words;
}
