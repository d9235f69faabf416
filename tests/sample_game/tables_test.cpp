#include "core/dates.h"
#include "tables/game.h"
#include "tables/moment.h"

#include "config/rows/activities.h"
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/skills.h"
#include "config/rows/world_boss.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

using namespace Tables;

namespace fs = std::filesystem;

static const std::string sample = SOURCE_DIR "/sample", assets = SOURCE_DIR "/assets";
static constexpr std::int64_t today = 1'767'196'800; // a midnight in China

struct Mistake {
    std::string table, from, to, complaint;
};

// Makes all the mistakes in a copy of the sample game and expects the checker to find each of them.
static void expectComplaints(const std::vector<Mistake>& mistakes) {
    const fs::path folder = fs::path(testing::TempDir()) / "changed_tables";
    fs::remove_all(folder);
    fs::copy(sample, folder);
    for (const auto& [table, from, to, complaint] : mistakes) {
        std::stringstream text;
        text << std::ifstream(folder / table).rdbuf();
        std::string changed = text.str();
        const std::size_t at = changed.find(from);
        ASSERT_NE(at, std::string::npos) << table << " lacks " << from;
        std::ofstream(folder / table) << changed.replace(at, from.size(), to);
    }
    std::ostringstream out;
    Faults faults(out);
    const Game game(folder, assets, today, faults);
    if (!faults.count()) check(game, faults);
    for (const Mistake& mistake : mistakes)
        EXPECT_NE(out.str().find(mistake.complaint), std::string::npos)
            << "expected: " << mistake.complaint << "\nbut it said:\n"
            << out.str();
}

TEST(SampleGame, TextThatIsNoTableIsToldWithItsPlace) {
    expectComplaints({
        {"item.tsv", "\n2\t", "\n1\t", "item.tsv:3:1: the row 1 stands in line 2 already"},
        {"item.tsv", "\n4\t", "\n4.0\t", "item.tsv:5:1: typeId: is no whole number\n    4.0\n    ^~~\n"},
        {"gem.tsv", "position", "positoin",
            "gem.tsv:1:11: the table has no column \"positoin\"; did you mean \"position\"?"},
        {"shop.tsv", "\t68\n", "\t68\tnew\n", "there are more cells here than the 4 columns that the first line names"},
    });
}

TEST(SampleGame, EveryKindOfWrongCellIsToldWithTheReason) {
    expectComplaints({
        {"item.tsv", "\tyuanbao\t", "\tyuanbo\t",
            "item.tsv:3:6: icon: there is no drawing \"yuanbo\"; did you mean \"yuanbao\"?\n    yuanbo\n    ^~~~~~\n"},
        {"monster_Skill.tsv", "30157\t1.5\t1\t8", "30157\t1.5\t1\t4", "skillType: \"4\" is no word of the game here"},
        {"firstrecharge_reward.tsv", "10302,3", "10309,3",
            "reward: the table item has no row 10309\n    50205,1;10309,3\n            ^~~~~\n"},
        {"firstrecharge_reward.tsv", "1,10000", "1,10000;", "reward: nothing stands here; expected item"},
        {"firstrecharge_reward.tsv", "2,200", "2,0", "reward: is no count of 1 or more"},
        {"shop_daily.tsv", "\t101,5", "\t20101,5", "reward: is no reward, as players can't use it\n    20101,5\n"},
        {"activeTask.tsv", "1101001,2", "1101001,1", "num: waits for luck: the tasks before it give pieces for 0"},
        {"activeTask.tsv", "\t50202,1;", "\t", "roleCard: no task of the story gives this card"},
        {"activeTask.tsv", "\t202\t", "\t207\t", "cmd: nothing counts this"},
        {"plot.tsv", "\t2\t\t0\t\tstory", "\t2\t\t\t\tstory",
            "speakerRes: the picture of the speaker before would stay"},
        {"fabao.tsv", "5011\t", "5011,4999\t", "skillIds: the table predicate has no row 4999"},
        {"activity_time.tsv", "today+14\t1", "today+14\t9", "orderId: limitedtime_treasurehunt has no row 27-9"},
        {"activity_time.tsv", "today+28", "today28", "endTs: is no time; write today, today+7 or today+7 20:00"},
        {"activepointreward.tsv", "\t120\t1", "\t50\t1", "pointId: must be more than in the row before"},
        {"activity_lottery_tree.tsv", "0.2\t", "0.3\t", "the chances add up to 1.1"},
        {"activity_lotterynum_accumulate.tsv", "601,20;", "1,20;", "reward: no gold reaches the player this way"},
        {"activity_promopackinfo.tsv", "\t50101,10\t", "\t50102,10\t",
            "heroDebris_need: no pack on sale holds these tokens"},
        {"hero.tsv", "baihuaxiuIcon", "portrait_sword_maiden", "headImg: players can choose no portrait"},
        {"shop_daily.tsv", "\n10001\t10001", "\n10001\t10099", "the game asks for the row 10001 by its number"},
        {"skills.tsv", "\n6012002\t6012002\t6012003\t1\t6012\t2", "\n6012002\t6012002\t6012003\t1\t6012\t1",
            "starLv: another skill of this family has the same star level"},
        {"waves.tsv", "1002:40\t10\t16", "1002:40\t9\t16", "minnum: only 8 come, as the shares do not divide it"},
        {"monster.tsv", "\n1001\t1101\t蘑菇小妖\t1\t1\tnone\t1\t", "\n1001\t1101\t蘑菇小妖\t1\t1\tnone\t\t",
            "monsterType: nothing stands here"},
        {"waves.tsv", "CountSeconds:40", "", "condition: nothing ends this wave"},
        {"waves.tsv", "KillMonsterId:3001", "KillMonsterId:3002", "the monster 3002 does not come in this wave"},
        {"waves.tsv", "BossHpLittleThanX:30", "KillMonsterId:3010", "(isBianshen 1) is held at BossHpLittleThanX"},
        {"gate.tsv", "demon_scarecrow\t110011002", "demon_scarecrow\t110011001",
            "unlockGateId: each stage of the story opens when the one before is passed"},
        {"gate.tsv", "\n110012001\t2", "\n110012001\t1", "chapterId: a chapter's window shows ten stages"},
        {"token_publicgift.tsv", "TAOHUA", "TaoHua", "tokenCode: write it in capitals"},
        {"globalsettings.tsv", "20,40,80", "20",
            "reliveLimit: globalsettings.Relive_cost has prices for 1 revivals only"},
        {"predicate.tsv", "技能伤害提升X%\thero\tmulDamage\t0.05", "技能伤害提升X%\thero\tmulDamage\t0",
            "desc: players would read the letter X, as its number is 0"},
        {"equip.tsv", "1101001", "1101002", "typeId: must end in 0, the quality, 00 and the rarity"},
    });
}

TEST(SampleGame, WidgetsThatTheGuidePointsAtAreLookedForInTheirWindows) {
    const fs::path folder = fs::path(testing::TempDir()) / "some_windows";
    fs::remove_all(folder);
    fs::create_directories(folder / "windows");
    fs::create_directory_symlink(assets + "/art", folder / "art");
    fs::copy(assets + "/windows/styles.window", folder / "windows");
    std::ofstream(folder / "windows/pieces.window") << "piece GateRow\n  button StartButton button\n";
    std::ofstream(folder / "windows/UI_GateListWindow.window")
        << "window UI_GateListWindow\n  node Panel\n    scroll ScrollView\n      use GateRow Row\n";
    std::ofstream(folder / "windows/UI_TaskInfoWindow.window")
        << "window UI_TaskInfoWindow\n  node Panel\n    button CloseButton button\n";
    std::ostringstream out;
    Faults faults(out);
    const Game game(sample, folder, today, faults);
    const std::set<std::string> unbuilt = checkWidgets(game, faults);
    EXPECT_EQ(faults.count(), 1) << out.str();
    EXPECT_NE(out.str().find("btnPath: UI_TaskInfoWindow has no widget of this name here"), std::string::npos);
    EXPECT_TRUE(unbuilt.contains("UI_ShopWindow"));
    EXPECT_FALSE(unbuilt.contains("UI_GateListWindow"));
}

TEST(SampleGame, TheClientLoadsThePackedTablesAndFindsEventsUnderWay) {
    std::ostringstream out;
    Faults faults(out);
    const Game game(sample, assets, today, faults);
    GameConfigData::InitMsgp(writeDocument(game.data));

    const auto& store = GameConfigData::Ins();
    EXPECT_EQ(GameConfigData::GetheroType_typeIdMo(1).size(), 5u);
    for (const int hunt : {27, 28}) {
        const sm_activity_time& window = GameConfigData::Getactivity_timeMo(hunt)[0];
        EXPECT_EQ(window.startTs, std::to_string(today)) << hunt;
        EXPECT_GT(std::stoll(window.endTs), today) << hunt;
    }
    EXPECT_EQ(store.Worldboss_Turnnum()[0].startTs, std::to_string(today));
}

static void loadSample() {
    std::ostringstream out;
    Faults faults(out);
    GameConfigData::InitMsgp(writeDocument(Game(sample, assets, today, faults).data));
}

TEST(SampleGame, EachStarOfTheAuraHasASizeOfItsOwn) {
    loadSample();
    for (int id = 6003002; id <= 6003006; ++id)
        EXPECT_GT(GameConfigData::GetskillsMo(id)->bullet_size, GameConfigData::GetskillsMo(id - 1)->bullet_size)
            << id << " would not reach an aura that burns already";
}

// The largest of several free re-rolls counts, several revivals are spent at one fall, and of two equal affixes of a
// piece the later one takes the earlier one's place.
TEST(SampleGame, PowersOfOneKindKeepTheirWordTogether) {
    loadSample();
    std::set<int> rerolls;
    for (const sm_predicate& power : GameConfigData::Ins().Predicate()) {
        if (power.actionType == "extraSkillRefresh") {
            EXPECT_TRUE(rerolls.insert(power.P1_As_int()).second) << power.id << " adds nothing to another one";
        }
        if (power.actionType == "extraReliveTime") {
            EXPECT_GE(power.P2_As_float(), 0.5f) << power.id;
        }
    }
    for (const sm_equip& piece : GameConfigData::Ins().Equip()) {
        std::set<std::string> kinds;
        for (const auto& [quality, id] : StrParser::Parser(piece.qual_predicateId).CommaSemicolon_IntTuples()) {
            const sm_predicate& affix = *sm_predicate::byId(id);
            if (!kinds.emplace(affix.actionType).second) {
                EXPECT_NE(std::string(affix.desc).find("总共"), std::string::npos) << affix.id;
            }
        }
    }
}

TEST(SampleGame, TimesCountFromMidnightInChina) {
    EXPECT_EQ(midnightBefore(today + 86399), today);
    EXPECT_EQ(midnightBefore(today + 86400), today + 86400);
    const std::pair<std::string, std::int64_t> times[] = {{"today", today}, {"today+7", today + 7 * 86400},
        {"today-1 20:30", today - 86400 + 20 * 3600 + 30 * 60}, {"1700000000", 1'700'000'000}};
    for (const auto& [text, time] : times) EXPECT_EQ(readMoment(text, today), time) << text;
    for (const char* text : {"", "tomorrow", "today+", "today+1x", "today 24:00", "today 9:5", "12:00"})
        EXPECT_FALSE(readMoment(text, today)) << text;
}
