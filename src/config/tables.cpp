/*
 * Builds the list of tables from tables.inc and implements their storage. A table keeps all its
 * rows in one vector, and each key's entry marks a stretch of it by position and count, so growth
 * of the vector invalidates no entry. Rows arrive either in document order, through addKey and
 * then addRow, or singly through put, which reads the key from the row and may insert in the
 * middle. The maps point at entries in a deque, whose elements stay in place as keys are appended.
 */
#include "config/tables.h"

#include "config/rows/activities.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/gates.h"
#include "config/rows/gifts.h"
#include "config/rows/heroes.h"
#include "config/rows/items.h"
#include "config/rows/lotteries.h"
#include "config/rows/monsters.h"
#include "config/rows/passes.h"
#include "config/rows/pets.h"
#include "config/rows/plots.h"
#include "config/rows/rankings.h"
#include "config/rows/settings.h"
#include "config/rows/shops.h"
#include "config/rows/skills.h"
#include "config/rows/tasks.h"
#include "config/rows/texts.h"
#include "config/rows/treasure_hunts.h"
#include "config/rows/treasures.h"
#include "config/rows/unlocks.h"
#include "config/rows/waves.h"
#include "config/rows/world_boss.h"

namespace config {

// The key is written as parameters, "int type, int star": their names are the columns.
static std::vector<Column> keyColumns(const Record& record, std::string_view parameters) {
    // For "int type, int star" the first round cuts "int type" at the comma and takes what follows
    // the last space, "type"; the second finds no comma, uses the whole rest and takes "star".
    // Each name must be a column of the record.
    std::vector<Column> columns;
    while (!parameters.empty()) {
        const std::size_t end = std::min(parameters.find(','), parameters.size());
        const std::string_view parameter = parameters.substr(0, end);
        columns.push_back(*record.column(parameter.substr(parameter.rfind(' ') + 1)));
        parameters.remove_prefix(std::min(end + 1, parameters.size()));
    }
    return columns;
}

const std::vector<TableInfo>& allTables() {
#define SETTINGS(name) {#name, sm_##name::record(), {}, false},
#define ROWS(name, View, ...) {#name, sm_##name::record(), keyColumns(sm_##name::record(), #__VA_ARGS__), false},
#define LISTS(name, View, ...) {#name, sm_##name::record(), keyColumns(sm_##name::record(), #__VA_ARGS__), true},
    // The enum TableId is generated from the same tables.inc, so its values serve as indexes here;
    // both must keep expanding every entry in the same order.
    static const std::vector<TableInfo> tables = {
#include "config/tables.inc"
    };
    return tables;
}

Table::Entry* Table::addKey(int number) {
    const auto [place, added] = numbers.try_emplace(number);
    if (!added) return nullptr;
    // The entry starts at the current end of the rows with a count of 0. Its rows must follow
    // before another key is added, since addRow extends only the newest.
    return place->second = &keys.emplace_back(Entry{number, {}, all.size(), 0});
}

Table::Entry* Table::addKey(std::string_view text) {
    if (texts.contains(text)) return nullptr;
    Entry& entry = keys.emplace_back(Entry{0, std::string(text), all.size(), 0});
    // The map's key is a view of the text inside the stored entry, not of the argument, which may
    // be gone after the call.
    return texts[entry.text] = &entry;
}

void Table::addRow(RowPtr row) {
    // Appending is right only because the newest key's stretch ends where the vector ends. At
    // least one key must exist.
    all.push_back(std::move(row));
    ++keys.back().count;
}

bool Table::put(RowPtr row) {
    const bool isText = info->hasTextKey();
    const std::string text = keyOf(*info, row.get());
    // A settings row has no key columns and is filed under 0, so a second one is refused as a
    // duplicate.
    const int number = isText || info->isSettings() ? 0 : info->key[0].in<int>(row.get());
    if (isText ? addKey(text) : addKey(number)) return addRow(std::move(row)), true;
    if (!info->isList) return false;
    // addKey has just refused this key, so the map holds it and the brackets create nothing.
    Entry& entry = *(isText ? texts[text] : numbers[number]);
    const std::size_t place = entry.first + entry.count++;
    // With key 7 at rows 0 and 1 and key 9 at row 2, a further row for 7 goes to place 2, and the
    // start of 9 moves to 3.
    for (Entry& later : keys)
        if (later.first >= place) ++later.first;
    all.insert(all.begin() + std::ptrdiff_t(place), std::move(row));
    return true;
}

const Table::Entry* Table::find(int number) const {
    const auto found = numbers.find(number);
    return found == numbers.end() ? nullptr : found->second;
}

const Table::Entry* Table::find(std::string_view text) const {
    const auto found = texts.find(text);
    return found == texts.end() ? nullptr : found->second;
}

std::string keyOf(const TableInfo& info, const void* row) {
    std::string key;
    for (const Column& column : info.key) {
        // A text column is the whole key by itself; only ints are joined, so type 2 and star 3
        // give "2-3". Settings give an empty text.
        if (column.type == ColumnType::Text) return column.in<TextCell>(row);
        if (!key.empty()) key += '-';
        key += std::to_string(column.in<int>(row));
    }
    return key;
}

GameTables::GameTables() {
    tables.reserve(allTables().size());
    // Same order as allTables(), because the store picks a table by its TableId as an index.
    for (const TableInfo& info : allTables()) tables.emplace_back(info);
}

Table* GameTables::table(std::string_view name) {
    for (Table& table : tables)
        if (table.info->name == name) return &table;
    return nullptr;
}

} // namespace config
