#pragma once

#include "core/date_time.h"

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

// A text column. One that the document leaves out reads as "" and differs from an empty one only when rows are
// compared.
class TextCell : public std::string {
public:
    TextCell() = default;
    TextCell(const char* text) : std::string(text), given(true) {}
    TextCell(std::string text) : std::string(std::move(text)), given(true) {}
    TextCell(std::string_view text) : std::string(text), given(true) {}

    bool absent() const { return !given; }

private:
    bool given = false;
};

namespace config {

using ::DateTime;

enum class ColumnType { Int, Long, Float, Double, Bool, Text, DateTime };

// One column of a record and where its value stands in a row.
struct Column {
    std::string_view name;
    ColumnType type;
    std::size_t offset;

    template<class T> T& in(void* row) const { return *reinterpret_cast<T*>(static_cast<char*>(row) + offset); }
    template<class T> const T& in(const void* row) const {
        return *reinterpret_cast<const T*>(static_cast<const char*>(row) + offset);
    }
};

using RowPtr = std::shared_ptr<void>;

// A record type as data: whoever reads, writes, compares or prints rows needs no more of it.
struct Record {
    std::string_view name;
    std::vector<Column> columns;
    std::size_t size;
    RowPtr (*make)();

    // None when the record has no column of exactly this name.
    const Column* column(std::string_view name) const;
};

bool sameRow(const Record& record, const void* a, const void* b);
int hashOfRow(const Record& record, const void* row);
// "sm_gate { gateId = 10101, ... }", with what the record adds to its columns at the end.
std::string textOfRow(const Record& record, const void* row, std::string_view more = {});
// The row of the record's table under a number.
const void* rowById(const Record& record, int id);

// A column's value as COLUMNS hands it over: its type and its address.
struct ColumnValue {
    ColumnValue(const int& value) : type(ColumnType::Int), address(&value) {}
    ColumnValue(const std::int64_t& value) : type(ColumnType::Long), address(&value) {}
    ColumnValue(const float& value) : type(ColumnType::Float), address(&value) {}
    ColumnValue(const double& value) : type(ColumnType::Double), address(&value) {}
    ColumnValue(const bool& value) : type(ColumnType::Bool), address(&value) {}
    ColumnValue(const TextCell& value) : type(ColumnType::Text), address(&value) {}
    ColumnValue(const DateTime& value) : type(ColumnType::DateTime), address(&value) {}

    ColumnType type;
    const void* address;
};

std::vector<Column> listColumns(const void* row, std::string_view names, std::initializer_list<ColumnValue> values);
Record describe(
    const std::type_info& type, std::size_t size, RowPtr (*make)(), std::vector<Column> (*columns)(const void*));

} // namespace config

// The columns of a record in the order of the document, under the names that stand there.
#define COLUMNS(...)                                                                                                   \
    std::vector<config::Column> columns(const void* row) const {                                                       \
        return config::listColumns(row, #__VA_ARGS__, {__VA_ARGS__});                                                  \
    }

// What every record of the game's data can do. Rows belong to the store; all readers share them and none changes them.
template<class Self> struct Row {
    static const config::Record& record() {
        static const config::Record known = config::describe(typeid(Self), sizeof(Self), make,
            [](const void* row) { return static_cast<const Self*>(row)->columns(row); });
        return known;
    }
    // The row of the record's table under this id; none, with a warning in the log, when the table lacks it. Rows that
    // are listed, or have texts as keys, have no id.
    static const Self* byId(int id) { return static_cast<const Self*>(config::rowById(record(), id)); }

    friend bool operator==(const Self& a, const Self& b) { return config::sameRow(record(), &a, &b); }
    int GetHashCode() const { return config::hashOfRow(record(), self()); }
    std::string ToString() const {
        if constexpr (requires(const Self& row) { row.derived(); })
            return config::textOfRow(record(), self(), self()->derived());
        else
            return config::textOfRow(record(), self());
    }

private:
    static config::RowPtr make() { return std::make_shared<Self>(); }
    const Self* self() const { return static_cast<const Self*>(this); }
};

// What stands in a column of a row that may be missing: without the row nothing, or the other value.
template<class Row, class Columns, class Value>
Value columnOf(const Row* row, Value Columns::*column, std::type_identity_t<Value> other = {}) {
    return row ? row->*column : other;
}
