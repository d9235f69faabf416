/*
 * Checks which skill cards the hero is offered, what picking one does to the owned lists, and what
 * skill and gold boxes pay out. family() builds chains of stars, enterWith() puts them into the
 * tables and begins the fight, and offer() draws cards from the running manager. Active skills are
 * kept in skill_zhudong and passive ones in skill_beidong; tests write to them directly to begin
 * with skills already owned. Draws are counted by the manager, so the number of offer() calls in a
 * test is part of what it checks.
 */
#include "battle/stage/stage_fixture.h"

#include "battle/skills/slots.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/world/battle_world.h"
#include "engine/world/world.h"

// What the hero is offered to learn, and what boxes hold.

class OfferTest : public StageTest {
protected:
    // enterWith() puts it into the tables once its skillIds are filled, so a test assigns it
    // before entering.
    sm_fabao treasure;

    // A family of so many stars; the last one is the super form when there is a partner.
    static std::vector<sm_skills> family(int type, int kind, int stars, int partner = 0) {
        // Ids are type * 1000 + star: family(6001, 1, 2, 7001) gives 6001001, whose next is
        // 6001002, and 6001002, whose next is 0. Both rows name 7001 as partner and star 2 as the
        // super form.
        std::vector<sm_skills> rows;
        for (int star = 1; star <= stars; ++star) {
            rows.push_back(skillRow(type * 1000 + star, kind, star));
            rows.back().next = star < stars ? type * 1000 + star + 1 : 0;
            // Without a partner supperLv keeps the 99 of skillRow(), which no star here reaches,
            // so the family has no super form.
            if (!partner) continue;
            rows.back().supperLv = stars;
            rows.back().composeSkill = std::to_string(partner);
        }
        return rows;
    }
    // Takes whole families on top of the usual rows, and adds a skill box 103 with up to five
    // prizes and 7 gold. A test that needs another box 103 has to build its tables itself.
    void enterWith(std::initializer_list<std::vector<sm_skills>> families, std::vector<sm_predicate> affixes = {}) {
        config::GameTables tables;
        putUsual(tables);
        for (const auto& rows : families)
            for (const sm_skills& row : rows) tables.put(row);
        for (const sm_predicate& row : affixes) tables.put(row);
        if (!treasure.skillIds.empty()) tables.put(treasure);
        tables.put(sm_battleBox{.typeId = 103, .extends = "5:100:7:8"});
        play(tables);
    }
    // Every call is a real draw and moves the count of offers on. The ids are sorted because the
    // cards come in random order; tests about the order read randomSkillList instead.
    static std::vector<int> offer() {
        std::vector<int> ids;
        for (const SkillItemVo& card : manager().GetFightSelectSkill().randomSkillList) ids.push_back(card.typeId);
        std::ranges::sort(ids);
        return ids;
    }
    using Ids = std::vector<int>;
};

TEST_F(OfferTest, SkillsRiseAndNewOnesComeAndPassivesFollow) {
    enterWith({family(6001, 1, 3), family(6002, 1, 1), family(7001, 2, 2)});
    EXPECT_EQ(offer(), (Ids{6001001, 6002001}));
    manager().SelectOneSkill(6001001);
    EXPECT_EQ(offer(), (Ids{6001002, 6002001}));
    // Draws three and four, made just to reach the fifth.
    offer();
    offer();
    EXPECT_EQ(offer(), (Ids{6001002, 6002001, 7001001})) << "passive ones from the fifth offer on";
    manager().SelectOneSkill(7001001);
    EXPECT_EQ(offer(), (Ids{6001002, 6002001, 7001002}));
    manager().SelectOneSkill(7001002);
    // The second star has taken the place of the first in the list, and as the last of its family
    // it leaves nothing of 7001 to offer.
    EXPECT_EQ(fighter().skill_beidong, Ids{7001002});
    EXPECT_EQ(offer(), (Ids{6001002, 6002001}));
}

TEST_F(OfferTest, AnOfferKnowsWhetherAnotherDrawCouldBringMore) {
    const auto isAll = [] { return manager().GetFightSelectSkill().isAll; };
    enterWith({family(6001, 1, 1), family(6002, 1, 1), family(6003, 1, 1), family(7001, 2, 1)});
    // The three active skills fill the three cards, so at first another draw could bring nothing
    // else. The fourth offer already says false, because the next draw would be the fifth and
    // passive skills come in with it.
    for (const bool isKnown : {true, true, true, false, false}) EXPECT_EQ(isAll(), isKnown) << "passive ones come";
    // With the passive skill owned, three candidates are left for three cards, so the offer shows
    // everything again.
    fighter().skill_beidong = {7001001};
    EXPECT_TRUE(isAll());
    fighter().skill_zhudong = {6001001, 6002001, 6003001};
    EXPECT_TRUE(isAll()) << "nothing is left";
}

TEST_F(OfferTest, ARowThatItsIdDoesNotFindIsPassedOver) {
    config::GameTables tables;
    putUsual(tables);
    for (const int id : {6001001, 6002001, 6003001}) tables.put(skillRow(id, 1));
    // put() takes a row alone, so key and row are added separately here: 6004999 leads to a row
    // that calls itself 6004001. The buff is built the same way, with key 9 and a row of id 1.
    tables.table("skills")->addKey(6004999);
    tables.table("skills")->addRow(std::make_shared<sm_skills>(skillRow(6004001, 1)));
    tables.table("buff")->addKey(9);
    tables.table("buff")->addRow(std::make_shared<sm_buff>(buffRow(1, "addtive_Max1", 5)));
    play(tables);
    EXPECT_EQ(GateManager::DebugUsebaleSkills().size(), 3u);
    fighter().AddBuff(9);
    EXPECT_TRUE(fighter().RunTimeExtraBuffs.empty());
    EXPECT_EQ(offer(), (Ids{6001001, 6002001, 6003001}));
}

TEST_F(OfferTest, ASuperFormNeedsItsPartnerAndTakesAnActiveOneIn) {
    enterWith({family(6001, 1, 2, 7001), family(7001, 2, 1), family(6003, 1, 2, 6004), family(6004, 1, 1, 6003)});
    fighter().skill_zhudong = {6001001, 6003001, 6004001};
    // 6003 has its partner 6004 among the active skills. 6001 waits for the passive 7001, and 6004
    // is at its only star.
    EXPECT_EQ(offer(), Ids{6003002}) << "its partner is an active skill";
    fighter().skill_beidong = {7001001};
    EXPECT_EQ(offer(), (Ids{6001002, 6003002}));
    manager().SelectOneSkill(6001002);
    manager().SelectOneSkill(6003002);
    // The active partner 6004001 is taken in and frees its place, while the passive 7001001 stays
    // with the hero.
    EXPECT_EQ(fighter().skill_zhudong, (Ids{6001002, 6003002}));
    EXPECT_EQ(fighter().skill_beidong, Ids{7001001});
}

TEST_F(OfferTest, WhoKnowsAllIsRewarded) {
    sm_skills meal = skillRow(8002001, 3);
    meal.immediate_hp = 30;
    enterWith({{meal}});
    // No active or passive skill exists in these tables, so the offer falls back to the row of
    // kind 3.
    EXPECT_EQ(offer(), Ids{8002001});
    fighter().hp = 100;
    manager().SelectOneSkill(8002001);
    // immediate_hp is a percentage of the maximum: 30% of 1000 on top of 100.
    EXPECT_EQ(fighter().hp, 400);
}

TEST_F(OfferTest, SixSkillsAreTheMost) {
    std::vector<sm_skills> rows;
    for (int type = 6001; type <= 6007; ++type) rows.push_back(skillRow(type * 1000 + 1, 1));
    enterWith({rows});
    // Seven are picked, and the seventh changes nothing. The offer is empty afterwards, as there
    // is no place for a new skill and none of the owned ones has a further star.
    for (const sm_skills& row : rows) manager().SelectOneSkill(row.skillId);
    EXPECT_EQ(fighter().skill_zhudong.size(), 6u);
    EXPECT_EQ(offer(), Ids{});
}

TEST_F(OfferTest, TheGuidesSkillStandsFirstAndTheThirdPlaceFalls) {
    enterWith({family(6001, 1, 1), family(6002, 1, 1), family(6003, 1, 1), family(6004, 1, 1)});
    fighter().guide_skills = {6004001};
    // Read unsorted, since the place of the guide's card is what counts. Four skills compete for
    // three cards, so it costs one of the others its place.
    const auto cards = manager().GetFightSelectSkill().randomSkillList;
    ASSERT_EQ(cards.size(), 3u);
    EXPECT_EQ(cards[0].typeId, 6004001);
}

TEST_F(OfferTest, RefreshesAreFreeThenWatchedThenOver) {
    enterWith({family(6001, 1, 1)}, {predicateRow(1, "extraSkillRefresh", "2")});
    give(1);
    using enum E_SkillRefershType;
    std::vector<E_SkillRefershType> kinds;
    for (int i = 0; i < 5; ++i) {
        // The kind is read before each refresh is used up. One free and one watched refresh of the
        // settings and the 2 of the affix make four, which come as two free and two watched; the
        // fifth is refused.
        kinds.push_back(manager().skillRefershType());
        manager().GetFightSelectSkill_Refersh();
    }
    EXPECT_EQ(kinds, (std::vector{NoGuanggaoRefersh, NoGuanggaoRefersh, GuangGao, GuangGao, NotRefersh}));
}

TEST_F(OfferTest, ASkillBoxRaisesWhatIsOwned) {
    sm_battleBox box;
    box.typeId = 103;
    // Three prizes raise the one owned family three times, from star 1 to star 4, and 7 gold comes
    // with them.
    box.extends = "3:100:7:8";
    config::GameTables tables;
    putUsual(tables);
    for (const sm_skills& row : family(6001, 1, 5)) tables.put(row);
    tables.put(box);
    play(tables);
    manager().SelectOneSkill(6001001);
    const SkillBoxVo opened = manager().GetFightSkillBoxOpen();
    EXPECT_EQ(opened.boxList.size(), 1u);
    EXPECT_EQ(opened.prizeList.size(), 3u);
    EXPECT_EQ(fighter().skill_zhudong, Ids{6001004});
    EXPECT_EQ(manager().GetGold(), 7);
}

TEST_F(OfferTest, AGoldBoxCreditsWhatItShows) {
    sm_battleBox box;
    box.typeId = 102;
    box.extends = "3:100|14:100";
    sm_battleItem purse;
    purse.typeId = 14;
    purse.extends = 2;
    // Set before enter(), because the gate is copied into the tables there.
    gate.goldBujiBox = 80;
    enter(box, purse);
    const GoldBoxVo opened = manager().GetFightGoldBoxOpen();
    ASSERT_EQ(opened.prizeList.size(), 3u);
    // The purse holds 2 times the gate's 80, so three prizes show 160 each and credit 480.
    EXPECT_EQ(opened.prizeList[0].goldNum, 160);
    EXPECT_EQ(manager().GetGold(), 480);
}

TEST_F(OfferTest, ABoxGivesASuperFormOnceAndNothingOfThePartnerItTookIn) {
    enterWith({family(6003, 1, 2, 6004), family(6004, 1, 2, 6003)});
    fighter().skill_zhudong = {6003001, 6004001};
    const SkillBoxVo opened = manager().GetFightSkillBoxOpen();
    // Each of the two is the other's partner, so either may be raised. The box could hold five
    // prizes, but the first one takes the other skill in and nothing is left to raise. Which one
    // wins is random, so the test compares with the prize shown.
    ASSERT_EQ(opened.prizeList.size(), 1u);
    EXPECT_EQ(fighter().skill_zhudong, Ids{opened.prizeList[0].typeId});
}

TEST_F(OfferTest, ABoxWithNothingToRaiseHoldsRewards) {
    sm_skills purse = skillRow(8001001, 3);
    purse.immediate_gold = 100;
    enterWith({family(6001, 1, 1), {purse}});
    fighter().skill_zhudong = {6001001};
    EXPECT_EQ(manager().GetFightSkillBoxOpen().prizeList.size(), 5u);
    // Five purses of 100 and the 7 gold of the box itself.
    EXPECT_EQ(manager().GetGold(), 507);
}

TEST_F(OfferTest, TreasuresBringASkillRaiseANewOneAndSpareAPartner) {
    treasure = wornTreasure("1,2,3");
    // The first affix brings 6001001 into the fight, the second lets 6001 take its super form
    // although 7001 is not owned, and the third raises 6012001 when it is learned. Its 5 goes
    // beyond the family, so the skill stops at star 3.
    enterWith({family(6001, 1, 2, 7001), family(6012, 1, 3)},
        {predicateRow(1, "extraPrimeSkill", "6001001"), predicateRow(2, "superskillNoneedCompose", "6001"),
            predicateRow(3, "extraPrimeSkillLevel", "6012001", "5")});
    EXPECT_EQ(offer(), (Ids{6001002, coneId}));
    manager().SelectOneSkill(coneId);
    EXPECT_EQ(fighter().skill_zhudong, (Ids{6001001, 6012003}));
    EXPECT_EQ(battleWorld().one<SkillBingZhuiMo>().skillData.starLv, 3);
}

TEST_F(OfferTest, APreferredStarStandsFirstAlsoAsAFourthCard) {
    std::vector<sm_skills> rare = family(6001, 1, 3);
    // With rarety 0 this star is not among the three cards drawn; the affix sets it before them,
    // which makes four.
    rare[1].rarety = 0;
    enterWith({rare, family(6002, 1, 1), family(6003, 1, 1), family(6004, 1, 1)},
        {predicateRow(1, "priorityOnSkillSelect", "6001002")});
    give(1);
    fighter().skill_zhudong = {6001001};
    const auto cards = manager().GetFightSelectSkill().randomSkillList;
    ASSERT_EQ(cards.size(), 4u);
    EXPECT_EQ(cards[0].typeId, 6001002);
}
