/*
 * Checks the binary form of the config tables from both sides. Tables built row by row are written
 * and compared byte for byte, or read back and written again, while documents put together by hand
 * with MsgpackWriter show what the reader accepts, skips or refuses. The helpers build on one
 * another: with wraps one table, and levelIn and rowWith read such a document and pick one row out
 * of it. A refusal is expected as a DataError whose words name the trouble.
 */
#include "config/rows/activities.h"
#include "config/rows/gates.h"
#include "config/rows/lotteries.h"
#include "config/rows/plots.h"
#include "config/store.h"
#include "core/formats/data_error.h"
#include "core/formats/msgpack.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

TEST(Document, IsWrittenInItsCanonicalForm) {
    config::GameTables tables;
    tables.put(sm_gate_sbox{.id = 1, .gateId = 101, .stype = 2, .posX = 2.5f, .posY = -1});
    const std::string bytes = config::writeDocument(tables);
    const char entries = char(config::allTables().size() + 1); // with the version
    // The nineteen bytes are 3 for the head of the map, 1 for the length of the name (\xAE means
    // 14 letters), 14 for the name and 1 for the nil of settings that were not put. The s suffix
    // keeps the zero byte, which would otherwise end the literal.
    EXPECT_EQ(bytes.substr(0, 19), "\xDE\x00"s + entries + "\xAEglobalsettings\xC0");
    // Columns come sorted by name, not as declared, and a cell without a value is still written,
    // here sboxId as nil.
    const std::string row = "\x86\xA2id\x01\xA6gateId\x65\xA4posX\xCA\x40\x20\x00\x00\xA4posY\xCA\xBF\x80\x00\x00"
                            "\xA6sboxId\xC0\xA5stype\x02"s;
    // The table is a map with the one key 101 (\x65), whose value is a list, since several rows
    // may share a gateId.
    EXPECT_NE(bytes.find("\xA9gate_sbox\x81\x65\x91"s + row), bytes.npos);
}

// Some values of every type of column, and keys of every kind.
static std::string fullDocument() {
    config::GameTables tables;
    tables.ver = "24073001";
    // The number -70000 does not fit in 16 bits, and 0.1 has no exact binary form, so a loss of
    // width on the way would show.
    tables.put(sm_gate_sbox{.id = 1, .gateId = 101, .stype = -70000, .posX = 0.1f, .sboxId = "5:10"});
    tables.put(sm_gate_sbox{.id = 2, .gateId = 101});
    // The ticks hold a part below a second, 3456789 units of 100 ns, and the empty name must stay
    // apart from a missing one.
    tables.put(sm_activity{.typeId = 3, .name = "", .lastupdate = {638'000'000'123'456'789}});
    tables.put(sm_activity{.typeId = 4});
    tables.put(sm_activity_lottery_tree{.id = 9, .per = 0.1});
    sm_plot line;
    line.gateId = 10101;
    line.isKeyOrder = true;
    line.dialogue = "悟空:妖怪，哪里走！";
    tables.put(line);
    return config::writeDocument(tables);
}

TEST(Document, IsReadBackAsItWasWritten) {
    const auto tables = config::readDocument(fullDocument());
    // Writing again compares every written column without naming it. The two gate_sbox rows share
    // the key 101, hence one entry but two rows.
    EXPECT_EQ(config::writeDocument(*tables), fullDocument());
    EXPECT_EQ(tables->table("gate_sbox")->entries().size(), 1u);
    EXPECT_EQ(tables->table("gate_sbox")->rows().count, 2u);
}

// A document with one table, written by hand.
template<class Fill> static std::string with(const char* table, Fill fill) {
    MsgpackWriter to;
    to.map(1);
    to.text(table);
    fill(to);
    return to.bytes;
}

static const sm_gate_levelexp* levelIn(const std::string& document, int level) {
    // Kept between calls so that the returned row outlives this one. The next call replaces the
    // tables, so a row must be used before then.
    static std::unique_ptr<config::GameTables> tables;
    tables = config::readDocument(document);
    const config::Table& table = *tables->table("gate_levelexp");
    const auto* entry = table.find(level);
    return entry && entry->count ? static_cast<const sm_gate_levelexp*>(table.rows(*entry).first->get()) : nullptr;
}

TEST(Document, MayHoldMoreAndLessThanWeKnow) {
    const auto* row = levelIn(with("gate_levelexp",
                                  [](MsgpackWriter& to) {
                                      to.map(2);
                                      to.integer(5);
                                      // Of the five pairs, Level, future and the nil key match no
                                      // column and are skipped with all that they nest. The column
                                      // needExp comes twice, and the later 7 replaces the 1.
                                      to.map(5);
                                      to.text("Level"); // letter case counts
                                      to.integer(9);
                                      to.text("future");
                                      to.list(2);
                                      to.map(1);
                                      to.list(0);
                                      to.nil();
                                      to.text("x");
                                      to.text("needExp");
                                      to.integer(1);
                                      to.text("needExp");
                                      to.bytes += "\xD2\x00\x00\x00\x07"s; // seven, longer than need be
                                      to.nil();
                                      to.integer(0);
                                      to.integer(6);
                                      to.nil();
                                  }),
        5);
    ASSERT_TRUE(row);
    EXPECT_EQ(row->level, 0);
    EXPECT_EQ(row->needExp, 7);
    EXPECT_FALSE(levelIn(with("gate_levelexp", [](MsgpackWriter& to) { to.nil(); }), 5));
    EXPECT_FALSE(levelIn(with("table of tomorrow", [](MsgpackWriter& to) { to.list(0); }), 5));
}

// The one row of a table, with one cell whose bytes are written by hand.
template<class Row> static Row rowWith(const char* table, const char* column, const std::string& cell) {
    const auto tables = config::readDocument(with(table, [&](MsgpackWriter& to) {
        to.map(1), to.integer(1);
        to.map(1), to.text(column);
        to.bytes += cell;
    }));
    // The row is copied out because the tables die with this call.
    return *static_cast<const Row*>(tables->table(table)->rows().first->get());
}

TEST(Document, MayComeFromAWriterThatChoosesOtherForms) {
    // A whole number, a float or a double may fill a float column as well as a double one. The
    // bytes \xD1\xFF\x38 are a 16-bit -200.
    const std::pair<std::string, double> fractions[] = {{"\x03", 3}, {"\xD1\xFF\x38", -200},
        {"\xCA\x40\x20\x00\x00"s, 2.5}, {"\xCB\x3F\xB9\x99\x99\x99\x99\x99\x9A", 0.1}};
    for (const auto& [cell, number] : fractions) {
        EXPECT_EQ(rowWith<sm_gate>("gate", "monsterHpRate", cell).monsterHpRate, float(number));
        EXPECT_EQ(rowWith<sm_activity_lottery_tree>("activity_lottery_tree", "per", cell).per, number);
    }
    const std::int64_t moment = DateTime::fromUnixSeconds(1'700'000'000).ticks;
    // All three lengths of a timestamp hold 1700000000 seconds, \x65\x53\xF1\x00. In the 8-byte
    // form the nanoseconds sit above 34 bits of seconds, so 0x190 shifted right by 2 is 100 ns,
    // one tick. In the 12-byte form they have four bytes of their own, and \xC8 is 200 ns, two
    // ticks.
    const std::pair<std::string, std::int64_t> dates[] = {{"\xD6\xFF\x65\x53\xF1\x00"s, moment},
        {"\xD7\xFF\x00\x00\x01\x90\x65\x53\xF1\x00"s, moment + 1}, // and 100 ns
        {"\xC7\x0C\xFF\x00\x00\x00\xC8\x00\x00\x00\x00\x65\x53\xF1\x00"s, moment + 2}};
    for (const auto& [cell, ticks] : dates)
        EXPECT_EQ(rowWith<sm_activity>("activity", "lastupdate", cell).lastupdate.ticks, ticks);
}

TEST(Document, IsRefusedWithWordsForWhatIsWrong) {
    const auto row = [](auto value) {
        return with("gate_levelexp", [=](MsgpackWriter& to) {
            to.map(1);
            to.integer(5);
            to.map(1);
            to.text("needExp");
            value(to);
        });
    };
    // The value 1LL << 31 is 2147483648, one above the largest int. The head \xDF claims
    // 4294967295 entries with no data behind them. Each of the million \x91 bytes opens a list
    // inside the one before, which would exhaust the stack of a recursive reader that had no
    // limit.
    const std::pair<std::string, const char*> cases[] = {
        {row([](MsgpackWriter& to) { to.number(3.0f); }), "gate_levelexp has a wrong value in the column needExp"},
        {row([](MsgpackWriter& to) { to.text("3"); }), "gate_levelexp has a wrong value in the column needExp"},
        {row([](MsgpackWriter& to) { to.nil(); }), "gate_levelexp has a wrong value in the column needExp"},
        {row([](MsgpackWriter& to) { to.integer(1LL << 31); }),
            "gate_levelexp has a wrong value in the column needExp"},
        {row([](MsgpackWriter& to) { to.map(0); }), "gate_levelexp has a map in a wrong place"},
        {with("errmsg", [](MsgpackWriter& to) { to.list(0); }), "errmsg has a list in a wrong place"},
        {with("errmsg", [](MsgpackWriter& to) { to.integer(0); }), "errmsg is no map"},
        {with("waves", [](MsgpackWriter& to) { to.map(1), to.integer(1), to.map(0); }),
            "waves has a map in a wrong place"},
        {with("errmsg", [](MsgpackWriter& to) { to.map(2), to.integer(5), to.nil(), to.integer(5), to.nil(); }),
            "errmsg has the key 5 twice"},
        {with("errmsg", [](MsgpackWriter& to) { to.map(1), to.text("5"), to.nil(); }),
            "errmsg has a key of the wrong kind"},
        {with("ver", [](MsgpackWriter& to) { to.integer(1); }), "has a version that is no text"},
        {"\x90", "has a list in a wrong place"},
        {"\x81\x01\x01", "has a name that is no text"},
        {fullDocument().substr(0, 500), "damaged or cut off"},
        {fullDocument() + "x", "its data go on"},
        {"\xDF\xFF\xFF\xFF\xFF", "damaged or cut off"},
        {with("later", [](MsgpackWriter& to) { to.bytes.append(1 << 20, '\x91'); }), "nested too deeply"},
    };
    for (const auto& [document, complaint] : cases) {
        try {
            config::readDocument(document);
            ADD_FAILURE() << "was taken, though it " << complaint;
        } catch (const DataError& error) {
            EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
        }
    }
}

// A damaged download must end in an error or in a document, never in anything else.
TEST(Document, SurvivesAnyDamage) {
    const std::string whole = fullDocument();
    unsigned state = 1;
    // The fixed seed starts each run from the same state. The upper 16 bits of the wrapped state
    // are scaled to 0..bound - 1: the first state is 1015568748, its upper half is 15496, and
    // 15496 * 4 >> 16 is 0, so the first round makes one change.
    const auto draw = [&](std::size_t bound) { return (state = state * 1664525 + 1013904223) / 65536 * bound >> 16; };
    int refused = 0;
    for (int round = 0; round < 6'000; ++round) {
        std::string damaged = whole;
        for (std::size_t changes = 1 + draw(4); changes; --changes) {
            const std::size_t place = draw(damaged.size());
            switch (draw(4)) {
            case 0:
                damaged[place] = char(draw(256));
                break;
            case 1:
                damaged.erase(place, 1 + draw(8));
                break;
            case 2:
                damaged.insert(place, whole, draw(whole.size()), draw(40));
                break;
            case 3:
                damaged.resize(place + 1);
                break;
            }
        }
        try {
            // Accepted tables are written too, so that trouble hidden in them would show. An
            // exception other than DataError leaves the test and fails it.
            if (const auto tables = config::readDocument(damaged)) config::writeDocument(*tables);
        } catch (const DataError&) {
            ++refused;
        }
    }
    // If fewer rounds were refused, the damage would hardly be reaching the structure of the
    // document.
    EXPECT_GT(refused, 3'000);
}
