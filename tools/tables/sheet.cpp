/*
 * Turns tab-separated text into rows of cells that remember where they stood, and prints faults
 * that point back there. Reading pads or cuts rows to the number of columns, so one index serves
 * both a row and the header. Positions count characters from 1, while the marks under a cell count
 * terminal columns.
 */
#include "sheet.h"

#include "engine/utf8.h"

#include <algorithm>
#include <fstream>
#include <numeric>
#include <utility>

namespace Tables {

// Chinese characters take two columns of a terminal.
static std::size_t widthOf(std::string_view text) {
    std::size_t width = 0;
    for (const char byte : text)
        if (!Utf8::isInside(byte)) width += (byte & 0xF0) == 0xE0 ? 2 : 1;
    return width;
}

std::size_t Sheet::column(std::string_view name) const {
    return std::size_t(
        std::find_if(columns.begin(), columns.end(), [&](const Cell& c) { return c.text == name; }) - columns.begin());
}

void Faults::add(const std::string& path, int line, int at, const std::string& what) {
    ++found;
    out << path << ':' << line << ':' << at << ": " << what << '\n';
}

// `part` must be a view into the cell's own text, because its offset comes from subtracting the
// two data pointers.
void Faults::add(const Spot& spot, std::string_view part, const std::string& what) {
    const std::string& text = spot.cell().text;
    const std::string_view before(text.data(), std::size_t(part.data() - text.data()));
    add(spot.sheet.path, spot.row.line, spot.cell().at + int(Utf8::count(before)),
        std::string(spot.columnName()) + ": " + what);
    if (text.empty()) return;
    // A part four columns wide gets `^~~~`; an empty one still gets the caret.
    out << "    " << text << "\n    " << std::string(widthOf(before), ' ') << '^'
        << std::string(std::max<std::size_t>(widthOf(part), 1) - 1, '~') << '\n';
}

static std::vector<Cell> cellsOf(const std::string& line) {
    std::vector<Cell> cells;
    int at = 1;
    for (std::size_t start = 0;;) {
        const std::size_t end = std::min(line.find('\t', start), line.size());
        cells.push_back({line.substr(start, end - start), at});
        if (end == line.size()) return cells;
        // The one added is for the tab: in "a\tbc" the second cell starts at 1 + 1 + 1 = 3.
        at += int(Utf8::count(cells.back().text)) + 1;
        start = end + 1;
    }
}

Sheet readSheet(const std::string& path, Faults& faults) {
    Sheet sheet{path, {}, {}};
    std::ifstream file(path);
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        if (line.ends_with('\r')) line.pop_back();
        if (number == 1 && line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);
        if (line.empty()) continue;
        std::vector<Cell> cells = cellsOf(line);
        if (number == 1) {
            sheet.columns = std::move(cells);
            continue;
        }
        if (cells.size() > sheet.columns.size())
            faults.add(path, number, cells[sheet.columns.size()].at,
                "there are more cells here than the " + std::to_string(sheet.columns.size()) +
                    " columns that the first line names");
        // Missing cells point just past the end of the line, surplus ones are dropped once
        // reported.
        cells.resize(sheet.columns.size(), {"", int(Utf8::count(line)) + 1});
        sheet.rows.push_back({number, std::move(cells)});
    }
    return sheet;
}

std::size_t editSteps(std::string_view a, std::string_view b) {
    std::vector<std::size_t> steps(b.size() + 1);
    std::iota(steps.begin(), steps.end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i) {
        // One row of the distance table is kept; `corner` holds the value up and to the left,
        // which the write to `steps` would otherwise lose.
        std::size_t corner = std::exchange(steps[0], i);
        for (std::size_t k = 1; k <= b.size(); ++k)
            corner = std::exchange(
                steps[k], std::min({steps[k] + 1, steps[k - 1] + 1, corner + (a[i - 1] == b[k - 1] ? 0 : 1)}));
    }
    return steps.back();
}

}
