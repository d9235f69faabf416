/*
 * Handles rows as plain memory described by a Record, whose columns give a name, a type and an
 * offset. describe builds that Record from a sample row, and comparing, hashing and printing then
 * walk its columns and switch on the type. sameValue and hashOfValue must change together, because
 * rows that compare equal have to hash alike.
 */
#include "config/record.h"

#include "core/texts/text_form.h"

#include <cmath>
#include <ctime>

namespace config {

const Column* Record::column(std::string_view name) const {
    for (const Column& column : columns)
        if (column.name == name) return &column;
    return nullptr;
}

// Pairs each name in the text with the value at the same place and turns its address into an
// offset from the row. The names are views into the given text, which must outlive the columns;
// COLUMNS passes a literal.
std::vector<Column> listColumns(const void* row, std::string_view names, std::initializer_list<ColumnValue> values) {
    std::vector<Column> columns;
    for (const ColumnValue& value : values) {
        // For "id, name" end is 2 and the rest after the separator is "name". After the last name
        // both searches find nothing, and min turns that into the size.
        const std::size_t end = std::min(names.find(','), names.size());
        const auto offset = static_cast<const char*>(value.address) - static_cast<const char*>(row);
        columns.push_back({names.substr(0, end), value.type, std::size_t(offset)});
        names.remove_prefix(std::min(names.find_first_not_of(", ", end), names.size()));
    }
    return columns;
}

// Compilers put the length of a name, or the word "struct", before it.
Record describe(
    const std::type_info& type, std::size_t size, RowPtr (*make)(), std::vector<Column> (*columns)(const void*)) {
    const std::string_view name = type.name();
    // The sample row lives until this statement ends, long enough to measure its offsets. A type
    // without "sm_" in its name makes substr throw.
    return {name.substr(name.find("sm_")), columns(make().get()), size, make};
}

// NaN differs from itself under ==, and without the second test a row holding one would not equal
// its copy.
template<class T> static bool sameFraction(T a, T b) { return a == b || (std::isnan(a) && std::isnan(b)); }

static bool sameValue(const Column& column, const void* a, const void* b) {
    switch (column.type) {
    case ColumnType::Int:
        return column.in<int>(a) == column.in<int>(b);
    case ColumnType::Long:
        return column.in<std::int64_t>(a) == column.in<std::int64_t>(b);
    case ColumnType::Float:
        return sameFraction(column.in<float>(a), column.in<float>(b));
    case ColumnType::Double:
        return sameFraction(column.in<double>(a), column.in<double>(b));
    case ColumnType::Bool:
        return column.in<bool>(a) == column.in<bool>(b);
    case ColumnType::DateTime:
        return column.in<DateTime>(a).ticks == column.in<DateTime>(b).ticks;
    case ColumnType::Text:
        break;
    }
    const TextCell &left = column.in<TextCell>(a), &right = column.in<TextCell>(b);
    // An absent text and an empty one hold the same characters but count as different.
    return left.absent() == right.absent() && left == right;
}

bool sameRow(const Record& record, const void* a, const void* b) {
    if (a == b) return true;
    for (const Column& column : record.columns)
        if (!sameValue(column, a, b)) return false;
    return true;
}

// Equal values hash alike: all NaNs, and both zeros.
static std::size_t hashOfFraction(double value) { return std::isnan(value) ? 1 : std::hash<double>()(value + 0.0); }

static std::size_t hashOfValue(const Column& column, const void* row) {
    switch (column.type) {
    case ColumnType::Int:
        return std::size_t(column.in<int>(row));
    case ColumnType::Long:
        return std::hash<std::int64_t>()(column.in<std::int64_t>(row));
    case ColumnType::Float:
        return hashOfFraction(column.in<float>(row));
    case ColumnType::Double:
        return hashOfFraction(column.in<double>(row));
    case ColumnType::Bool:
        return column.in<bool>(row);
    case ColumnType::DateTime:
        return std::hash<std::int64_t>()(column.in<DateTime>(row).ticks);
    case ColumnType::Text:
        break;
    }
    const TextCell& text = column.in<TextCell>(row);
    return text.absent() ? 0 : std::hash<std::string_view>()(text);
}

int hashOfRow(const Record& record, const void* row) {
    auto hash = std::uint32_t(std::hash<std::string_view>()(record.name));
    // Multiplying before each addition makes the order of the columns matter. The arithmetic is
    // unsigned, so it wraps on overflow without harm.
    for (const Column& column : record.columns) hash = hash * 0xA5555529u + std::uint32_t(hashOfValue(column, row));
    return int(hash);
}

static std::string dateText(DateTime date) {
    const std::time_t seconds = date.unixSeconds();
    std::tm parts{};
    // Gives the date in UTC, whatever the time zone of the machine.
    gmtime_r(&seconds, &parts);
    char text[32];
    // strftime returns the number of characters written, which becomes the length of the string.
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts)};
}

static std::string valueText(const Column& column, const void* row) {
    switch (column.type) {
    case ColumnType::Int:
        return textForm(column.in<int>(row));
    case ColumnType::Long:
        return textForm(column.in<std::int64_t>(row));
    case ColumnType::Float:
        return textForm(column.in<float>(row));
    case ColumnType::Double:
        return textForm(column.in<double>(row));
    case ColumnType::Bool:
        return textForm(column.in<bool>(row));
    case ColumnType::DateTime:
        return dateText(column.in<DateTime>(row));
    case ColumnType::Text:
        break;
    }
    // An absent text prints like an empty one.
    return column.in<TextCell>(row);
}

// The text in more goes in before the closing brace and must bring its own leading comma, as
// sm_hero::derived() does.
std::string textOfRow(const Record& record, const void* row, std::string_view more) {
    std::string text = std::string(record.name) + " { ";
    for (const Column& column : record.columns) {
        // Comparing addresses finds the first column, since the loop refers to the elements
        // themselves.
        if (&column != &record.columns.front()) text += ", ";
        text += std::string(column.name) + " = " + valueText(column, row);
    }
    return text.append(more) + " }";
}

} // namespace config
