/*
 * Checks what config rows make of their own cells: texts are parsed into flags, lists, numbers and
 * random drops, and some rows look up others by the ids they hold. Lookups need a loaded store, so
 * those tests call load first and take row pointers only afterwards; the parsing tests use rows
 * made on the spot. Random drops are judged by the set of results over many draws or by a count
 * with a wide margin. Some tests also read the log, to tell a silent miss from a reported one.
 */
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/monsters.h"
#include "config/rows/skills.h"
#include "config/rows/tasks.h"
#include "config/rows/treasures.h"
#include "core/formats/data_error.h"
#include "loaded.h"

#include <set>

class Rows : public LoadedConfig {};

static sm_skills skill(int skillId, int typeId, int starLv, int supperLv) {
    sm_skills skill;
    skill.skillId = skillId;
    skill.typeId = typeId;
    skill.starLv = starLv;
    skill.supperLv = supperLv;
    return skill;
}

TEST_F(Rows, ASkillFamilyHasASuperFormAndAnOrder) {
    load(skill(6012006, 6012, 6, 6), skill(6012002, 6012, 2, 6), skill(6012001, 6012, 1, 6),
        skill(5001001, 5001, 1, 99), skill(7001001, 7001, 1, 6));
    // The super form is the row of the same typeId whose starLv equals this row's supperLv:
    // 6012001 asks for star 6 in family 6012 and finds 6012006, which finds itself.
    EXPECT_EQ(sm_skills::byId(6012001)->SuperSkill(), sm_skills::byId(6012006));
    EXPECT_EQ(sm_skills::byId(6012006)->SuperSkill(), sm_skills::byId(6012006));
    EXPECT_EQ(sm_skills::byId(5001001)->SuperSkill(), nullptr);
    EXPECT_EQ(sm_skills::byId(7001001)->SuperSkill(), nullptr) << "the family has no such star level";
    const auto family = sm_skills::GetSkillListByTypeId(6012);
    ASSERT_EQ(family.size(), 3u);
    // The rows were loaded with stars 6, 2, 1, so the list is sorted and does not follow the
    // document.
    EXPECT_EQ(family[0]->skillId, 6012001);
    EXPECT_TRUE(sm_skills::byId(6012006)->ToString().ends_with("SuperSkill = 6012006 }"));
}

TEST_F(Rows, ASkillTakesOnlySomeKindsOfBonus) {
    sm_skills skill;
    // Each number in the cell adds one flag. A repeated number changes nothing, and 0, 9 and x add
    // none.
    const std::pair<const char*, EF_BuffEffectType> cases[] = {
        {"1,3", EF_BuffEffectType::Atk | EF_BuffEffectType::AtkRange_or_BulletSize},
        {"8", EF_BuffEffectType::Repulse_Distance}, {"2,2", EF_BuffEffectType::CoolDown}, {"", EF_BuffEffectType::None},
        {"0,9,x", EF_BuffEffectType::None}};
    for (const auto& [cell, kinds] : cases) {
        skill.buffEffectTabel = cell;
        EXPECT_EQ(skill.EeffectedBuffType(), kinds) << cell;
        EXPECT_TRUE(skill.CanEffectedByBuffType(EF_BuffEffectType::None));
    }
    // The skill still holds the last cell, 0,9,x, which gave it no kinds at all.
    EXPECT_FALSE(skill.CanEffectedByBuffType(EF_BuffEffectType::CoolDown));
}

TEST_F(Rows, PredicatesAreFoundByTheIdsOfACell) {
    load(sm_predicate{.id = 12}, sm_predicate{.id = 13});
    sm_skills skill;
    // What is no positive number is dropped in silence, an id without a row is dropped with a log
    // line, and a repeated id gives its row again.
    skill.predicates = "12,abc,0,-3,99,13,12";
    const sm_predicate *first = sm_predicate::byId(12), *second = sm_predicate::byId(13);
    EXPECT_EQ(skill.GetPredicates(), (std::vector{first, second, first}));
    EXPECT_EQ(takeLog(), "未找到predicate配置【99】\n");
    sm_gate gate{.tz_predicates2 = "13"};
    EXPECT_EQ(gate.tierPredicates(2), (std::vector{second}));
    EXPECT_TRUE(gate.tierPredicates(1).empty());
    EXPECT_TRUE(gate.tierPredicates(4).empty());
}

TEST_F(Rows, ASkillFamilyHasItsPredicatesByStars) {
    sm_skills one = skill(6012001, 6012, 1, 6), two = skill(6012002, 6012, 2, 6), other = skill(7001001, 7001, 3, 6);
    one.predicates = other.predicates = "12";
    two.predicates = "13,12";
    load(sm_predicate{.id = 12}, sm_predicate{.id = 13}, two, one, other);
    const sm_predicate *first = sm_predicate::byId(12), *second = sm_predicate::byId(13);
    // The outer key is starLv, so star 1 comes first though its row was loaded second, while each
    // list keeps the order of its cell. The row with star 3 is of another family and stays out.
    EXPECT_EQ(sm_skills::GetAllPredicatesForSkillType(6012),
        (std::map<int, std::vector<const sm_predicate*>>{{1, {first}}, {2, {second, first}}}));
}

TEST_F(Rows, ABuffStacksAsItsCellSays) {
    // The number after addtive_Max is the limit, with 0 read as 999. Any other cell here, even a
    // bare 8, means a single layer.
    const std::pair<const char*, int> cases[] = {
        {"addtive_Max3", 3}, {"addTime", 1}, {"addtive_Max0", 999}, {"bogus", 1}, {"", 1}, {"8", 1}, {"-1", 1}};
    for (const auto& [cell, layers] : cases) EXPECT_EQ(sm_buff{.overlapType = cell}.MaxOverLapLayer(), layers) << cell;
    EXPECT_EQ(sm_buff{.attachTarget = "smallMonster,boss"}.BuffTagetType(), E_BuffTagetType(10));
    EXPECT_EQ(sm_buff{.attachTarget = "monster"}.BuffTagetType(), E_BuffTagetType::monster);
}

TEST_F(Rows, APredicateIsDescribedWithItsNumbers) {
    struct Case {
        const char *action, *p1, *p2, *p3, *desc, *shown;
    };
    // X, Y and Z stand for the first, second and third number, and the action decides which
    // parameters supply them and whether they are percentages. A share is multiplied by 100 and
    // loses its sign, so -0.2 shows as 20; for mulDamage the fraction is cut, not rounded, so 0.29
    // shows as 28. In 7:25,8:50 the number after the first colon is taken. A letter whose number
    // is missing stays as it is, and a health bonus of 10000 is shown as a word.
    const Case cases[] = {
        {"mulDamage", "0.15", "", "", "+X%", "+15%"},
        {"mulDamage", "-0.2", "", "", "X", "20"},
        {"mulDamage", "0.29", "", "", "X", "28"},
        {"mulSkillEffect", "", "", "0.07", "X", "7"},
        {"addBigHitRateAndVal", "0.055", "1.5", "", "X Y", "5.5 150"},
        {"extraBulletNum", "", "2", "3,5", "X Y Z", "2 3 5"},
        {"extraBulletNum", "", "2", "3", "X Y Z", "2 3 Z"},
        {"addSkillBuff", "", "7:25,8:50", "", "X%", "25%"},
        {"addSkillBuff", "", "7", "", "X%", "X%"},
        {"mulDamageByLevel", "10", "0.05", "0.5", "X Y Z", "10 5 50"},
        {"addHp", "30", "", "", "X, X", "30, 30"},
        {"addHp", "10000", "", "", "X", "无限"},
        {"none", "?", "", "", "X", "X"},
    };
    for (const auto& [action, p1, p2, p3, desc, shown] : cases)
        EXPECT_EQ((sm_predicate{
                      .desc = desc, .actionType = action, .actionParam1 = p1, .actionParam2 = p2, .actionParam3 = p3}
                          .GetPredicageDesc()),
            shown);
    // A whole number must be written as one: 12.0 is refused, not cut to 12.
    EXPECT_THROW(sm_predicate{.actionParam1 = "12.0"}.P1_As_int(), DataError);
    load(sm_predicate{.id = 4, .actionType = "extraBulletNum", .actionParam2 = "2", .actionParam3 = "3,5"});
    EXPECT_EQ(sm_predicate::predicateAddNum(4), (std::array{2.f, 3.f, 5.f}));
    // An id without a row gives zeros and an empty text instead of an error.
    EXPECT_EQ(sm_predicate::predicateAddNum(5), (std::array{0.f, 0.f, 0.f}));
    EXPECT_EQ(sm_predicate::getPredicateDesc(5), "");
}

TEST_F(Rows, APredicateKnowsItsTargets) {
    // The number 5 joins the flags of both words. In the next cell gem is no known target and is
    // passed over without harm to hero.
    EXPECT_EQ(sm_predicate{.attachTarget = "hero,skill"}.AttachedTarget(), EF_PredicateAttachedTarget(5));
    EXPECT_EQ(sm_predicate{.attachTarget = "hero,gem"}.AttachedTarget(), EF_PredicateAttachedTarget::hero);
    EXPECT_EQ(ParseAs_SkillEffectType("Damage,CoolTime,Bogus"),
        (std::vector{E_SkillEffectType::Damage, E_SkillEffectType::CoolTime}));
    EXPECT_EQ(sm_predicate{.actionType = "gateBuff_MulMonsterNum"}.PredicateActionType(), E_PredicateActionType(408));
}

TEST_F(Rows, BulletsHitAsTheirCellSays) {
    EXPECT_EQ(parseAsBulletHitType("BlowUp,PassThrough"), EF_BulletHitType(6));
    EXPECT_EQ(parseAsBulletHitType("None"), EF_BulletHitType::None);
    // An empty cell or a single unknown word falls back to Dispear, and letter case counts. Within
    // a list, however, an unknown word is an error.
    EXPECT_EQ(parseAsBulletHitType(""), EF_BulletHitType::Dispear);
    EXPECT_EQ(parseAsBulletHitType("blowup"), EF_BulletHitType::Dispear);
    EXPECT_THROW(parseAsBulletHitType("BlowUp,Foo"), DataError);
}

// Everything that a drop text gave in many draws.
static std::set<int> drawn(const char* text) {
    std::set<int> ids;
    // In 2000 draws even an id with a chance of 30 in 100 is practically certain to appear, so the
    // sets can be compared exactly.
    for (int i = 0; i < 2000; ++i) ids.insert(sm_battleBox::rollDropstr(text));
    return ids;
}

TEST_F(Rows, BoxesDrawByTheirChances) {
    // Chances are parts of 100, used up from left to right. With 5:30 alone the remaining 70 give
    // 0, and in 5:0,6:100,7:100 the 6 takes everything before 7 is reached. Items without a
    // readable id and chance are skipped, and a third part is ignored.
    EXPECT_EQ(drawn("5:30,6:70"), (std::set{5, 6}));
    EXPECT_EQ(drawn("5:30"), (std::set{0, 5}));
    EXPECT_EQ(drawn("5:0,6:100,7:100"), (std::set{6}));
    EXPECT_EQ(drawn("5,x:100,8:y,6:100:9"), (std::set{6}));
    EXPECT_EQ(drawn(""), (std::set{0}));
    int fives = 0;
    for (int i = 0; i < 10'000; ++i) fives += sm_battleBox::rollDropstr("5:30,6:70") == 5;
    // The count spreads by about 46 around 3000, so 250 is over five times the usual deviation.
    EXPECT_NEAR(fives, 3000, 250);
}

TEST_F(Rows, SkillBoxesHoldSkillsAndGold) {
    // The parts of an entry are number of skills, chance, least gold and the bound that the gold
    // stays below. So 10:20 gives 10 to 19, and 30:31 gives just 30.
    sm_battleBox box{.extends = "1:50:10:20,2:50:30:31"};
    for (int i = 0; i < 500; ++i) {
        const auto [skills, gold] = box.GetSkillBoxBoomIds();
        if (skills == 1)
            EXPECT_TRUE(gold >= 10 && gold < 20) << gold;
        else
            EXPECT_TRUE(skills == 2 && gold == 30) << skills << " " << gold;
    }
    box.extends = "1:100:10:5";
    EXPECT_EQ(box.GetSkillBoxBoomIds().gold, 10) << "the least when the most is less";
    box.extends = "1:50:10";
    EXPECT_EQ(box.GetSkillBoxBoomIds().skillNum, 0);
    // The part before the bar draws how many items fall, here 2, and the part after it draws each
    // of them, hence two sevens.
    box.extends = "2:100|7:100";
    EXPECT_EQ(box.GetGoldBoxBoomItems(), (std::vector{7, 7}));
    EXPECT_EQ(box.GetWoodBoxBoomItems("12:100"), 12);
    EXPECT_EQ(box.GetWoodBoxBoomItems(""), 0);
}

TEST_F(Rows, SecretBoxesDrawByWeight) {
    // Here the numbers are weights that need not add up to 100: 5 has 10 of 40, a quarter of the
    // draws.
    sm_gate_sbox box{.sboxId = "5:10,6:30"};
    int fives = 0;
    for (int i = 0; i < 10'000; ++i) fives += box.DropId() == 5;
    EXPECT_NEAR(fives, 2500, 250);
    const std::pair<const char*, int> cases[] = {{"7:20", 7}, {"7", 0}, {"5:0,6:0", 0}, {"", 0}, {"5:10,5:20", 5}};
    for (const auto& [cell, id] : cases) EXPECT_EQ(sm_gate_sbox{.sboxId = cell}.DropId(), id) << cell;
    // One line for all five cells shows that the others were silent. The repeated id is reported
    // but still drawn.
    EXPECT_EQ(takeLog(), "秘宝掉落数据错误: 出现重复ID!\n");
}

TEST_F(Rows, StagesAreOfTheKindOfTheirFirstDigit) {
    for (const auto& [id, kind] : {std::pair{10203, 1}, {70001, 7}, {9, 9}, {0, 0}, {940011999, 9}})
        EXPECT_EQ(sm_gate{.gateId = id}.gateType(), kind);
    load(sm_gate{.gateId = 70003, .gateNum = 3}, sm_gate{.gateId = 10003, .gateNum = 3});
    // Both rows have gateNum 3 and 70003 was loaded first, yet the stage of kind 1 is the one
    // found.
    EXPECT_EQ(sm_gate::GetMoByGateNum(3)->gateId, 10003);
    EXPECT_EQ(sm_gate::GetMoByGateNum(4), nullptr);
}

TEST_F(Rows, OtherTablesAreSearchedInTheirOrder) {
    load(sm_gem{.typeId = 1, .position = 2, .qual = 3, .synthesis = "2_2_3"},
        sm_gem{.typeId = 2, .position = 2, .qual = 3, .synthesis = "2_2_4"},
        sm_gem{.typeId = 3, .position = 2, .qual = 1, .synthesis = "2_0_3"},
        sm_gem{.typeId = 4, .position = 2, .qual = 2}, sm_fabao{.typeId = 50005, .type = 5, .star = 2},
        sm_fabao{.typeId = 50005, .type = 5, .star = 1}, sm_activepointreward{.pointId = 20, .type = 1},
        sm_activepointreward{.pointId = 30, .type = 2}, sm_activepointreward{.pointId = 40, .type = 1});
    // The result is keyed by qual. Gems 1 and 2 both have position 2 and qual 3, and the earlier
    // one stays. Gem 3, whose synthesis has 0 in the middle, and gem 4, which has none, are left
    // out.
    const auto gems = sm_gem::GetGemConfInfo(2);
    ASSERT_EQ(gems.size(), 2u);
    EXPECT_EQ(gems.at(3)->typeId, 1);
    EXPECT_TRUE(sm_gem::GetGemConfInfo(7).empty());
    // Two rows share this typeId, and the first in the document is taken, whatever its star.
    EXPECT_EQ(sm_fabao::getFaBaoMoByTypeId(50005)->star, 2);
    const auto boxes = sm_activepointreward::GetTypePointList(1);
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[1]->pointId, 40);
    EXPECT_TRUE(sm_activepointreward::GetTypePointList(3).empty());
}

TEST_F(Rows, GemsThatCanBeComposedAreListedByQualityAndPosition) {
    const auto gem = [](int typeId, int qual, int position, TextCell synthesis = "1_1_3") {
        return sm_gem{.typeId = typeId, .position = position, .qual = qual, .synthesis = synthesis};
    };
    load(gem(1, 8, 5), gem(2, 8, 1), gem(3, 7, 5), gem(4, 7, 1), gem(5, 7, 5), gem(6, 2, 1, ""));
    std::vector<int> listed;
    for (const auto& [qual, positions] : sm_gem::GetGemConfInfo())
        for (const auto& [position, row] : positions) listed.push_back(row->typeId);
    // In quality 7, position 1 (gem 4) moves before position 5 (gem 3), and gem 5 is dropped
    // because its position is taken. Quality 8 keeps the order of the document, 5 before 1. Gem 6
    // has no synthesis and is missing.
    EXPECT_EQ(listed, (std::vector{4, 3, 1, 2})) << "only the positions of the seven qualities are sorted";
}

template<class Skill> static void expectIdsToCount() {
    const Skill* row = nullptr;
    EXPECT_TRUE(Skill::TryGetMo(7, row));
    // The table does hold a row for 0, which is refused as a result yet leaves row set. The
    // unknown id 8 clears it.
    EXPECT_FALSE(Skill::TryGetMo(0, row));
    EXPECT_TRUE(row);
    EXPECT_FALSE(Skill::TryGetMo(8, row));
    EXPECT_FALSE(row);
}

TEST_F(Rows, SkillsOfMonstersAndPetsCountOnlyWithAnId) {
    load(sm_monster_Skill{.skillId = 7}, sm_monster_Skill{.skillId = 0}, sm_pet_skills{.skillId = 7},
        sm_pet_skills{.skillId = 0});
    expectIdsToCount<sm_monster_Skill>();
    expectIdsToCount<sm_pet_skills>();
}

TEST_F(Rows, AHeroIsLookedForWithoutAWord) {
    sm_hero hero;
    hero.id = 101;
    load(hero);
    const sm_hero* row = nullptr;
    EXPECT_TRUE(sm_hero::TryGetMo(101, row));
    EXPECT_EQ(row, sm_hero::byId(101));
    EXPECT_FALSE(sm_hero::TryGetMo(102, row));
    EXPECT_FALSE(row);
    // The failed search for 102 must leave no line about a missing row.
    EXPECT_EQ(takeLog(), "");
}
