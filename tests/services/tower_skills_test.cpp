/*
 * Checks the skills lent for the tower: how a set is drawn, locked, refreshed and paid for, and
 * what the server is told of it. SetUp writes the rows and load() takes them in; after that the
 * proxy works on the tower part of the player, which the tests also set and read directly.
 * Requests and their answers run through the fixture, so settle() has to come before a look at
 * what was asked or at what an answer changed.
 */
#include "config/rows/skills.h"
#include "services/fights/fight_proxy.h"
#include "services/services_fixture.h"

#include <set>

// Ten families of active skills and seven of passive ones, three stars each. Active 5001 composes with passive 6001,
// and 6099 can never be used.
class TowerSkillsTest : public ServicesTest {
protected:
    TowerSkillsTest() : ServicesTest(ASSETS_DIR) {}

    const FightProxy& proxy = FightProxy::Instance();
    Ins_TowerGateInfo& tower = player.gates.TowerGate;

    // An id is family * 1000 + star, so 5002002 is family 5002 with two stars. The checks take ids
    // apart again with / 1000 and % 10. New rows need a load() after them.
    void put(int family, int type, const char* partners = "", const char* condition = "") {
        for (int star = 1; star <= 3; ++star) {
            sm_skills row;
            row.skillId = family * 1000 + star, row.typeId = family, row.starLv = star, row.skillType = type;
            row.supperLv = 3, row.composeSkill = partners, row.unlock_acc_id_new = condition;
            tables.put(row);
        }
    }

    void SetUp() override {
        ServicesTest::SetUp();
        for (int i = 1; i <= 10; ++i) put(5000 + i, 1, i == 1 ? "6001" : "");
        for (int i = 1; i <= 7; ++i) put(6000 + i, 2);
        put(6099, 2, "", "4:0");
        sm_globalsettings settings;
        // One refresh a day is free; each further one costs 50 of kind 2, which is taken from the
        // cash.
        settings.tower_refreshCost = "2:50", settings.tower_daily_refreshChanceNum = 1;
        tables.put(settings);
        load();
    }

    static std::set<int> families(const std::vector<SkillItemVo>& cards) {
        std::set<int> all;
        for (const SkillItemVo& card : cards) all.insert(card.typeId / 1000);
        return all;
    }
    bool hasPartner() const {
        return std::ranges::any_of(tower.skill_beidong, [](const auto& slot) { return slot.second / 1000 == 6001; });
    }
};

// The draw varies, hence twenty runs. A std::set drops doubles, so a size of 6 proves six
// different families on each side.
TEST_F(TowerSkillsTest, LentSkillsAreDrawnOnceAndNeverTwiceOfAKind) {
    for (int run = 0; run < 20; ++run) {
        // The tower must be empty for a new draw: a set that is already there would be returned
        // without a request, and the count of 20 below would not be reached.
        tower = {};
        const ChallengeStateSkillInfo set = proxy.GetTowerGateSkillInfo();
        EXPECT_EQ(families(set.zhudongSkillList).size(), 6u);
        EXPECT_EQ(families(set.beidongSkillList).size(), 6u);
        EXPECT_FALSE(families(set.beidongSkillList).contains(6099));
        for (const SkillItemVo& card : set.beidongSkillList) EXPECT_EQ(card.typeId % 10, 3);
        // Active skills are lent with two stars. Only 5001 may come with three, and just when its
        // partner 6001 was drawn among the passive ones of the same set.
        for (const SkillItemVo& card : set.zhudongSkillList)
            EXPECT_EQ(card.typeId % 10, card.typeId / 1000 == 5001 && hasPartner() ? 3 : 2);
    }
    settle();
    const std::size_t asked = this->asked().size();
    EXPECT_EQ(asked, 20u);
    proxy.GetTowerGateSkillInfo();
    settle();
    EXPECT_EQ(this->asked().size(), asked) << "a set that is there stays";
}

TEST_F(TowerSkillsTest, TheServerHearsOfActiveSkillsFirstThenOfTheLocks) {
    proxy.GetTowerGateSkillInfo();
    settle();
    EXPECT_EQ(lastCommand().paras.at(0).text(), "1") << "a number at the first draw, later a truth";

    tower.skill_zhudong = {{0, 5002002}, {1, 5003002}};
    tower.skill_zhudong_lockState = {{0, 1}, {1, 0}};
    tower.skill_beidong = {{0, 6002003}};
    tower.skill_beidong_lockState = {{0, 1}};
    // The order is active skills, passive skills, active locks, passive locks. Active slot 1
    // starts with lock 0 above and is 1 here, because the call below locks 5003002. The refresh
    // sends the same four parts after its own flag.
    const std::string slots = R"({"0":5002002,"1":5003002},{"0":6002003},{"0":1,"1":1},{"0":1}])";
    proxy.ChangeTowerGateSkillLock(5003002);
    settle();
    EXPECT_EQ(lastAsked(), "6810[" + slots);
    proxy.TowerRefreshSkills(true);
    settle();
    EXPECT_EQ(lastAsked(), "6809[true," + slots);
}

TEST_F(TowerSkillsTest, CardsTellTheirStarsAndTheirPartners) {
    // All three rows have supperLv 3, yet the third star means different things: for active 5001
    // it is a super form that counts as level 1 of 2, for passive 6001 simply level 3 of 3.
    const struct {
        int skill;
        bool isTupo;
        int lv, maxLv;
    } cards[] = {{5001002, false, 2, 2}, {5001003, true, 1, 2}, {6001003, false, 3, 3}};
    for (const auto& [skill, isTupo, lv, maxLv] : cards) {
        const SkillItemVo card{skill};
        EXPECT_EQ(std::tuple(card.isTupo(), card.lv(), card.maxLv()), std::tuple(isTupo, lv, maxLv)) << skill;
    }

    // The offered skill composes with 5002 and 5003, and the player owns 5003 and 5004. So only
    // the second partner flickers on the card, and among the owned skills only 5003001 does.
    put(6010, 2, "5002,5003");
    load();
    const std::vector owned{5003001, 5004001};
    const SkillItemVo offered{6010001, owned};
    const std::vector<ComposeSkillVo> partners = offered.composeSkill();
    ASSERT_EQ(partners.size(), 2u);
    EXPECT_TRUE(!partners[0].isFlicker() && partners[1].isFlicker());
    const std::vector<SkillItemVo> own = FightSkillInfo{{offered}, owned}.zhudongSkill();
    EXPECT_TRUE(own[0].isFlicker && !own[1].isFlicker);
    EXPECT_TRUE(SkillItemVo{6010001}.composeSkill().empty()) << "outside a fight it has none";
}

TEST_F(TowerSkillsTest, LockedSkillsStayAndFollowTheirPartners) {
    tower.skill_zhudong = {{0, 5002002}, {1, 5001003}, {2, 5003002}};
    tower.skill_beidong = {{0, 6002003}, {1, 6001003}};
    std::string locks;
    // Writes one digit for each card, the three active ones first and then the two passive ones.
    // In "01001" the active slot 1 and the passive slot 1 are locked.
    const auto show = [&](const ChallengeStateSkillInfo& set) {
        locks.clear();
        for (const auto* cards : {&set.zhudongSkillList, &set.beidongSkillList})
            for (const SkillItemVo& card : *cards) locks += card.isLock ? '1' : '0';
    };
    proxy.ChangeTowerGateSkillLock(5002002, show);
    settle();
    EXPECT_EQ(locks, "00000") << "the first active skill stays free";
    proxy.ChangeTowerGateSkillLock(5001003, show);
    settle();
    EXPECT_EQ(locks, "01001") << "a super form holds its partner";

    player.baseInfo.cash = 80;
    // With true the refresh takes no cash. The locked pair has to stay in its slots while the rest
    // is drawn anew.
    proxy.TowerRefreshSkills(true, show);
    settle();
    EXPECT_EQ(tower.skill_zhudong.get(1), 5001003);
    EXPECT_EQ(tower.skill_beidong.get(1), 6001003);
    EXPECT_EQ(player.baseInfo.cash, 80);
    // This frees the partner alone; 5001 stays locked in its slot. From here each draw may lose or
    // regain 6001, and the star of 5001 follows it: three with the partner, two without.
    proxy.ChangeTowerGateSkillLock(6001003);
    settle();
    for (int run = 0; run < 20; ++run) {
        proxy.TowerRefreshSkills(false);
        settle();
        EXPECT_EQ(tower.skill_zhudong.get(1), hasPartner() ? 5001003 : 5001002);
    }
    // Twenty refreshes at 50 take 1000 from the 80, which leaves -920. The counter shows 21
    // because the free refresh counts too.
    EXPECT_EQ(player.baseInfo.cash, 80 - 20 * 50);
    EXPECT_EQ(tower.RefreshSkillTimes, 21);
}

TEST_F(TowerSkillsTest, NewSkillsAreFreeOnceADayAndThenForWhoCanPay) {
    // With none taken, the refresh is offered even to a player who has nothing. After that kind 2
    // looks at the cash and kind 1 at the gold: 49 is too little, 50 is just enough, and plenty of
    // the other does not help. Kind 3 is not offered, however much there is.
    const struct {
        const char* cost;
        int taken, gold, cash;
        bool isOffered;
    } cases[] = {{"2:50", 0, 0, 0, true}, {"2:50", 1, 900, 49, false}, {"2:50", 1, 0, 50, true},
        {"1:50", 1, 49, 900, false}, {"1:50", 1, 50, 0, true}, {"3:50", 1, 900, 900, false}};
    for (const auto& [cost, taken, gold, cash, isOffered] : cases) {
        sm_globalsettings settings;
        settings.tower_refreshCost = cost, settings.tower_daily_refreshChanceNum = 1;
        tables = {};
        tables.put(settings);
        load();
        tower.RefreshSkillTimes = taken;
        player.baseInfo.gold = gold, player.baseInfo.cash = cash;
        EXPECT_EQ(ChallengeStateSkillInfo().isCanRefersh(), isOffered) << cost << " " << gold << " " << cash;
    }
}

TEST_F(TowerSkillsTest, WhatTheServerRefusesChangesNothing) {
    const ChallengeStateSkillInfo set = proxy.GetTowerGateSkillInfo();
    settle();
    const Json before = toJson(tower);
    answer = [](const ReqVo&) { return RespVo{ErrCode::notenough_cash_msg}; };
    proxy.TowerRefreshSkills(false);
    // The second active skill is chosen because the first cannot be locked, so a refusal would not
    // show there. The comparison as JSON covers the whole tower state, its counter of refreshes
    // included.
    proxy.ChangeTowerGateSkillLock(set.zhudongSkillList[1].typeId);
    settle();
    EXPECT_EQ(toJson(tower), before);
}
