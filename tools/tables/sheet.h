#pragma once

#include <algorithm>
#include <ostream>
#include <string>
#include <string_view>
#include <vector>

namespace Tables {

// One cell of a table's text and the character of its line at which it starts.
struct Cell {
    std::string text;
    int at = 1;
};

struct SheetRow {
    int line = 0;
    std::vector<Cell> cells; // as many as there are columns
};

// A table as a person writes it: the first line names the columns, tabs part the cells.
struct Sheet {
    std::string path;
    std::vector<Cell> columns;
    std::vector<SheetRow> rows;

    // The number of a column, or that of columns.size() when there is none of this name.
    std::size_t column(std::string_view name) const;
};

// A place in a table that a fault points at.
struct Spot {
    const Sheet& sheet;
    const SheetRow& row;
    std::size_t column;

    const Cell& cell() const { return row.cells[column]; }
    std::string_view columnName() const { return sheet.columns[column].text; }
};

// Collects what is wrong in the tables and tells it the way a compiler does.
class Faults {
public:
    explicit Faults(std::ostream& out) : out(out) {}

    void add(const std::string& path, int line, int at, const std::string& what);
    // Shows the cell and marks `part` of it, a piece of its text.
    void add(const Spot& spot, std::string_view part, const std::string& what);

    int count() const { return found; }

private:
    std::ostream& out;
    int found = 0;
};

// Reads a file. Editors cut blanks off the ends of lines, so cells missing there are blank.
Sheet readSheet(const std::string& path, Faults& faults);

// How many characters must be put in, taken out or changed to make one text the other.
std::size_t editSteps(std::string_view a, std::string_view b);

// `; did you mean "gold"?` when one of the names is close to the wrong one.
template<class Names> std::string didYouMean(std::string_view wrong, const Names& names) {
    std::string_view best;
    std::size_t least = std::min<std::size_t>(wrong.size() / 2, 3) + 1;
    for (const auto& name : names)
        if (const std::size_t steps = editSteps(wrong, name); steps < least) least = steps, best = name;
    return best.empty() ? "" : "; did you mean \"" + std::string(best) + "\"?";
}

}
