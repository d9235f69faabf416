#pragma once

#include "config/record.h"

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace config {

// What is known of a table before any data: its name in the document, its record, and which columns make its key.
struct TableInfo {
    std::string_view name;
    const Record& record;
    std::vector<Column> key; // several columns are ints, joined by "-"; none for a single row of settings
    bool isList;             // one key holds many rows

    bool isSettings() const { return key.empty(); }
    bool hasTextKey() const { return key.size() > 1 || (key.size() == 1 && key[0].type == ColumnType::Text); }
};

// All tables in the order of the document; its third entry, the version text "ver", is none.
const std::vector<TableInfo>& allTables();

// Some rows of a table, side by side.
struct RowRange {
    const RowPtr* first = nullptr;
    std::size_t count = 0;
};

// Rows in the order of the document, as their own type.
template<class RowType> class Rows {
public:
    class Iterator {
    public:
        explicit Iterator(const RowPtr* at) : at(at) {}
        const RowType& operator*() const { return *static_cast<const RowType*>(at->get()); }
        const RowType* operator->() const { return &**this; }
        Iterator& operator++() { return ++at, *this; }
        bool operator==(const Iterator&) const = default;

    private:
        const RowPtr* at;
    };

    Rows() = default;
    explicit Rows(RowRange range) : range(range) {}

    Iterator begin() const { return Iterator(range.first); }
    Iterator end() const { return Iterator(range.first + range.count); }
    std::size_t size() const { return range.count; }
    bool empty() const { return !range.count; }
    const RowType& operator[](std::size_t index) const { return *Iterator(range.first + index); }
    const RowType& front() const { return (*this)[0]; }
    const RowType& back() const { return (*this)[size() - 1]; }

private:
    RowRange range;
};

// The rows of one table, found by key. Keys and rows keep the order in which they came.
class Table {
public:
    // A key and where its rows stand; a key that the document gives no row has none.
    struct Entry {
        int number = 0;
        std::string text;
        std::size_t first = 0, count = 0;
    };

    explicit Table(const TableInfo& info) : info(&info) {}
    Table(Table&&) = default;
    Table& operator=(Table&&) = default;

    // Adds a key; none when the table has it already.
    Entry* addKey(int number);
    Entry* addKey(std::string_view text);
    // Adds a row below the newest key.
    void addRow(RowPtr row);
    // Adds a row below the key that stands in its own columns. False when a table of single rows has that key.
    bool put(RowPtr row);

    const Entry* find(int number) const;
    const Entry* find(std::string_view text) const;
    const std::deque<Entry>& entries() const { return keys; }
    RowRange rows() const { return {all.data(), all.size()}; }
    RowRange rows(const Entry& entry) const { return {all.data() + entry.first, entry.count}; }

    const TableInfo* info;

private:
    std::deque<Entry> keys;
    std::vector<RowPtr> all;
    std::unordered_map<int, Entry*> numbers;
    std::unordered_map<std::string_view, Entry*> texts;
};

// The key of a row as its own columns tell it, in decimal when it is a number.
std::string keyOf(const TableInfo& info, const void* row);

// All of the game's data without their types: what the store holds and the packer fills.
struct GameTables {
    GameTables();

    TextCell ver;
    std::vector<Table> tables; // as allTables()

    // None when there is no table of this name.
    Table* table(std::string_view name);
    // Adds a row to the table of its type; false when the key is taken.
    template<class RowType> bool put(RowType row) {
        return table(RowType::record().name.substr(3))->put(std::make_shared<RowType>(std::move(row)));
    }
};

// The document "Client.msgp" below its gzip: one map with all tables, by name. A document of nothing gives none.
// Throws a DataError that says what is wrong; names that this client doesn't know are passed over.
std::unique_ptr<GameTables> readDocument(std::string_view bytes);
// The same from a JSON text, where keys are texts and dates are written out.
std::unique_ptr<GameTables> readJsonDocument(std::string_view text);
std::string writeDocument(const GameTables& tables);

} // namespace config
