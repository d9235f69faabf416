// For whoever tunes the sample game: the automatic player plays stages or a whole career, and tells how it went.

#include "battle/stage/battle_entry.h"
#include "battle/stage/gate_manager.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/texts/str_parser.h"
#include "engine/app/client.h"
#include "engine/app/driver.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene/scene.h"
#include "stages/career.h"
#include "stages/stage_player.h"
#include "start/scenes.h"

#include <atomic>
#include <cstdio>
#include <filesystem>
#include <map>
#include <unistd.h>

using namespace Stages;

static constexpr const char* usage =
    "stages FROM[-TO]      plays these stages with the strength that they expect\n"
    "  --times N           each so often, with another chance\n"
    "  --player WHO        only the \"simple\" one, who takes the first card, or the \"good\" one\n"
    "  --skill ID          with this skill in hand, and without the story\n"
    "  --pictures FOLDER   saves a picture every 20 seconds\n"
    "stages career         plays all stages on a new account, and fails when they are too hard\n"
    "  --chance N          another career\n"
    "Both fail when a warning is logged.\n";

using Options = std::map<std::string, std::string>;

static int number(const Options& options, const std::string& name) { return StrParser::number<int>(options.at(name)); }

static std::atomic<int> warnings;

static void countWarning(LogLevel level, std::string_view line) {
    if (level == LogLevel::Info) return;
    ++warnings;
    std::fprintf(stderr, "logged: %.*s\n", int(line.size()), line.data());
}

static std::string weapons() {
    std::string names;
    for (const int id : GateManager::Instance().m_GateBattlingInfo->skill_zhudong)
        if (const sm_skills* row = GameConfigData::GetskillsMo(id))
            names += " " + row->name + std::to_string(row->starLv);
    return names;
}

static void playTrial(int stage, int chance, const std::string& player, const Options& options) {
    const std::string &pictures = options.at("--pictures"), name = std::to_string(stage) + "_" + player + "_";
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    enterStage(stage, chance, number(options, "--skill"));
    const PlayedStage played = playStage({.thinks = player == "good"}, [&](int second) {
        if (!pictures.empty() && second % 20 == 19)
            Screen::savePng(pictures + "/stage_" + name + std::to_string(second) + ".png");
    });
    std::printf("stage %d, %s player: %s;%s; levels at %s\n", stage, player.c_str(), played.text().c_str(),
        weapons().c_str(), Implode(played.levels, " ").c_str());
}

static bool play(const std::string& what, const Options& options, const std::string& folder) {
    defineScenes();
    defineBattleScene();
    if (what == "career") {
        const int chance = number(options, "--chance");
        driveClock(chance);
        return playCareer(LocalServers({folder + "/servers", BUILD_DIR "/Tests.msgp", true, 1 + chance}));
    }
    int from = 0, to = 0;
    if (std::sscanf(what.c_str(), "%d-%d", &from, &to) < 2) to = from;
    for (int stage = from; stage <= to; ++stage)
        for (const std::string player : {"simple", "good"})
            if (options.at("--player").empty() || options.at("--player") == player)
                for (int chance = 0; chance < number(options, "--times"); ++chance)
                    playTrial(stage, chance, player, options);
    return true;
}

int main(int count, char** words) {
    Options options{{"--times", "1"}, {"--player", ""}, {"--skill", ""}, {"--pictures", ""}, {"--chance", ""}};
    const std::string what = count > 1 ? words[1] : "";
    if (what != "career" && std::atoi(what.c_str()) < 1) return std::fputs(usage, stderr), 2;
    for (int i = 2; i < count; i += 2) {
        if (!options.contains(words[i]) || i + 1 == count) return std::fputs(usage, stderr), 2;
        options[words[i]] = words[i + 1];
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    setLogSink(countWarning);

    const std::string folder = std::filesystem::temp_directory_path() / ("stages-" + std::to_string(getpid()));
    if (!Client::open({.hidden = true, .data = folder + "/client"})) return 1;
    bool holds = false;
    try {
        holds = play(what, options, folder);
    } catch (const std::runtime_error& error) {
        std::fprintf(stderr, "stages: %s\n", error.what());
    }
    std::printf("Warnings: %d\n", warnings.load());
    Scenes::shutDown();
    Client::close();
    std::filesystem::remove_all(folder);
    return holds && !warnings ? 0 : 1;
}
