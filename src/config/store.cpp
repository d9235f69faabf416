/*
 * Publishes the game's data through one atomic pointer and answers look-ups by key from whatever
 * it points to. A load finishes reading before it swaps that pointer, so readers meet either the
 * old data or the new. Each look-up fetches the current store through Ins(), finds the key's entry
 * in one table and returns its range of rows, which is empty when the key is missing.
 */
#include "config/store.h"

#include "config/rows/settings.h"
#include "core/log_helper.h"
#include "engine/log.h"

#include <atomic>
#include <charconv>
#include <chrono>
#include <stdexcept>

static std::atomic<const GameConfigData*> loaded = nullptr;

// Rows are handed out as plain pointers, so a store that has been replaced stays for the readers that still hold some.
static const GameConfigData* keep(const GameConfigData* store) {
    // The list is allocated once and never deleted, so the stores also outlast the destruction of
    // statics at exit. Nothing locks it, so two loads must not overlap.
    static auto& stores = *new std::vector<const GameConfigData*>;
    return stores.emplace_back(store);
}

bool GameConfigData::IsReady() { return loaded; }

const GameConfigData& GameConfigData::Ins() {
    // The pointer is read once into a local; testing and then reading it again could yield null if
    // OnReload ran in between.
    if (const GameConfigData* store = loaded) return *store;
    static const GameConfigData empty(std::make_unique<config::GameTables>());
    LogHelper::LogError("配置数据尚未初始化！");
    return empty;
}

// "12.35", or ".50" below one.
static std::string hundredths(double value) {
    // Fixed notation starts with 0 only for values below one, so dropping that digit turns 0.5
    // into ".50" and leaves 12.35 whole.
    char text[64];
    char* end = std::to_chars(text, std::end(text), value, std::chars_format::fixed, 2).ptr;
    return std::string(text[0] == '0' ? text + 1 : text, end);
}

void GameConfigData::load(std::string_view document, Reader read, const std::string& format) {
    using namespace std::chrono;
    // This tests for a null pointer, not for a length of zero: a default string_view stops here,
    // while an empty view of a real buffer still goes to the reader. Either caller runs done after
    // this return.
    if (!document.data()) return;
    const auto start = steady_clock::now();
    LogHelper::Log(format + " cfg deserialize 开始");
    std::unique_ptr<config::GameTables> data = read(document);
    // When read throws, this line is not reached and the pointer keeps its value. A null result
    // clears the pointer, after which Ins() serves its empty store.
    loaded = data ? keep(new GameConfigData(std::move(data))) : nullptr;
    const double took = duration<double, std::milli>(steady_clock::now() - start).count();
    LogHelper::Log(format + " cfg deserialize 结束. 耗时: " + hundredths(took) + "ms");
}

void GameConfigData::InitMsgp(std::string_view document, const std::function<void()>& done) {
    load(document, config::readDocument, "MsgPack");
    if (done) done();
}

void GameConfigData::Init(std::string_view json, const std::function<void()>& done) {
    load(json, config::readJsonDocument, "");
    if (done) done();
}

void GameConfigData::OnReload() {
    // Only the pointer is cleared. The store itself stays in the list of keep(), so rows handed
    // out earlier remain valid.
    if (loaded.exchange(nullptr)) logWarning("_ins实例不为null(已清理)(已清理)");
}

// The cast is unchecked, so Settings must be the row type of the very table passed in. The
// fallback is one static object per type, which keeps the returned reference valid.
template<class Settings> static const Settings& settingsIn(const config::Table& table) {
    static const Settings none{};
    const config::RowRange rows = table.rows();
    return rows.count ? *static_cast<const Settings*>(rows.first->get()) : none;
}

const sm_globalsettings& GameConfigData::globalsettings() const {
    return settingsIn<sm_globalsettings>(table(config::TableId::globalsettings));
}

const sm_glc2& GameConfigData::glc2() const { return settingsIn<sm_glc2>(table(config::TableId::glc2)); }

bool GameConfigData::hasSettings() const {
    return table(config::TableId::globalsettings).rows().count && table(config::TableId::glc2).rows().count;
}

namespace config {

static void reportMissing(const Table& table, std::string_view key) {
    logWarning("未找到" + std::string(table.info->name) + "配置【" + std::string(key) + "】");
}

RowRange lookUp(TableId id, int key) {
    const Table& table = GameConfigData::Ins().table(id);
    // A key that exists without rows is found here too, and gives an empty range with no warning.
    if (const Table::Entry* entry = table.find(key)) return table.rows(*entry);
    if (key) reportMissing(table, std::to_string(key));
    return {};
}

RowRange lookUp(TableId id, std::string_view key) {
    const Table& table = GameConfigData::Ins().table(id);
    if (const Table::Entry* entry = table.find(key)) return table.rows(*entry);
    reportMissing(table, key);
    return {};
}

// Builds the text under which tables with several key columns file their rows: 5 and 3 become
// "5-3", the form that keyOf writes. Three ints of at most 11 characters and two dashes need 35,
// so 40 are enough.
static RowRange lookUpJoined(TableId id, std::initializer_list<int> numbers) {
    char text[40];
    char* end = text;
    for (const int number : numbers) {
        if (end != text) *end++ = '-';
        end = std::to_chars(end, std::end(text), number).ptr;
    }
    return lookUp(id, std::string_view(text, std::size_t(end - text)));
}

RowRange lookUp(TableId id, int first, int second) { return lookUpJoined(id, {first, second}); }
RowRange lookUp(TableId id, int first, int second, int third) { return lookUpJoined(id, {first, second, third}); }

// Only tables with one number as their key and one row under each know a row by its id.
const void* rowById(const Record& record, int id) {
    // Built on the first call and keyed by the address of the record, which therefore has to be
    // the same object that allTables() refers to.
    static const std::unordered_map<const Record*, TableId> tableOf = [] {
        std::unordered_map<const Record*, TableId> tables;
        for (std::size_t i = 0; i < allTables().size(); ++i) {
            const TableInfo& info = allTables()[i];
            if (!info.isSettings() && !info.hasTextKey() && !info.isList) tables[&info.record] = TableId(i);
        }
        return tables;
    }();
    const auto table = tableOf.find(&record);
    if (table == tableOf.end()) throw std::logic_error("rows of " + std::string(record.name) + " have no id");
    // This goes through the logging look-up, so an unknown id other than 0 leaves a warning before
    // null is returned.
    const RowRange found = lookUp(table->second, id);
    return found.count ? found.first->get() : nullptr;
}

} // namespace config
