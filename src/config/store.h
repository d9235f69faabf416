#pragma once

#include "config/tables.h"

#include <functional>
#include <string_view>
#include <type_traits>

#define SETTINGS(name) struct sm_##name;
#define ROWS(name, View, ...) struct sm_##name;
#define LISTS(name, View, ...) struct sm_##name;
#include "config/tables.inc"

namespace config {

// The number of a table in allTables().
enum class TableId {
#define SETTINGS(name) name,
#define ROWS(name, View, ...) name,
#define LISTS(name, View, ...) name,
#include "config/tables.inc"
};

// What the loaded store holds under a key. The log hears of a key that the table lacks, unless it is the number 0.
RowRange lookUp(TableId table, int key);
RowRange lookUp(TableId table, std::string_view key);
RowRange lookUp(TableId table, int first, int second);
RowRange lookUp(TableId table, int first, int second, int third);

// A look-up of the store, written as what it takes and gives: const sm_fabao*(int type, int star).
template<class Signature> class LookUp;
template<class Result, class... Key> class LookUp<Result(Key...)> {
public:
    explicit constexpr LookUp(TableId table) : table(table) {}

    Result operator()(Key... key) const {
        const RowRange found = lookUp(table, key...);
        if constexpr (std::is_pointer_v<Result>)
            return found.count ? static_cast<Result>(found.first->get()) : nullptr;
        else
            return Result(found);
    }

private:
    TableId table;
};

// All rows of a table. Asking for a key here leaves no word in the log.
template<class RowType> class View : public Rows<RowType> {
public:
    explicit View(const Table& table) : Rows<RowType>(table.rows()), table(&table) {}

    template<class Key> bool contains(Key key) const { return table->find(key); }
    // The row, or the first of the list, under a key.
    template<class Key> const RowType* find(Key key) const {
        const Table::Entry* entry = table->find(key);
        return entry && entry->count ? &rows(*entry)[0] : nullptr;
    }
    const std::deque<Table::Entry>& entries() const { return table->entries(); }
    Rows<RowType> rows(const Table::Entry& entry) const { return Rows<RowType>(table->rows(entry)); }

private:
    const Table* table;
};

} // namespace config

// All of the game's data, read once at login and only read from then on. Every table has a look-up by its key and a
// view of all its rows: GetskillsMo(5001001), GetfabaoMo(type, star), Skills(). A look-up that finds nothing gives
// none, or an empty list.
class GameConfigData {
public:
    // The loaded data. Before they are, the log hears of it and every table is empty.
    static const GameConfigData& Ins();
    static bool IsReady();

    // Takes a document, unpacked from its gzip, in place of what is loaded. Throws a DataError and leaves everything as
    // it was when the document is damaged. Without any bytes only the last step is taken.
    static void InitMsgp(std::string_view document, const std::function<void()>& done = {});
    // The same from a JSON text.
    static void Init(std::string_view json, const std::function<void()>& done = {});
    // When the game begins: nothing may be left of an earlier run in the same process.
    static void OnReload();

    // The settings read as zeros and empty texts when the document lacks them.
    const sm_globalsettings& globalsettings() const;
    const sm_glc2& glc2() const;
    bool hasSettings() const;
    const TextCell& ver() const { return data->ver; }

#define SETTINGS(name)
#define ROWS(name, ViewName, ...)                                                                                      \
    static constexpr config::LookUp<const sm_##name*(__VA_ARGS__)> Get##name##Mo{config::TableId::name};               \
    config::View<sm_##name> ViewName() const { return config::View<sm_##name>(table(config::TableId::name)); }
#define LISTS(name, ViewName, ...)                                                                                     \
    static constexpr config::LookUp<config::Rows<sm_##name>(__VA_ARGS__)> Get##name##Mo{config::TableId::name};        \
    config::View<sm_##name> ViewName() const { return config::View<sm_##name>(table(config::TableId::name)); }
#include "config/tables.inc"

    const config::Table& table(config::TableId id) const { return data->tables[std::size_t(id)]; }

private:
    using Reader = std::unique_ptr<config::GameTables> (*)(std::string_view document);
    static void load(std::string_view document, Reader read, const std::string& format);

    explicit GameConfigData(std::unique_ptr<config::GameTables> data) : data(std::move(data)) {}

    std::unique_ptr<const config::GameTables> data;
};
