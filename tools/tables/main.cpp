// Checks the sample's tables, packs them, and answers questions about them.

#include "game.h"
#include "show.h"

#include "config/store.h"
#include "core/dates.h"
#include "core/formats/compress.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>

using namespace Tables;

static constexpr const char* usage = R"(The sample game's tables. Run it in the project's folder.

    tables check             look at every cell of every table
    tables pack FILE         check, then write the document that the client loads
    tables row TABLE KEY     a row, or all rows in which a text stands
    tables stage STAGE       a stage by id, number or name, with its waves, monsters and drops
    tables skill SKILL       a skill by family, id or name, with all its stars

Times in the tables count from today in Beijing. "--today SECONDS" at the end names a moment of another day.
)";

// The store that the client reads answers, so a question also shows that it takes the tables.
static int answer(const Game& game, const std::string& document, const std::vector<std::string>& words) {
    const std::string& name = words.back();
    if (words[0] == "row" && !game.sheets.contains(sourceOf(words[1]))) {
        std::vector<std::string> tables;
        for (const auto& [table, sheet] : game.sheets) tables.push_back(table);
        return std::cerr << "there is no table \"" << words[1] << '"' << didYouMean(words[1], tables) << '\n', 1;
    }
    GameConfigData::InitMsgp(document);
    const bool found = words[0] == "row" ? showRow(game, words[1], name)
        : words[0] == "stage"            ? showStage(name)
                                         : showSkill(name);
    if (!found) std::cerr << "there is no " << words[0] << " \"" << name << "\"\n";
    return found ? 0 : 1;
}

// Beside the file first: a failed write leaves the old one, and no stump that the build would take for done.
static bool write(const std::string& file, const std::string& bytes) {
    const std::string beside = file + ".new";
    std::ofstream out(beside, std::ios::binary);
    out << bytes;
    out.close();
    if (out && std::rename(beside.c_str(), file.c_str()) == 0) return true;
    std::cerr << file << " cannot be written: " << std::strerror(errno) << '\n';
    std::remove(beside.c_str());
    return false;
}

int main(int count, char** texts) {
    std::vector<std::string> words(texts + 1, texts + count);
    std::optional<std::int64_t> now = Clock::unixSeconds();
    if (words.size() > 2 && words.end()[-2] == "--today") {
        now = StrParser::TryParse<std::int64_t>(words.back());
        words.resize(words.size() - 2);
    }
    const std::map<std::string, std::size_t> commands = {
        {"check", 1}, {"pack", 2}, {"row", 3}, {"stage", 2}, {"skill", 2}};
    const auto command = words.empty() ? commands.end() : commands.find(words[0]);
    if (!now || command == commands.end() || command->second != words.size()) return std::cerr << usage, 2;

    if (!std::filesystem::exists("sample") || !std::filesystem::exists("assets/art"))
        return std::cerr << "run this in the project's folder, where sample/ and assets/ are\n", 2;

    Faults faults(std::cerr);
    const Game game("sample", "assets", midnightBefore(*now), faults);
    const std::string document = writeDocument(game.data);
    if (words[0] != "check" && words[0] != "pack") return answer(game, document, words);

    std::set<std::string> unbuilt;
    if (!faults.count()) {
        check(game, faults);
        unbuilt = checkWidgets(game, faults);
    }
    if (faults.count()) {
        std::cerr << faults.count() << (faults.count() == 1 ? " fault\n" : " faults\n");
        return 1;
    }
    if (words[0] == "pack" && !write(words[1], CompressUtil::GZipEncode(document))) return 1;
    std::size_t rows = 0;
    for (const config::Table& table : game.data.tables) rows += table.rows().count;
    std::cout << game.data.tables.size() << " tables with " << rows << " rows are well\n";
    if (!unbuilt.empty()) std::cout << "not built yet, so the widgets named in them are not looked for:\n";
    for (const std::string& window : unbuilt) std::cout << "    " << window << '\n';
    return 0;
}
