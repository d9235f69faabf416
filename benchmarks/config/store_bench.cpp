/*
 * Times the reading of config tables from bytes and the finding of single rows and cells
 * afterwards. Most of it runs on documents made in memory, where each column is filled according
 * to its type; loadSampleGame needs the packed game and reports an error without it. lookUp puts
 * the document with 320 rows into GameConfigData, which outlives the benchmark.
 * lookUpByThreeNumbers loads nothing itself and reads what is there, so it belongs after lookUp.
 */
#include "config/rows/buffs.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/formats/compress.h"
#include "core/texts/str_parser.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>
#include <malloc.h>

// A document with so many rows in every table: 32 are about what the sample game has, 320 ten times as much.
static const std::string& document(int rowsPerTable) {
    // Each size is built once and kept. A std::map does not move its entries, so a reference
    // handed out stays good when another size is added.
    static std::map<int, std::string> documents;
    std::string& bytes = documents[rowsPerTable];
    if (!bytes.empty()) return bytes;
    config::GameTables tables;
    for (config::Table& table : tables.tables) {
        // A settings table gets a single row whatever size is asked for. Numbers start at 1, as do
        // the ids that lookUp asks for.
        for (int number = 1; number <= (table.info->isSettings() ? 1 : rowsPerTable); ++number) {
            const config::RowPtr row = table.info->record.make();
            for (const config::Column& column : table.info->record.columns) {
                if (column.type == config::ColumnType::Int) column.in<int>(row.get()) = number;
                if (column.type == config::ColumnType::Float) column.in<float>(row.get()) = 0.5f;
                // Every third row gets a list to parse: row 3 holds "3,100;1,5000;3,20", row 4
                // just "4".
                if (column.type == config::ColumnType::Text)
                    column.in<TextCell>(row.get()) = std::to_string(number) + (number % 3 ? "" : ",100;1,5000;3,20");
            }
            table.put(row);
        }
    }
    return bytes = config::writeDocument(tables);
}

static void load(benchmark::State& state) {
    const std::string& bytes = document(int(state.range(0)));
    for (auto _ : state) benchmark::DoNotOptimize(config::readDocument(bytes));
    // The difference in allocated bytes is what one document occupies, so kept must still be alive
    // at the second reading.
    const std::size_t before = mallinfo2().uordblks;
    const auto kept = config::readDocument(bytes);
    state.counters["document KB"] = double(bytes.size()) / 1024;
    state.counters["memory KB"] = double(mallinfo2().uordblks - before) / 1024;
}
BENCHMARK(load)->Arg(32)->Arg(320)->Unit(benchmark::kMillisecond);

// The sample game as it is packed beside this program.
static void loadSampleGame(benchmark::State& state) {
    const auto path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "Client.msgp";
    std::ifstream file(path, std::ios::binary);
    if (!file) return state.SkipWithError("pack the game first: ninja game_data");
    const std::string packed(std::istreambuf_iterator<char>(file), {});
    // Unpacking is inside the loop and counts as part of the load.
    for (auto _ : state) benchmark::DoNotOptimize(config::readDocument(CompressUtil::GZipDecode(packed)));
    state.counters["file KB"] = double(packed.size()) / 1024;
}
BENCHMARK(loadSampleGame)->Unit(benchmark::kMillisecond);

static void lookUp(benchmark::State& state) {
    GameConfigData::InitMsgp(document(320));
    int id = 0;
    // Walks the ids 1 to 320 and begins again: 319 gives 320, and 320 gives 1. It never asks for
    // 0, which the document does not have.
    for (auto _ : state) benchmark::DoNotOptimize(GameConfigData::GetskillsMo(id = id % 320 + 1));
}
BENCHMARK(lookUp);

static void convertFromId(benchmark::State& state) {
    int id = 0;
    for (auto _ : state) benchmark::DoNotOptimize(sm_skills::byId(id = id % 320 + 1));
}
BENCHMARK(convertFromId);

static void lookUpByThreeNumbers(benchmark::State& state) {
    // In the made document row 7 has 7 in each of its Int columns, which is why the three numbers
    // are alike.
    for (auto _ : state) benchmark::DoNotOptimize(GameConfigData::Getequip_powerMo(7, 7, 7));
}
BENCHMARK(lookUpByThreeNumbers);

static void readACellAgain(benchmark::State& state) {
    const std::string cell = "12,15,1001,7";
    // Taking the address keeps the list itself from being copied, so the time is that of the
    // parser's answer to the same text.
    for (auto _ : state) benchmark::DoNotOptimize(&StrParser::Parser(cell).CommaInt());
}
BENCHMARK(readACellAgain);
