/*
 * Checks the rules for what a player gains over time: reward texts, stamina, stage chests, timed
 * activities, guides, tasks and blueprints. Most tests load a few rows, set the player's records
 * by hand and compare the derived lists or numbers. Much of it concerns edges, such as a time that
 * is just reached, an id nobody knows or a text that can't be read. No server takes part, so the
 * records are written directly.
 */
#include "player/player_fixture.h"

#include "config/rows/activities.h"
#include "config/rows/tasks.h"
#include "config/rows/treasure_hunts.h"
#include "config/rows/unlocks.h"
#include "core/formats/data_error.h"
#include "player/rules/guides.h"
#include "player/rules/rewards.h"
#include "player/rules/stage_map.h"

TEST(RewardTexts, AreReadStrictly) {
    EXPECT_EQ(shown(ItemVo::ParsItemContentStr("")), "");
    EXPECT_EQ(shown(ItemVo::ParsItemContentStr("   ")), "");
    // Spaces around numbers are dropped, and equal types stay apart. A third number in an entry is
    // ignored.
    EXPECT_EQ(shown(ItemVo::ParsItemContentStr("1,100;1, 50 ")), "1,100;1,50");
    EXPECT_EQ(shown(ItemVo::ParsItemContentStr("1,100,7")), "1,100");
    // The zip variant adds up equal types at the place where the type first appears: 1 + 4 = 5.
    EXPECT_EQ(shown(ItemVo::ParsItemContentStr_zip("5,1;2,3;5,4")), "5,5;2,3");
    // An empty entry, a missing count, a word and a fraction each throw, so a bad text never gives
    // half a reward.
    for (const char* wrong : {"1,100;", "1,100;;2,1", "1", "a,1", "1,2.5"})
        EXPECT_THROW(ItemVo::ParsItemContentStr(wrong), DataError) << wrong;
}

TEST_F(PlayerTest, StaminaGrowsToItsLimit) {
    sm_globalsettings settings;
    settings.tili_RecoverTS = 300;
    settings.tili_RecoverrMax = 60;
    settings.tili_RecoverrMax_Add_HonourCard = 30;
    load(settings, sm_glc2{.daily_gategold_limit = 1000, .HonourCard_mulGoldGet = 0.25f});
    struct Case {
        int tili, secondsAgo, shown;
    };
    // One point comes for each 300 seconds. 70 is not cut down to the limit of 60, while a long
    // absence from 0 stops there. A time 900 seconds ahead takes 3 points off, but never below
    // zero.
    for (const auto& [tili, secondsAgo, shown] :
        {Case{10, 600, 12}, Case{70, 600, 72}, Case{0, 1'000'000, 60}, Case{10, -900, 7}, Case{1, -900, 0}}) {
        player.baseInfo.tili = tili;
        player.baseInfo.tili_ts = int(now) - secondsAgo;
        EXPECT_EQ(player.CurTili(), shown) << tili << " " << secondsAgo;
    }
    // One second short of a day: the card still raises the limit to 60 + 30 and the gold to 1000 x
    // 1.25, though no whole day is left.
    player.privateState.honourCardShop_ts = int(now) + 86399;
    EXPECT_EQ(player.GetTili_RecoverrMax(), 90);
    EXPECT_EQ(player.privateState.stageGoldOfDay(), 1250);
    EXPECT_EQ(player.privateState.HonourCardLeftDays(), 0);
    // A card that ends now has ended.
    player.privateState.honourCardShop_ts = int(now);
    EXPECT_EQ(player.GetTili_RecoverrMax(), 60);
    EXPECT_EQ(player.privateState.stageGoldOfDay(), 1000);
}

TEST_F(PlayerTest, TheStageMapEndsAtTheFirstClosedChapter) {
    sm_gate gate;
    gate.gateId = 11;
    gate.first_ts1 = "2";
    gate.first_ts2 = "4";
    gate.gateName = "竹林";
    // Chapter 2 depends on stage 11 and chapter 3 on stage 12, which was never fought. Chapter 4
    // depends on none but lies behind the closed one, so the list has two entries.
    load(gate, sm_gate_chapter{{}, 1, 1, 0}, sm_gate_chapter{{}, 2, 2, 11}, sm_gate_chapter{{}, 3, 3, 12},
        sm_gate_chapter{{}, 4, 4, 0});
    player.gates.UnlockedGatesMaxId = 11;
    player.gates.newChapterId = 2;
    player.gates.GateList[11] = {11, {3, 1}, 240, 1};
    ASSERT_EQ(player.GetMapChapterVos().size(), 2u);
    EXPECT_EQ(player.GetMapChapterVos()[1].tag, 1);
    // A stage that was reached but not passed doesn't open the next chapter.
    player.gates.GateList[11].pass = 0;
    EXPECT_EQ(player.GetMapChapterVos().size(), 1u);

    const auto boxes = player.GetGateInfoVos();
    ASSERT_EQ(boxes.size(), 1u);
    EXPECT_EQ(boxes[0][1].desc(), "生存超过4分钟才可领取");
    // Exactly 4 minutes are enough: 4 x 60 = 240.
    EXPECT_TRUE(boxes[0][1].IsSatisfyCondition()); // 240 seconds
    // Chests are counted from 1 in the record, so the {3, 1} above leaves the middle one, at index
    // 1.
    EXPECT_FALSE(boxes[0][1].isReviced());
    EXPECT_FALSE(boxes[0][2].IsSatisfyCondition());
    EXPECT_EQ(boxes[0][2].titleName(), "通过竹林");
    // Once all three are taken, in whatever order, the stage drops out of the list.
    player.gates.GateList[11].FirstReward = {3, 1, 2};
    EXPECT_TRUE(player.GetGateInfoVos().empty());
}

TEST_F(PlayerTest, ActivitiesRunFromTheirStartUntilTheirEnd) {
    const auto during = [](int type, std::int64_t start, std::int64_t end) {
        return sm_activity_time{{}, 1, type, 1, "", std::to_string(start), std::to_string(end)};
    };
    sm_activity_time unreadable = during(6, 0, now + 10);
    unreadable.startTs = "";
    const auto hunt = [](int id, int type) { return sm_limitedtime_treasurehunt{.id = id, .type = type}; };
    // The start belongs to the time and the end doesn't: type 0 begins at this very second, type 5
    // is over at it.
    load(during(0, now, now + 10), during(5, now - 10, now), unreadable, during(6, now, now + 10), hunt(1, 5),
        hunt(2, 6), hunt(3, 6));
    EXPECT_FALSE(Player::GetOrderMo(0));
    EXPECT_TRUE(Player::Active_IsHasEnd(5));
    EXPECT_FALSE(Player::Active_IsHasEnd(6));
    // Row 0 of type 6 is the unreadable one, so it has to be passed over for the next row of that
    // type.
    EXPECT_EQ(Player::GetOrderMo(6), &GameConfigData::Getactivity_timeMo(6)[1]);
    // A type without any row counts as ended.
    EXPECT_TRUE(Player::Active_IsHasEnd(27));
    // Two hunts share type 6, but it is named once; type 5 is over.
    EXPECT_EQ(Player::limitTs_active(), std::vector{E_FunUnlockType(6)});
    EXPECT_EQ(takeLog(), "") << "an activity need not have a time";
}

TEST_F(PlayerTest, AGuideWithAnUnreadablePlaceTakesTheUsualOne) {
    load(sm_guide{.id = 3, .stepId = 1, .arrOffsetPos = "5", .tipsOffsetPos = "-20,1.5"},
        sm_guide{.id = 3, .stepId = 2, .tipsOffsetPos = "5,up"});
    const std::vector<sGuidInfo> steps = Player::GetGuides().get(3);
    ASSERT_EQ(steps.size(), 2u);
    // One number makes no place, so the whole default is used. In the second step the readable 5
    // isn't kept either.
    EXPECT_EQ(steps[0].arrOffsetPos, (Vec2{0, 100}));
    EXPECT_EQ(steps[0].tipsOffsetPos, (Vec2{-20, 1.5f}));
    EXPECT_EQ(steps[1].tipsOffsetPos, (Vec2{0, 400}));
}

TEST_F(PlayerTest, TasksWithARewardComeFirst) {
    sm_activeTask daily, other;
    daily.id = 1;
    daily.type = 2;
    daily.gotoType = int(Enum_GotoType::MainGate_Fight);
    daily.cmd = 201;
    daily.paras = "110011003";
    daily.activePoint = "5,10";
    daily.prizes = "1,100";
    other.id = 2;
    other.type = 1;
    other.day = 3;
    load(daily, other);
    for (const auto& [uid, state] : {std::pair{1, 4}, {2, 2}, {3, 3}, {4, 2}})
        player.task.activeTaskInfo[uid] = {uid, 1, 0, state};
    player.task.activeTaskInfo[5] = {5, 2, 0, 3};
    std::vector<int> states;
    for (const auto& task : player.task.ActiveTask_Sorted(Enum_ActiveType::DailyTask, 1)) states.push_back(task.state);
    // State 3 comes first and state 4 last. Task 5 is in state 3 too, but its row is of another
    // type.
    EXPECT_EQ(states, (std::vector{3, 2, 2, 4}));
    EXPECT_EQ(player.task.ActiveTask_Sorted(Enum_ActiveType::happy_Day7, 3).size(), 1u);
    EXPECT_TRUE(player.task.ActiveTask_Sorted(Enum_ActiveType::happy_Day7, 2).empty());
    EXPECT_EQ(player.task.activeTaskInfo[2].paras(), "110011003");
    // Tasks 2 and 3 share a row, so the state makes the difference: in state 3 there is nowhere to
    // go.
    EXPECT_EQ(player.task.activeTaskInfo[3].gotoType(), Enum_GotoType::Unknown);
    // The active points come before the prizes.
    EXPECT_EQ(shown(player.task.activeTaskInfo[2].reward()), "5,10;1,100");
}

TEST_F(PlayerTest, RewardsAreShownItemsFirst) {
    load();
    own(12, 1), own(13, 2);
    ownGem(31, 70, 0);
    // rewards has to be a template to accept this local type, and it finds the three lists by
    // their member names.
    const struct {
        std::vector<std::string> reward;
        std::vector<int> reward_equip;
        std::string reward_Gem;
    } reply{{"5,1", "2,3", "5,4"}, {12, 99, 13}, "31,x,,12"};
    // Equipment and gems follow the items and are shown by type instead of uid. Left out are 99,
    // which isn't owned, the parts that are no numbers, and 12, which is equipment and not a gem.
    EXPECT_EQ(shown(rewards(reply)), "5,5;2,3;1,1;2,1;70,1");
    EXPECT_EQ(rewards(reply)[3].uid, "13");
    EXPECT_EQ(player.store.ConverItemVoToIns_Equip(rewards(reply)[3])->typeId, 2);
    EXPECT_FALSE(player.store.ConverItemVoToIns_Equip(rewards(reply)[4])) << "a gem is no equipment";
}

TEST_F(PlayerTest, BlueprintsAreListedAndWashingAGemHasItsPrice) {
    sm_globalsettings settings;
    settings.XILianGemlNeedXILianStone = "4:701,2;5:701,6";
    load(settings, item(101, EnumItemType::Tuzhi), item(102, EnumItemType::Tuzhi), item(103, EnumItemType::Gold));
    player.store.items = {{101, 7}, {103, 1}, {999, 1}, {102, 3}};
    // 103 is of another type and 999 has no row, so neither is listed. 102 comes first although it
    // was stored last.
    EXPECT_EQ(shown(player.store.GetTuzhiList()), "102,3;101,7");
    EXPECT_EQ(Info_Store::xiLianStone(5)->ToString(), "701,6");
    // A key that the setting doesn't name gives no price instead of a price of zero.
    EXPECT_FALSE(Info_Store::xiLianStone(6));
}
