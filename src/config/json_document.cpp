/*
 * Builds the game's tables from a JSON text. readJsonDocument goes through the entries, readTable
 * adds each key before the rows that belong to it, and readRow fills a new row through the columns
 * of its record. Names that match no table or column are passed over.
 */
#include "config/tables.h"

#include "core/formats/data_error.h"
#include "core/formats/fields.h"

// The game's data as a JSON text, under the same names as in "Client.msgp". Nothing uses it yet.
namespace config {

// Null becomes an absent text, as nil does in the other format.
static TextCell textIn(const Json& value) { return value.isNull() ? TextCell() : TextCell(json::readText(value)); }

static DateTime dateIn(const Json& value) {
    const std::optional<DateTime> date = DateTime::TryParse(json::readText(value));
    if (!date) throw DataError("is no date");
    return *date;
}

static void readCell(const Json& value, const Column& column, void* row) {
    switch (column.type) {
    case ColumnType::Int:
        return fromJson(value, column.in<int>(row));
    case ColumnType::Long:
        return fromJson(value, column.in<std::int64_t>(row));
    case ColumnType::Float:
        return fromJson(value, column.in<float>(row));
    case ColumnType::Double:
        return fromJson(value, column.in<double>(row));
    case ColumnType::Bool:
        return fromJson(value, column.in<bool>(row));
    case ColumnType::DateTime:
        return void(column.in<DateTime>(row) = dateIn(value));
    case ColumnType::Text:
        column.in<TextCell>(row) = textIn(value);
    }
}

static void readRow(const Json& cells, Table& table) {
    // Null adds no row: a key stays without one, and a list closes the gap.
    if (cells.isNull()) return;
    RowPtr row = table.info->record.make();
    for (const auto& [name, value] : json::readObject(cells))
        if (const Column* column = table.info->record.column(name)) readCell(value, *column, row.get());
    table.addRow(std::move(row));
}

static Table readTable(const Json& entries, const TableInfo& info) {
    Table table(info);
    if (info.isSettings()) {
        // Settings have no keys of their own, so their single row goes under 0, as in
        // DocumentReader.
        table.addKey(0);
        readRow(entries, table);
        return table;
    }
    for (const auto& [key, rows] : json::readObject(entries)) {
        if (!(info.hasTextKey() ? table.addKey(key) : table.addKey(json::keyAs<int>(key))))
            throw DataError("has the key " + key + " twice");
        if (!info.isList)
            readRow(rows, table);
        else
            for (const Json& row : json::readList(rows)) readRow(row, table);
    }
    return table;
}

// Returns null if the whole text is a JSON null.
std::unique_ptr<GameTables> readJsonDocument(std::string_view text) {
    const Json document = Json::parse(text);
    if (document.isNull()) return nullptr;
    auto tables = std::make_unique<GameTables>();
    for (const auto& [name, entry] : json::readObject(document)) {
        try {
            if (name == "ver") tables->ver = textIn(entry);
            if (Table* table = tables->table(name)) *table = readTable(entry, *table->info);
        } catch (const DataError& error) {
            // Puts the entry's name before the message, since the functions below do not know it.
            // Errors of the parse above do not pass through here.
            throw DataError(name + ": " + error.what());
        }
    }
    return tables;
}

}
