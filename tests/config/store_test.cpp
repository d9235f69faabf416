/*
 * Checks the store that the rest of the program reads config from: loading it from the binary form
 * or from JSON, finding rows by key, and what is logged when a key is missing. A load replaces the
 * whole store or, if the document is damaged, leaves the old one in place. Most tests load a few
 * rows, query through GameConfigData and then take the log, so the order of queries and takeLog
 * calls matters.
 */
#include "config/rows/activities.h"
#include "config/rows/equipment.h"
#include "config/rows/plots.h"
#include "config/rows/settings.h"
#include "config/rows/texts.h"
#include "core/formats/data_error.h"
#include "loaded.h"

#include <cmath>
#include <set>

class Store : public LoadedConfig {};

static sm_plot line(int gateId, int stage, int order) {
    sm_plot plot;
    plot.gateId = gateId;
    plot.stage = stage;
    plot.order = order;
    return plot;
}

TEST_F(Store, EachTableHasItsOwnNameAndGivesRowsByIdWhereItsKeyIsANumber) {
    load();
    std::set<std::string_view> names;
    for (const config::TableInfo& table : config::allTables()) {
        SCOPED_TRACE(table.name);
        // The insert fails for a name seen before, which is how a repeated table name is caught.
        EXPECT_TRUE(names.insert(table.name).second);
        // These tables have no single number as a key, so a lookup by id is an error of the
        // caller. The others are merely empty here and answer null.
        if (table.isSettings() || table.isList || table.hasTextKey())
            EXPECT_THROW(config::rowById(table.record, 0), std::logic_error);
        else
            EXPECT_EQ(config::rowById(table.record, 0), nullptr);
    }
}

TEST_F(Store, FindsRowsByTheirKeys) {
    load(sm_errmsg{.no = 7, .msg = "seven"}, sm_equip_power{.rarity = 3, .position = 2, .qual = 5, .power = 1.5f},
        sm_localtexts{.tid = "UI_Login_Title", .zh = "登录"}, line(101, 2, 1), line(101, 3, 1), line(101, 2, 2));
    EXPECT_EQ(GameConfigData::GeterrmsgMo(7)->msg, "seven");
    EXPECT_EQ(sm_errmsg::byId(7), GameConfigData::GeterrmsgMo(7));
    // The arguments are rarity, qual and position, while the row declares position before qual.
    EXPECT_EQ(GameConfigData::Getequip_powerMo(3, 5, 2)->power, 1.5f);
    EXPECT_EQ(GameConfigData::GetlocaltextsMo("UI_Login_Title")->zh, "登录");
    ASSERT_EQ(GameConfigData::GetplotMo(101, 2).size(), 2u);
    EXPECT_EQ(GameConfigData::GetplotMo(101, 2)[1].order, 2);
    // The equal addresses show that both ways reach the same stored row. The stage 2 rows lie side
    // by side although a row of stage 3 was put between them.
    EXPECT_EQ(sm_plot::GetDialog(101, 2, 2), &GameConfigData::GetplotMo(101, 2)[1]);
    EXPECT_EQ(sm_plot::GetDialog(101, 2, 3), nullptr);
    EXPECT_EQ(takeLog(), "");
}

TEST_F(Store, ReportsMissingKeysButNotTheNumberZero) {
    load();
    EXPECT_EQ(GameConfigData::GeterrmsgMo(-1), nullptr);
    EXPECT_EQ(takeLog(), "未找到errmsg配置【-1】\n");
    EXPECT_EQ(GameConfigData::GetlocaltextsMo(""), nullptr);
    EXPECT_EQ(takeLog(), "未找到localtexts配置【】\n");
    EXPECT_EQ(GameConfigData::GetfabaoMo(3, -1), nullptr);
    // The parts of a key are joined by a dash, so 3 and -1 read as 3--1.
    EXPECT_EQ(takeLog(), "未找到fabao配置【3--1】\n");
    EXPECT_TRUE(GameConfigData::GetwavesMo(5).empty());
    EXPECT_EQ(takeLog(), "未找到waves配置【5】\n");
    // Key 0 finds nothing and says nothing, and contains is silent for any missing number such as
    // 5.
    EXPECT_EQ(GameConfigData::GeterrmsgMo(0), nullptr);
    EXPECT_FALSE(GameConfigData::Ins().Errmsg().contains(5));
    EXPECT_EQ(takeLog(), "");
}

TEST_F(Store, ShowsTablesInTheOrderOfTheDocument) {
    load(sm_errmsg{.no = 9}, sm_errmsg{.no = 2}, sm_errmsg{.no = 5}, sm_activity_time{.type = 28, .orderId = 1},
        sm_activity_time{.type = 27, .orderId = 2}, sm_activity_time{.type = 28, .orderId = 3});
    std::string order;
    for (const sm_errmsg& row : GameConfigData::Ins().Errmsg()) order += std::to_string(row.no);
    EXPECT_EQ(order, "925");
    order.clear();
    const auto windows = GameConfigData::Ins().Activity_Time();
    for (const auto& entry : windows.entries())
        for (const sm_activity_time& row : windows.rows(entry))
            order += std::to_string(entry.number) + ":" + std::to_string(row.orderId) + " ";
    // A key takes its place from its first row, and later rows join it there: the third row goes
    // to 28, ahead of the 27 that was put before it.
    EXPECT_EQ(order, "28:1 28:3 27:2 ");
}

TEST_F(Store, ReadsMissingSettingsAsZeros) {
    load();
    EXPECT_FALSE(GameConfigData::Ins().hasSettings());
    EXPECT_EQ(GameConfigData::Ins().globalsettings().sweepMaxNum, 0);
    load(sm_globalsettings{.sweepMaxNum = 3}, sm_glc2{.gateVarHp_Max = 20});
    EXPECT_TRUE(GameConfigData::Ins().hasSettings());
    EXPECT_EQ(GameConfigData::Ins().globalsettings().sweepMaxNum, 3);
    EXPECT_EQ(GameConfigData::Ins().glc2().gateVarHp_Max, 20);
}

TEST_F(Store, SaysThatItIsEmptyBeforeTheLoad) {
    int done = 0;
    // Without any data the callback still runs, but the store is not ready. Even key 0, otherwise
    // silent, then logs that nothing is loaded.
    GameConfigData::InitMsgp({}, [&] { ++done; });
    EXPECT_EQ(done, 1);
    EXPECT_FALSE(GameConfigData::IsReady());
    EXPECT_EQ(GameConfigData::GeterrmsgMo(0), nullptr);
    EXPECT_NE(takeLog().find("配置数据尚未初始化！"), std::string::npos);
}

TEST_F(Store, StaysAsItIsWhenADocumentIsDamaged) {
    load(sm_errmsg{.no = 7});
    const sm_errmsg* row = GameConfigData::GeterrmsgMo(7);
    int done = 0;
    // The bytes announce a map of two and a name of one letter, and then end. The error comes
    // before the callback and before the old store is touched, so the pointer from above still
    // matches.
    EXPECT_THROW(GameConfigData::InitMsgp("\x82\xA1", [&] { ++done; }), DataError);
    EXPECT_THROW(GameConfigData::InitMsgp(""), DataError);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(GameConfigData::GeterrmsgMo(7), row);
    load(sm_errmsg{.no = 8});
    EXPECT_EQ(row->no, 7) << "rows of a replaced store can still be read";
    EXPECT_EQ(GameConfigData::GeterrmsgMo(7), nullptr);
    // A lone nil is a valid document, so this does not throw, but it leaves the store without
    // tables.
    GameConfigData::InitMsgp("\xC0");
    EXPECT_FALSE(GameConfigData::IsReady());
}

TEST_F(Store, CanBeLoadedFromJson) {
    // Keys are texts in JSON, so errmsg numbers are parsed and the two parts of a plot key are
    // joined by a dash. Unknown tables and columns are ignored. A null row counts as present, so
    // asking for key 2 gives null without a log line.
    GameConfigData::Init(R"({"ver": "7", "later": [], "globalsettings": {"sweepMaxNum": 3},
        "errmsg": {"9": {"no": 9, "msg": "九", "later": 1}, "2": null},
        "plot": {"101-2": [{"order": 1, "isKeyOrder": true}, {"order": 2, "printTime": 3}]},
        "activity": {"1": {"lastupdate": "1970-01-01T00:01:00Z"}}})");
    EXPECT_EQ(GameConfigData::Ins().ver(), "7");
    EXPECT_EQ(GameConfigData::Ins().globalsettings().sweepMaxNum, 3);
    EXPECT_EQ(GameConfigData::GeterrmsgMo(2), nullptr);
    EXPECT_EQ(sm_plot::GetDialog(101, 2, 2)->printTime, 3);
    EXPECT_EQ(GameConfigData::GetactivityMo(1)->lastupdate.unixSeconds(), 60);
    // The faults are a list at the top, a key that is no number, a key given twice and a text in a
    // number column.
    for (const char* wrong : {"[7]", R"({"errmsg": {"x": {}}})", R"({"errmsg": {"1": {}, "1": {}}})",
             R"({"errmsg": {"1": {"no": "many"}}})"})
        EXPECT_THROW(GameConfigData::Init(wrong), DataError) << wrong;
    // The four failed loads have left the first document in force.
    EXPECT_EQ(GameConfigData::GeterrmsgMo(9)->msg, "九");
    EXPECT_EQ(takeLog(), "");
}

TEST_F(Store, ComparesAndPrintsRowsByTheirColumns) {
    // These ticks are the start of 1970, as the printed row below shows.
    sm_activity a{.typeId = 5, .lastupdate = {621'355'968'000'000'000}}, b = a;
    EXPECT_EQ(a, b);
    EXPECT_EQ(a.GetHashCode(), b.GetHashCode());
    b.name = "";
    EXPECT_NE(a, b) << "a text that is missing is not an empty one";
    b = a;
    b.lastupdate.ticks += 1;
    EXPECT_NE(a, b);
    EXPECT_EQ(a.ToString(),
        "sm_activity { id = 0, typeId = 5, name = , startts = 0, endts = 0, isNew = 0, inPanel = 0, "
        "isSelected = 0, desc = , pic = , icon = , hidden_plat = , lastupdate = 1970-01-01 00:00:00 }");
    sm_equip_power nan{.power = NAN}, other = nan;
    // Plain comparison would call NaN unequal to itself, but rows treat it as equal. Both zeros
    // compare equal, so they must share one hash.
    EXPECT_EQ(nan, other);
    EXPECT_EQ(sm_equip_power{.power = 0.f}.GetHashCode(), sm_equip_power{.power = -0.f}.GetHashCode());
}
