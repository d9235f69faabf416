#include "player/player_fixture.h"

#include "config/rows/pets.h"
#include "config/rows/tasks.h"
#include "player/rules/equip_positions.h"
#include "player/views/pet_views.h"
#include "player/views/small_views.h"
#include "player/views/task_views.h"

// Unix seconds of a moment in Beijing; day 0 is a Monday.
static constexpr std::int64_t at(int day, int hour) { return 1'704'038'400 + day * 86400 + hour * 3600; }
static void itIs(int day, int hour) { Clock::drive(at(day, hour) * 1000); }

TEST_F(PlayerTest, TheEventOfSevenDaysOpensDayByDay) {
    player.task.day7_startTs = int(at(0, 10));
    const struct {
        int day, hour, reached;
        bool isOpen;
    } cases[] = {
        {0, 9, 0, true}, {0, 11, 1, true}, {1, 0, 2, true}, {6, 1, 7, true}, {7, 23, 7, true}, {8, 0, 7, false}};
    const ActiveTaskUI_7day event;
    for (const auto& [day, hour, reached, isOpen] : cases) {
        itIs(day, hour);
        const auto days = event.GetTask_7DayInfo();
        EXPECT_EQ(std::ranges::count(days, true, &Item_7Day::isLock), reached) << day << " " << hour;
        EXPECT_EQ(ActiveTaskUI_7day::isOpenDay7_Happy(), isOpen) << day << " " << hour;
    }
    EXPECT_EQ(event.refershDownTs(), at(7, 0));
    player.task.day7_startTs = 0;
    EXPECT_EQ(event.refershDownTs(), 0);
    EXPECT_FALSE(ActiveTaskUI_7day::isOpenDay7_Happy());
}

TEST_F(PlayerTest, TasksBeginAnewAtMidnightAndOnMondays) {
    const struct { int day, nextMonday; } cases[] = {{0, 7}, {1, 7}, {5, 7}, {6, 7}, {7, 14}};
    for (const auto& [day, nextMonday] : cases) {
        itIs(day, 12);
        EXPECT_EQ(ActiveTaskUI_Daily{Enum_ActiveType::DailyTask}.refershDownTs(), at(day + 1, 0));
        EXPECT_EQ(ActiveTaskUI_Daily{Enum_ActiveType::WeekTask}.refershDownTs(), at(nextMonday, 0)) << day;
    }
}

TEST_F(PlayerTest, BoxesOpenWithActivityPoints) {
    const auto box = [](int points) { return sm_activepointreward{{}, points, points, 2, "1,5", "1,5"}; };
    load(box(20), box(40), box(60));
    player.task.dailyTaskPoint = 35;
    const ActiveBoxUI strip{Enum_ActiveType::DailyTask};
    const auto boxes = strip.boxList();
    ASSERT_EQ(boxes.size(), 3u);
    EXPECT_FLOAT_EQ(boxes[0].progress, 1.75f);
    EXPECT_FLOAT_EQ(boxes[1].progress, 0.75f);
    EXPECT_EQ(boxes[2].progress, 0);
    EXPECT_TRUE(boxes[0].isCanReceived());
    EXPECT_FALSE(boxes[1].isCanReceived());
    EXPECT_TRUE(strip.isExistUnawardedBox());
    player.task.activePointReceived = {"2-20"};
    EXPECT_FALSE(strip.isExistUnawardedBox());
}

TEST_F(PlayerTest, StaminaIsSoldInLimits) {
    sm_globalsettings settings;
    settings.BuyTiliCost = "50,30";
    settings.BuyTili_DailyMaxNum = "5";
    load(settings);
    const BuyTiliVo view;
    EXPECT_EQ(view.tili_buy_cost(), 50);
    EXPECT_EQ(view.tili_buy(), 30);
    player.privateState.buyTiliNum = 7;
    EXPECT_EQ(view.tili_buy_RemainNum(), 0);
    EXPECT_EQ(view.buyType(), 2);
    player.privateState.guanggaoGetTili_ts = now - 299;
    EXPECT_EQ(view.buyType(), 4);
    player.privateState.guanggaoGetTili_ts = now - 300;
    EXPECT_EQ(view.buyType(), 2);
}

TEST_F(PlayerTest, SharesAreShownInPercent) {
    load(sm_heroattr{.id = 1, .isPer = 1}, sm_heroattr{.id = 2});
    EXPECT_EQ(HeroAttrVo(1, 0.25f, false).attrVal, 25);
    EXPECT_EQ(HeroAttrVo(2, 0.25f, false).attrVal, 0.25f);
}

TEST_F(PlayerTest, APositionOfEquipmentKnowsItsBlueprints) {
    load(sm_equip_position{{}, 1, 1, 101}, sm_equip_position{{}, 2, 2, 102});
    player.store.items = {{101, 7}, {102, 3}};
    player.store.equipPosition = {{E_EquipPosition(2), {2, 5}}, {E_EquipPosition(1), {1, 6}}};
    std::vector<std::pair<int, int>> levels;
    for (const auto& [id, position] : EquipUIDataVo().GetEquipData())
        levels.emplace_back(position.level, position.tuzhiSelfNum());
    EXPECT_EQ(levels, (std::vector<std::pair<int, int>>{{5, 3}, {6, 7}}));
}

TEST(MonthLogin, KeepsTheDaysOfAMonth) {
    MonthLogin month{5};
    EXPECT_EQ(month.LoginDays(), 2);
    EXPECT_EQ(month.ToString(), "101" + std::string(28, '0'));
    EXPECT_TRUE(month.Login(-3).IsLogin(0));
    EXPECT_TRUE(month.Login(40).IsLogin(31));
    EXPECT_EQ(month.LoginDays(), 2); // no month has 32 days
}

TEST_F(PlayerTest, ThePriceOfHasteFallsWhileAnEggIsHatched) {
    sm_pet_egg egg, quick;
    egg.typeId = 1;
    egg.breedTs = 3600;
    egg.fastBreed_cost = "60";
    egg.per = "1,1,1,1;1,2,1,1;2,3,1,2";
    quick.typeId = 2;
    quick.breedTs = 300;
    quick.fastBreed_cost = "60";
    load(egg, quick, sm_glc2{.Pet_BreedLocationUnlockInfo = "2,100;3,200"});
    const auto price = [](int eggId, int secondsLeft) {
        return Vo_Pet_BreedInfo(Ins_BreedEggSlot{1, eggId, int(now) + secondsLeft, 1}).GetFastBreedCash();
    };
    EXPECT_EQ(price(1, 3600 - 25 * 60), 40);
    EXPECT_EQ(price(1, 0), 0);
    EXPECT_EQ(price(2, 10), 60);
    const auto priceOfPlace = [](int slot) {
        return Vo_Pet_BreedInfo(Ins_BreedEggSlot{slot}).buySlotCost().ToString();
    };
    EXPECT_EQ(priceOfPlace(3), "2,200");
    EXPECT_EQ(priceOfPlace(4), "2,0");
    const auto kinds = Vo_Pet_BreedPreviewInfo{1}.per();
    ASSERT_EQ(kinds.size(), 3u);
    EXPECT_DOUBLE_EQ(kinds[0].per, 25);
    EXPECT_DOUBLE_EQ(kinds[2].per, 50);
}

TEST_F(PlayerTest, AFullSetOfGemsIsWorthItsBest) {
    load(gem(5, 1, 5), gem(6, 1, 6), gem(7, 1, 7));
    const auto worth = [](std::vector<int> types) {
        equipItem position;
        for (const int type : types) position.gem[type].emplace().typeId = type;
        return position.qual();
    };
    EXPECT_EQ(worth({5, 6, 7}), 7);
    EXPECT_EQ(worth({5, 6}), 5);
    EXPECT_EQ(worth({5}), 1);
}
