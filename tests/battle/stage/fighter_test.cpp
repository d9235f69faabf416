/*
 * Drives one hero through experience, kills, gold, blows, death and learned skills, and checks the
 * numbers that come out. A test builds its tables with enter(), changes the hero through give(),
 * SelectOneSkill() or by writing to fighter(), and reads the result from the manager, the fighter
 * or the battle world. News sent through BattleEventAcceptor needs frames before it counts, so
 * pass() follows it, while direct calls on the manager are checked at once. Skills written into
 * the fighter by hand reach SharedStaticTool::skillInfo through UpdateEcsPlayerSkills().
 */
#include "battle/stage/stage_fixture.h"

#include "battle/skills/slots.h"
#include "battle/world/battle_world.h"
#include "battle/world/hero/hero.h"
#include "battle/world/shared_data.h"
#include "battle/world/static_tool.h"
#include "engine/world/world.h"

// What befalls the hero and what it gains.

TEST_F(StageTest, EachLevelAsksForASkillAndExperienceWaits) {
    // The last number of a row is the total at which its level ends: 10 leads to level 2, 25 to
    // level 3, 45 to level 4.
    enter(levelRow(1, 10), levelRow(2, 25), levelRow(3, 45), levelRow(4, 99));
    takeTold();
    // From here the screen keeps the callbacks in screen.asked, so the test decides when a skill
    // counts as picked.
    screen.waits = true;
    const auto earn = [](int exp) {
        BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::Exp, exp, 0);
        pass(0.35);
    };
    earn(5);
    EXPECT_EQ(takeTold(), "exp 5; ");
    // 5 + 25 = 30 passes both 10 and 25. The hero is asked twice, and both questions already name
    // the level reached in the end, 3.
    earn(25);
    EXPECT_EQ(takeTold(), "level 3; level 3; ");
    EXPECT_EQ(fighter().ExpNum, 30);
    EXPECT_TRUE(manager().isDealingEXp);
    screen.asked[0]();
    // One answer of two is not enough: isDealingEXp holds until the last question is answered.
    EXPECT_TRUE(manager().isDealingEXp);
    screen.asked[1]();
    earn(3);
    EXPECT_EQ(takeTold(), "exp 3; ");
    // The total is 33, which is 8 beyond the 25 that opened level 3; measured against the 10 that
    // levelRow() writes into the row, that is 0.8.
    EXPECT_FLOAT_EQ(manager().curExpPercent(), 0.8f);
}

TEST_F(StageTest, NewsIsAddedUp) {
    enter();
    for (int i = 0; i < 2; ++i) {
        // The same news comes twice before a frame runs, so the sums prove that a later report
        // does not replace an earlier one: 2 + 2 kills, 1 + 1 boxes, 3 + 3 gold and 1000 - 20 hit
        // points.
        BattleEventAcceptor::ReceiveECSKillMonster(1001, 2, 6012, false, 0);
        BattleEventAcceptor::ReceiveECSKillMonster(101, 1, 6012, false, 0);
        BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::Gold, 3, 0);
        BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::Hp, -10, 0);
    }
    pass(0.35);
    EXPECT_EQ(manager().GetMonsterNum(), 4);
    EXPECT_EQ(fighter().destroyWoodBoxNum, 2) << "boxes are no kills";
    EXPECT_EQ(manager().GetGold(), 6);
    EXPECT_EQ(fighter().hp, 980);
}

TEST_F(StageTest, AGoldBonusRaisesEachFind) {
    // wornTreasure() also puts the treasure on the player. Arguments are evaluated before enter()
    // runs, so the hero already wears it when the fight begins.
    enter(predicateRow(1, "mulGoldGain", "0.5"), wornTreasure("1"));
    manager().AddGold(3);
    // 3 * 1.5 = 4.5 becomes 4 and 5 * 1.5 = 7.5 becomes 8. Each find is rounded by itself before
    // it is added.
    EXPECT_EQ(manager().GetGold(), 4) << "halves go to the even neighbour";
    manager().AddGold(5);
    EXPECT_EQ(manager().GetGold(), 4 + 8);
}

TEST_F(StageTest, ArmourTurnsNoBlowIntoAHeal) {
    enter(predicateRow(1, "mulDecDamageWhenNoBoss", "0.2"), predicateRow(2, "mulDecDamageWhenNoBoss", "3"));
    // Hit points are refilled before every blow, so the losses are independent of each other.
    const auto lost = [](float blow) {
        fighter().hp = 1000;
        manager().AddHp(-blow);
        return 1000 - fighter().hp;
    };
    EXPECT_EQ(lost(100), 100);
    fighter().HeroBase().dec_damage = 5;
    give(1);
    // The share comes off first and the flat armour after it: 100 * 0.8 - 5 = 75. The other order
    // would give 76.
    EXPECT_EQ(lost(100), 75);
    // 4 * 0.8 - 5 is below zero and is held at 0, otherwise the blow would add hit points.
    EXPECT_EQ(lost(4), 0);
    give(2);
    // The shares add up to 3.2 but are cut to the 60 of mulDecDamage_maxlimit in putUsual(): 100 *
    // 0.4 - 5 = 35.
    EXPECT_EQ(lost(100), 35) << "60% at most";
}

TEST_F(StageTest, TheDeadLoseWithoutAWayBack) {
    enter();
    takeTold();
    manager().AddHp(-2000);
    EXPECT_FALSE(GateManager::startFight());
    EXPECT_EQ(takeTold(), "lost; ");
    // The defeat was told within AddHp(); three more seconds must not tell it again.
    pass(3);
    EXPECT_EQ(takeTold(), "");
}

TEST_F(StageTest, AnExtraLifeOfASkillIsSpentForGood) {
    sm_skills phoenix = skillRow(7001001, 2);
    phoenix.predicates = "9";
    enter(phoenix, predicateRow(9, "extraReliveTime", "1", "0.5"));
    manager().SelectOneSkill(7001001);
    manager().KillMonster(1001, 1, 0, false);
    manager().KillMonster(1001, 1, 0, false);
    manager().AddHp(-1000);
    // The second parameter of the affix is the share of the maximum that the hero rises with: 0.5
    // * 1000.
    EXPECT_EQ(fighter().hp, 500);
    EXPECT_EQ(fighter().reliveNum, 0) << "it costs no revive";
    // Reckoning the skills anew must not hand the spent life out again, so the next deadly blow
    // ends the fight.
    fighter().UpdateEcsPlayerSkills();
    manager().AddHp(-1000);
    EXPECT_FALSE(GateManager::startFight());
}

TEST_F(StageTest, KillsHealOnceABatch) {
    enter(predicateRow(1, "recoverHpOnKillNumber", "10", "0.05"));
    give(1);
    fighter().hp = 100;
    std::vector<float> hp;
    // A batch heals once at most, by 0.05 * 1000 = 50, and kills beyond the ten are carried on. 4,
    // 8 and 12 heal once and leave 2; 25 more make 27, heal once and leave 17; 1 more makes 18,
    // heals and leaves 8; the last makes 9 and heals nothing.
    for (const int kills : {4, 4, 4, 25, 1, 1}) {
        manager().KillMonster(1001, kills, 0, false);
        hp.push_back(fighter().hp);
    }
    EXPECT_EQ(hp, (std::vector<float>{100, 100, 150, 200, 250, 250}));
}

TEST_F(StageTest, KillsAndCastsCountForTheirSkill) {
    enter(skillRow(coneId, 1));
    for (int i = 0; i < 2; ++i) {
        // Kills and casts are counted under the type of the skill, its id divided by 1000, so
        // 6012001 counts as 6012.
        manager().KillMonster(1001, 3, 6012, false);
        manager().OnReleaseSkill(6012);
    }
    EXPECT_EQ(SharedStaticTool::killMonsterBySkill[6012], 6);
    EXPECT_EQ(BattleSharedData::skillReleaseCount[6012], 2);
    takeLog();
    manager().OnReleaseSkill(9999);
    EXPECT_NE(takeLog().find("未知的技能id: 9999"), std::string::npos);
}

TEST_F(StageTest, SkillsAreReckonedAsTheirGatesSay) {
    sm_skills open = skillRow(coneId, 1), closed = skillRow(6009001, 1);
    // The two skills have the same rate and bullets; what sets them apart is that this one lists
    // the bonuses it lets in.
    open.buffEffectTabel = "1,2,3,4,5,6,7,8";
    open.atkRate = closed.atkRate = 1.5f;
    open.bullet_num = closed.bullet_num = 3;
    open.buffEffectLimits = "0.9,1.1";
    enter(open, closed);
    fighter().HeroBase().BaseBuff.addBullet_num = 1;
    fighter().HeroBase().BaseBuff.mulCoolTime = -0.05f;
    fighter().skill_zhudong = {coneId, 6009001};
    // As from passive skills; a pick would reckon them anew.
    fighter().RunTimeExtraBuffs.clear();
    const auto reckoned = [](int id) { return *SharedStaticTool::skillInfo.find(id); };
    fighter().UpdateEcsPlayerSkills();
    // Attack 100 * rate 1.5. The added bullet reaches the open skill, 3 + 1, and not the closed
    // one, whereas the shorter cool-down of 0.95 reaches the closed one too.
    EXPECT_EQ(reckoned(coneId).damage, 150);
    EXPECT_EQ(reckoned(coneId).bullet_num, 4);
    EXPECT_EQ(reckoned(6009001).bullet_num, 3);
    EXPECT_FLOAT_EQ(reckoned(6009001).coolTime, 0.95f);
}

TEST_F(StageTest, NoTableAsksForBulletsWithoutEnd) {
    // The largest 32-bit int. Adding the bonus below to it would overflow, so the sum has to be
    // bounded as well as the table's own number.
    constexpr int endless = 2'147'483'647;
    // One skill is endless by its own row, the other starts with 1 bullet and becomes huge through
    // the bonus alone.
    sm_skills own = skillRow(coneId, 1), raised = skillRow(6009001, 1);
    own.bullet_num = endless;
    own.buffEffectTabel = raised.buffEffectTabel = "6";
    enter(own, raised);
    fighter().HeroBase().BaseBuff.addBullet_num = 1'000'000;
    fighter().skill_zhudong = {coneId, 6009001};
    fighter().UpdateEcsPlayerSkills();
    sm_monster_Skill monsters;
    monsters.bullet_num = endless;
    sm_pet_skills pets;
    pets.bullet_num = endless;
    for (const int bullets :
        {SharedStaticTool::skillInfo[coneId].bullet_num, SharedStaticTool::skillInfo[6009001].bullet_num,
            EcsSkillMo::of(own).bullet_num, EcsMonsterSkill::of(monsters).bullet_num, EcsPetSkill::of(pets).bullet_num})
        EXPECT_TRUE(bullets >= 100 && bullets <= 1000) << bullets;
}

TEST_F(StageTest, PassiveSkillsChangeTheActiveOnes) {
    sm_skills cone = skillRow(coneId, 1), strength = skillRow(7001001, 2);
    cone.buffEffectTabel = "1,2,3,4,5,6,7,8";
    cone.buffEffectLimits = "0.9,1.1";
    cone.atkRate = 1.5f;
    strength.predicates = "1,2,3,4,5";
    enter(cone, strength, predicateRow(1, "mulAtk", "0.5"), predicateRow(2, "addAtk", "10"),
        predicateRow(3, "mulDamage", "0.2"), predicateRow(4, "mulCoolTime", "-0.4"), predicateRow(5, "mulHp", "0.1"));
    manager().SelectOneSkill(coneId);
    fighter().hp = 500;
    manager().SelectOneSkill(7001001);
    const EcsSkillMo& skill = *SharedStaticTool::skillInfo.find(coneId);
    // (100 * 1.5 + 10) * 1.5 * 1.2 = 288: the attack is multiplied before the flat 10 is added,
    // then come the skill's rate and the damage bonus.
    EXPECT_EQ(skill.damage, 288);
    // 1 * (1 - 0.4) would be 0.6; the lower bound 0.9 in buffEffectLimits holds it.
    EXPECT_FLOAT_EQ(skill.coolTime, 0.9f) << "not below its limit";
    // The maximum rises from 1000 to 1100 and the filled share stays, so half of it is 550 now.
    EXPECT_FLOAT_EQ(fighter().hp, 550);
    EXPECT_FLOAT_EQ(fighter().hpMax(), 1100);
}

TEST_F(StageTest, APushKeepsACoolDownAndAStarEndsIt) {
    sm_skills first = skillRow(coneId, 1), second = skillRow(6012002, 1, 2);
    first.next = 6012002;
    enter(first, second);
    manager().SelectOneSkill(coneId);
    // Looked up on each use, so no pointer is kept across a change of the world; after leave() it
    // finds nothing.
    const auto slot = [] { return battleWorld().find<SkillBingZhuiMo>(); };
    ASSERT_TRUE(slot());
    slot()->skillCD = 0.7f;
    slot()->skillCount = 4;
    fighter().UpdateEcsPlayerSkills();
    // A mere recalculation must not reset a running cool-down, or every change of the hero would
    // let the skill fire early.
    EXPECT_EQ(slot()->skillCD, 0.7f);
    manager().SelectOneSkill(6012002);
    // The new star replaces the old one in the same slot: the cool-down ends, but the count of 4
    // goes on.
    EXPECT_EQ(slot()->skillCD, 0);
    EXPECT_EQ(slot()->skillCount, 4);
    EXPECT_EQ(slot()->skillData.starLv, 2);
    EXPECT_EQ(fighter().skill_zhudong, std::vector{6012002});
    leave();
    EXPECT_FALSE(slot());
}

TEST_F(StageTest, HitPointsGrowWithTheirMaximumAndTheBattleLearnsOfAPassiveAtOnce) {
    sm_skills first = skillRow(7006001, 2), second = skillRow(7006002, 2, 2);
    first.predicates = "1";
    second.predicates = "2,3";
    enter(first, second, predicateRow(1, "mulHp", "0.1"), predicateRow(2, "mulHp", "0.5"),
        predicateRow(3, "mulMoveSpeed", "0.3"));
    // playerAttribute belongs to the battle world and is filled by its frames, so time passes
    // before it is read.
    pass(0.1);
    const float speed = playerAttribute.MoveSpeed;
    manager().SelectOneSkill(7006001);
    EXPECT_FLOAT_EQ(fighter().hp, 1100);
    fighter().hp = 550;
    manager().SelectOneSkill(7006002);
    pass(0.1);
    // The second star replaces the first, so the maximum is 1000 * 1.5 and not 1.6 times as much.
    // 550 of 1100 was half, and half of 1500 is 750.
    EXPECT_EQ(playerAttribute.HP, 750) << "a star takes the place of the one before";
    EXPECT_EQ(playerAttribute.HPMax, 1500);
    EXPECT_FLOAT_EQ(playerAttribute.MoveSpeed, speed * 1.3f);
}

TEST_F(StageTest, TheLastLevelTakesNoMoreExperience) {
    enter(levelRow(1, 10), levelRow(99, 20));
    // 99 is the highest level in the table. Experience is dropped there altogether: nothing is
    // told, added up or left waiting for an answer.
    fighter().CurrLevel = 99;
    takeTold();
    BattleEventAcceptor::ReceiveECSEvent(eBattleEventType::Exp, 500, 0);
    pass(0.35);
    EXPECT_EQ(takeTold(), "");
    EXPECT_EQ(fighter().ExpNum, 0);
    EXPECT_FALSE(manager().isDealingEXp);
}
