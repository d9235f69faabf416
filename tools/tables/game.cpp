#include "game.h"

#include "moment.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace Tables {

namespace fs = std::filesystem;

// Tables that repeat the rows of another, grouped by their own key.
static const std::map<std::string_view, std::string_view> regrouped = {{"heroType_typeId", "hero"},
    {"activeTask_type", "activeTask"}, {"activity_battlepass_type", "activity_battlepass"},
    {"activity_promopackinfo_type", "activity_promopackinfo"}, {"pet_area", "pet_area_level"}};

std::string_view sourceOf(std::string_view table) {
    const auto source = regrouped.find(table);
    return source == regrouped.end() ? table : source->second;
}

Game::Game(const std::string& folder, const std::string& assets, std::int64_t today, Faults& faults) : assets(assets) {
    readDrawings();
    readPortraits();
    readSheets(folder, faults);
    for (config::Table& table : data.tables) fill(table, sheet(sourceOf(table.info->name)), today, faults);
    if (const Sheet& version = sheet("ver"); version.rows.size() == 1)
        data.ver = TextCell(version.rows[0].cells[0].text);
    else
        faults.add(version.path, 1, 1, "needs one line with the version of the data, in digits");
}

// Some drawings also come in other colours: "demon_frog fire ice" stands for demon_frog_fire and demon_frog_ice.
void Game::readDrawings() {
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(assets + "/art"))
        if (file.path().extension() == ".svg") drawings.insert(file.path().stem());
    std::ifstream palettes(assets + "/art/palettes.txt");
    for (std::string line; std::getline(palettes, line);) {
        std::istringstream words(line);
        std::string drawing, colour;
        words >> drawing;
        while (drawings.contains(drawing) && words >> colour) drawings.insert(drawing + "_" + colour);
    }
}

// The lines "name = drawing" of their group of icons.
void Game::readPortraits() {
    std::ifstream icons(assets + "/icons/IconContainer_RoleIcon.icons");
    for (std::string line; std::getline(icons, line);) {
        std::string name, sign;
        std::istringstream(line) >> name >> sign;
        if (sign == "=") portraits.insert(name);
    }
}

void Game::readSheets(const std::string& folder, Faults& faults) {
    std::vector<std::string> names = {"ver"};
    sheets.emplace("ver", readSheet(folder + "/ver.tsv", faults));
    for (const config::TableInfo& info : config::allTables()) {
        if (sourceOf(info.name) != info.name) continue;
        const std::string& name = names.emplace_back(info.name);
        Sheet& sheet = sheets.emplace(name, readSheet(folder + "/" + name + ".tsv", faults)).first->second;
        if (sheet.columns.empty())
            for (const config::Column& column : info.record.columns)
                sheet.columns.push_back({std::string(column.name)});
    }
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) {
        const std::string name = file.path().stem();
        if (file.path().extension() != ".tsv" || sheets.contains(name)) continue;
        const bool isMade = sourceOf(name) != name;
        faults.add(file.path(), 1, 1,
            isMade ? "this table is made from " + std::string(sourceOf(name)) + ".tsv and needs no file"
                   : "the game has no table \"" + name + "\"" + didYouMean(name, names));
    }
}

template<class Number> static std::string readNumber(const std::string& text, Number& number, const char* reason) {
    if (text.empty()) return {};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? "" : reason;
}

// Line breaks are written as \n.
static std::string withLineBreaks(std::string text) {
    for (std::size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at) text.replace(at, 2, "\n");
    return text;
}

// Puts the cell's value into the row; gives the reason when its type does not take it.
static std::string setValue(const config::Column& column, void* row, const std::string& text) {
    switch (column.type) {
    case config::ColumnType::Int:
        return readNumber(text, column.in<int>(row), "is no whole number");
    case config::ColumnType::Long:
        return readNumber(text, column.in<std::int64_t>(row), "is no whole number");
    case config::ColumnType::Float:
        return readNumber(text, column.in<float>(row), "is no number");
    case config::ColumnType::Double:
        return readNumber(text, column.in<double>(row), "is no number");
    case config::ColumnType::Bool:
        column.in<bool>(row) = text == "1";
        return text.empty() || text == "0" || text == "1" ? "" : "is neither 0 nor 1";
    case config::ColumnType::DateTime:
        return text.empty() ? "" : "can't be set here";
    case config::ColumnType::Text:
        column.in<TextCell>(row) = TextCell(withLineBreaks(text));
    }
    return {};
}

namespace {

// Where in a line a column of the record stands.
struct Place {
    const config::Column& column;
    std::size_t cell;
    bool isTime;
};

}

static std::vector<Place> placesIn(const Sheet& sheet, std::string_view table, const config::Record& record) {
    std::vector<Place> places;
    for (const config::Column& column : record.columns)
        if (const std::size_t cell = sheet.column(column.name); cell < sheet.columns.size()) {
            const Form* form = formOf(table, column.name);
            places.push_back({column, cell, form && form->name() == moment.name()});
        }
    return places;
}

static void checkColumns(const Sheet& sheet, const config::Record& record, Faults& faults) {
    std::vector<std::string_view> names;
    for (const config::Column& column : record.columns) {
        names.push_back(column.name);
        if (sheet.column(column.name) == sheet.columns.size())
            faults.add(sheet.path, 1, 1, "the column " + std::string(column.name) + " is missing");
    }
    for (const Cell& column : sheet.columns)
        if (std::find(names.begin(), names.end(), column.text) == names.end())
            faults.add(sheet.path, 1, column.at,
                "the table has no column \"" + column.text + "\"" + didYouMean(column.text, names));
}

void Game::fill(config::Table& table, const Sheet& sheet, std::int64_t today, Faults& faults) {
    const config::Record& record = table.info->record;
    const std::string_view source = sourceOf(table.info->name);
    const bool isOwn = source == table.info->name; // else its faults have been told
    if (isOwn) checkColumns(sheet, record, faults);
    const std::vector<Place> places = placesIn(sheet, source, record);

    std::map<std::string, int> lines;
    for (const SheetRow& line : sheet.rows) {
        config::RowPtr row = record.make();
        for (const Place& place : places) {
            const std::string& text = line.cells[place.cell].text;
            const auto time = place.isTime && text.starts_with("today") ? readMoment(text, today) : std::nullopt;
            const std::string reason = setValue(place.column, row.get(), time ? std::to_string(*time) : text);
            if (!reason.empty() && isOwn) faults.add({sheet, line, place.cell}, text, reason);
        }
        const std::string key = keyOf(*table.info, row.get());
        origins[row.get()] = {&sheet, &line};
        const int first = lines.try_emplace(key, line.line).first->second;
        if (!table.put(std::move(row)))
            faults.add(
                sheet.path, line.line, 1, "the row " + key + " stands in line " + std::to_string(first) + " already");
    }
}

const config::Table& Game::table(std::string_view name) const {
    return *std::find_if(
        data.tables.begin(), data.tables.end(), [&](const config::Table& table) { return table.info->name == name; });
}

bool Game::has(const std::string& name, std::string_view column, std::string_view text) const {
    const std::string wanted(column.empty() ? table(name).info->key[0].name : column);
    auto& texts = known[{name, wanted}];
    if (const Sheet& source = sheet(name); texts.empty())
        for (const SheetRow& line : source.rows) texts.insert(line.cells[source.column(wanted)].text);
    return texts.contains(text);
}

std::vector<const SheetRow*> Game::linesUnder(std::string_view name, std::string_view key) const {
    const config::Table& rows = table(name);
    int number = 0;
    std::from_chars(key.data(), key.data() + key.size(), number);
    const config::Table::Entry* entry = rows.info->hasTextKey() ? rows.find(key) : rows.find(number);
    std::vector<const SheetRow*> lines;
    if (entry && (rows.info->hasTextKey() || std::to_string(number) == key))
        for (const config::RowPtr& row : std::span(rows.rows(*entry).first, entry->count))
            lines.push_back(origins.at(row.get()).line);
    return lines;
}

}
