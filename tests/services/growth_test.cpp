/*
 * Checks how heroes, evolution steps and skills grow, with small tables written by each test that
 * needs them. The proxies send a command, merge the reply into the shared player and then make
 * their own changes, while the views compute buttons, marks and locks from the player and the
 * tables at each call. So a test changes the player and asks the same view again.
 */
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/hero_proxy.h"
#include "services/growth/skill_books.h"
#include "services/services_fixture.h"

class GrowthTest : public ServicesTest {
protected:
    GrowthTest() : ServicesTest(ASSETS_DIR) {}
};

TEST_F(GrowthTest, HeroesRiseToAnotherId) {
    // This reply serves all four commands, so what differs comes from the proxy. Rising hands over
    // newHeroId, 102, while unlocking hands over the 101 asked for. Switching leaves 102 as the
    // current hero although the reply says 101, and the reset empties a list that the reply has
    // just filled again: both changes must come after the merge.
    reply(R"({"heros":{"CurrentHeroId":101,"Dic":{"101":{"Id":101,"isUnlock":1},"102":{"Id":102,"isUnlock":1}},
        "roleCardUnlockHeroList":[102,900]},"newHeroId":102})");
    const auto hero = [this](const Vo_Hero& hero) { heard.push_back("hero " + std::to_string(hero.Id)); };
    HeroProxy::Instance().StrengthenStar(101, hero);
    EXPECT_EQ(takeHeard(), (Heard{"hero 102", "power 2"}));
    HeroProxy::Instance().UnlockHero(101, hero);
    EXPECT_EQ(takeHeard(), Heard{"hero 101"});
    HeroProxy::Instance().SwithHero(102, hears("done"));
    EXPECT_EQ(takeHeard(), (Heard{"done", "power 1"}));
    EXPECT_EQ(player.heros.CurrentHeroId, 102);

    EXPECT_EQ(HeroProxy::GetRoleCardUnlockHero().size(), 1u) << "900 is not in the roster";
    HeroProxy::Instance().ResetUnlockHero(102, hears("done"));
    EXPECT_EQ(takeHeard(), Heard{"done"});
    EXPECT_TRUE(HeroProxy::GetRoleCardUnlockHero().empty());
}

// Steps 1 to 4 need the levels 1, 1, 2 and 9 and cost 100 gold each; 2 and 4 have specific ones for 3 of item 401.
TEST_F(GrowthTest, EvolutionOffersTheNextStep) {
    for (const int id : {1, 2, 3, 4}) {
        sm_evolve row;
        row.typeId = id, row.needGold_unlock = 100, row.level = id == 4 ? 9 : std::max(id - 1, 1);
        if (id % 2 == 0) row.specificEvolveId = id / 2, row.specificEvolveCost = "401,3";
        tables.put(row);
    }
    load();
    player.baseInfo.level = 2;
    player.store.items[401] = 3;
    const auto marks = [] {
        std::string text;
        for (const EvolveUI& row : FightProxy::GetEvolveUIs())
            text += std::string(row.isExistGoldUnlockButton ? "g" : "") + (row.redMark ? "G" : "") +
                (row.isExistItemUnlockButton ? "i" : "") + (row.redMark_specifcEvolve ? "I" : "") +
                (row.ShuTiao_brightState ? "*" : "") + (row.level ? std::to_string(row.level) : "") + "|";
        return text;
    };
    player.baseInfo.gold = 100;
    // The price is 100, and the mark needs more than that: 100 gold shows the button alone, 101
    // the mark too.
    EXPECT_EQ(marks(), "g|iI|2||") << "the last coin is not spent";
    player.baseInfo.gold = 101;
    EXPECT_EQ(marks(), "gG|iI|2||");

    reply(R"({"gold":1,"items":{"401":3},"evolveMaxId_left":1,"evolveMaxId_right":1})");
    player.privateState.funUnlockRecord_3 = {8};
    FightProxy::Instance().EvolveUnlock(1, 1, hears("done"));
    EXPECT_EQ(takeHeard(), (Heard{"done", "power 13"}));
    // The reply carries no such record, so the 3 is added by the proxy and stands before the 8.
    EXPECT_EQ(player.privateState.funUnlockRecord_3, (std::vector{3, 8}));
    EXPECT_EQ(marks(), "|g*|*2||");
    player.gates.evolveMaxId_left = 3;
    EXPECT_EQ(marks(), "|*|*2||") << "the player's level is too low for the last one";
}

TEST_F(GrowthTest, TheSkillBookKnowsWhatOpensASkill) {
    // A condition is kind:value, and an empty one opens the skill at once. The fourth failure of
    // 3:4 is reached over two stages, 2 + 2, and 1:12 goes by gateNum 12, not by the stage's id,
    // 1. Unknown kinds stay hidden and closed.
    const struct {
        int family;
        const char *condition, *text;
        bool isShown, isOpen;
    } skills[] = {
        {5001, "", "默认解锁", true, true},
        {5002, "0:1", "默认解锁", true, true},
        {5003, "0:0", "默认解锁", false, false},
        {5004, "1:12", "通过第12关后解锁", true, true},
        {5005, "2:7", "获得悟空解锁", true, true},
        {5006, "3:4", "失败4次后解锁", true, true},
        {5007, "4:0", "不可使用的技能", false, false},
        {5008, "5:9", "等级达到9级后解锁", true, false},
        {5009, "77:1", "错误: 未知解锁类型!", false, false},
        {5010, "1:13", "通过第13关后解锁", true, false},
        {5011, "2:8", "获得解锁", true, false},
        {5012, "5:8", "等级达到8级后解锁", true, true},
    };
    for (const auto& skill : skills) {
        sm_skills row;
        row.skillId = skill.family * 1000, row.typeId = skill.family, row.unlock_acc_id_new = skill.condition;
        // Negative, so the last family comes first in the book: 5012 has the lowest order.
        row.unlock_order = -skill.family;
        tables.put(row);
    }
    sm_hero hero;
    hero.id = 101, hero.typeID = 7, hero.name = "悟空";
    tables.put(hero);
    sm_globalsettings settings;
    // Six open skills are needed for locking, and exactly six of the table's rows are open. The
    // cost list reads number:price, so an owner of 2 locks is offered the third for 50.
    settings.Skill_LockBtn_EnableCount = 6, settings.Skill_LockBtn_BuyCount_Cost = "3:50,4:80";
    tables.put(settings);
    sm_gate gate;
    gate.gateId = 1, gate.gateNum = 12;
    tables.put(gate);
    load();
    player.baseInfo.level = 8;
    player.heros.Dic[101] = {101, 1, 0};
    player.gates.GateList[1] = {.GateId = 1, .pass = 1, .fightNum_fail = 2};
    player.gates.GateList[2].fightNum_fail = 2;

    for (const auto& skill : skills) {
        const UI_SkillBooks::SkillInfo info{skill.family * 1000};
        EXPECT_EQ(info.UnlockCondition(), skill.text);
        EXPECT_EQ(info.shouldShownOnSkillBooks(), skill.isShown) << skill.condition;
        EXPECT_EQ(info.isUnlocked(), skill.isOpen) << skill.condition;
    }
    const UI_SkillBooks books;
    ASSERT_EQ(books.skills().size(), 9u);
    EXPECT_EQ(books.skills()[0].SkillTypeId(), 5012);
    player.privateState.skillLockerNumber = 2;
    EXPECT_EQ(books.SkillRelockerMaxCount(), 2);
    EXPECT_EQ(books.BuySkillRelockInfo(), std::pair(3, 50));

    player.baseInfo.cash = 60;
    FightProxy::Instance().BuySkillLockerCount(3);
    // Locking works as a switch: the second call for 5001 takes it out again and leaves 5002.
    FightProxy::Instance().SkillLock(5001);
    FightProxy::Instance().SkillLock(5002);
    FightProxy::Instance().SkillLock(5001);
    settle();
    EXPECT_EQ(player.baseInfo.cash, 10);
    EXPECT_EQ(player.privateState.skillReLocked, std::vector{5002});
    // Without the hero skill 5005 closes, which leaves five open skills, one short of the six.
    player.heros.Dic.clear();
    EXPECT_EQ(books.SkillRelockerMaxCount(), 0) << "too few skills are open";
}
