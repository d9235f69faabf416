#pragma once

#include "forms.h"
#include "sheet.h"

#include "config/tables.h"

#include <map>
#include <set>
#include <span>
#include <unordered_map>

namespace Tables {

// A row of the game's data and where a person wrote it.
template<class RowType> struct Written {
    const RowType& row;
    const Sheet& sheet;
    const SheetRow& line;

    const RowType* operator->() const { return &row; }
    Spot at(std::string_view column) const { return {sheet, line, sheet.column(column)}; }
};

// The tables of the sample game, as written and as the client's own rows.
class Game {
public:
    // Reads the tables of a folder, and the names of the drawings in `assets`. Times are counted from `today`.
    Game(const std::string& folder, const std::string& assets, std::int64_t today, Faults& faults);

    // Does any row of the table hold this text in the column? Without a column: in its key.
    bool has(const std::string& table, std::string_view column, std::string_view text) const;
    // The lines whose rows stand under a key, written as in the document: "2", or "2-16-4".
    std::vector<const SheetRow*> linesUnder(std::string_view table, std::string_view key) const;
    const Sheet& sheet(std::string_view table) const { return sheets.find(table)->second; }

    template<class RowType> std::vector<Written<RowType>> rows() const {
        std::vector<Written<RowType>> result;
        const config::RowRange range = table(RowType::record().name.substr(3)).rows();
        for (const config::RowPtr& row : std::span(range.first, range.count))
            result.push_back(
                {*static_cast<const RowType*>(row.get()), *origins.at(row.get()).sheet, *origins.at(row.get()).line});
        return result;
    }

    const std::string assets;
    std::map<std::string, Sheet, std::less<>> sheets; // by table
    std::set<std::string, std::less<>> drawings, portraits;
    config::GameTables data;

private:
    struct Origin {
        const Sheet* sheet;
        const SheetRow* line;
    };

    const config::Table& table(std::string_view name) const;
    void readDrawings();
    void readPortraits();
    void readSheets(const std::string& folder, Faults& faults);
    void fill(config::Table& table, const Sheet& sheet, std::int64_t today, Faults& faults);

    std::unordered_map<const void*, Origin> origins;
    mutable std::map<std::pair<std::string, std::string>, std::set<std::string, std::less<>>> known;
};

// The table whose file holds the rows of this one: mostly itself. Some tables only group the rows of another.
std::string_view sourceOf(std::string_view table);

// The form of a column's cells; none for a column that may hold whatever its type takes.
const Form* formOf(std::string_view table, std::string_view column);

// Looks at every cell, and at what several cells must agree on.
void check(const Game& game, Faults& faults);

// Looks for the widgets that the tables name in the templates of the windows. Gives the windows without a template.
std::set<std::string> checkWidgets(const Game& game, Faults& faults);

}
