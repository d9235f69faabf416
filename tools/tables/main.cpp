#include "game.h"
#include "moment.h"
#include "show.h"

#include "config/store.h"
#include "core/compress.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>

static constexpr const char* usage = R"(The sample game's tables. Run it in the project's folder.

    tables check             look at every cell of every table
    tables pack FILE         check, then write the document that the client loads
    tables row TABLE KEY     a row, or all rows in which a text stands
    tables stage STAGE       a stage by id, number or name, with its waves, monsters and drops
    tables skill SKILL       a skill by family, id or name, with all its stars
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

int main(int count, char** texts) {
    const std::vector<std::string> words(texts + 1, texts + count);
    const std::map<std::string, std::size_t> commands = {
        {"check", 1}, {"pack", 2}, {"row", 3}, {"stage", 2}, {"skill", 2}};
    const auto command = words.empty() ? commands.end() : commands.find(words[0]);
    if (command == commands.end() || command->second != words.size()) return std::cerr << usage, 2;

    if (!std::filesystem::exists("sample") || !std::filesystem::exists("assets/art"))
        return std::cerr << "run this in the project's folder, where sample/ and assets/ are\n", 2;

    Faults faults(std::cerr);
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const std::int64_t today = midnightBefore(std::chrono::duration_cast<std::chrono::seconds>(now).count());
    const Game game("sample", "assets", today, faults);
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
    std::size_t rows = 0;
    for (const config::Table& table : game.data.tables) rows += table.rows().count;
    std::cout << game.data.tables.size() << " tables with " << rows << " rows are well\n";
    if (!unbuilt.empty()) std::cout << "not built yet, so the widgets named in them are not looked for:\n";
    for (const std::string& window : unbuilt) std::cout << "    " << window << '\n';
    if (words[0] == "pack") std::ofstream(words[1], std::ios::binary) << CompressUtil::GZipEncode(document);
    return 0;
}
