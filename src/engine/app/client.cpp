#include "engine/app/client.h"

#include "engine/app/application.h"
#include "engine/app/assets.h"
#include "engine/app/driver.h"
#include "engine/app/input.h"
#include "engine/app/loop.h"
#include "engine/app/screen.h"
#include "engine/files/files.h"
#include "engine/scene/scene.h"
#include "engine/sound/audio.h"
#include "engine/widgets/canvas.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <thread>

#include <SDL.h>

namespace Client {

// ./play --help prints this text before anything is built: it looks for its first and last line here.
static constexpr const char* help = R"(The game. Without options it opens a window.

  --size WIDTHxHEIGHT   of the window in pixels (what fits the display; hidden: 540x1200)
  --hidden              draws into memory, without display and sound
  --card                draws with a graphics card, even an imitated one, and then shows a script too
  --script FILE         plays hidden by the steps of a file, then ends
  --assets FOLDER       pictures, sounds and windows ("assets" beside the program)
  --data FOLDER         what the game keeps between runs (the user's folder; for a script a fresh one)
  --set NAME=VALUE      a setting, such as the address of a server
  --help                this text
)";

std::optional<Options> options(int count, const char* const* words, int& code) {
    Options options;
    code = 2;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--help") {
            std::fputs(help, stdout);
            code = 0;
            return {};
        }
        if (word == "--hidden" || word == "--card") {
            (word == "--hidden" ? options.hidden : options.needsCard) = true;
            continue;
        }
        const std::string value = i + 1 < count ? words[++i] : "";
        const std::size_t equals = value.find('=');
        if (value.empty()) {
            std::fprintf(stderr, "%s: unknown, or something is missing behind it (see --help)\n", word.c_str());
            return {};
        }
        if (word == "--script")
            options.script = value;
        else if (word == "--assets")
            options.assets = value;
        else if (word == "--data")
            options.data = value;
        else if (word == "--set" && equals != value.npos)
            options.settings.emplace_back(value.substr(0, equals), value.substr(equals + 1));
        else if (word != "--size" || std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) != 2 ||
            options.width < 90 || options.height < 200 || options.width > 8000 || options.height > 8000) {
            std::fprintf(stderr, "%s %s: not understood (see --help)\n", word.c_str(), value.c_str());
            return {};
        }
        options.isSizeGiven |= word == "--size";
    }
    code = 0;
    return options;
}

// A script's run leaves nothing behind.
static std::string ownFolder;

static std::string dataFolder(const Options& options) {
    if (!options.data.empty()) return options.data;
    if (!options.script.empty()) {
        ownFolder =
            (std::filesystem::temp_directory_path() / ("game-" + std::to_string(SDL_GetPerformanceCounter()))).string();
        std::filesystem::create_directories(ownFolder);
        return ownFolder;
    }
    char* folder = SDL_GetPrefPath("", "game");
    const std::string found = folder ? folder : ".";
    SDL_free(folder);
    return found;
}

static void takeEvent(const SDL_Event& event) {
    if (event.type == SDL_QUIT) Loop::quit();
    Input::take(event);
}

// Minimised, the game stands still, as on a phone.
static void waitForWindow() {
    if (!Screen::isMinimised()) return;
    Audio::setPaused(true);
    for (SDL_Event event; Screen::isMinimised() && !Loop::quitting() && SDL_WaitEvent(&event);) takeEvent(event);
    Audio::setPaused(false);
}

static void takeEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) takeEvent(event);
    waitForWindow();
    Input::settle();
}

bool open(const Options& options) {
    const bool isSilent = options.hidden || !options.script.empty();
    Files::setFolders(dataFolder(options), options.assets.empty() ? Files::gameFolder() : options.assets);
    if (!Screen::open({.width = options.width,
            .height = options.height,
            .hidden = isSilent && !options.needsCard,
            .pixelsForPictures = true,
            .fitsDisplay = !options.isSizeGiven,
            .needsCard = options.needsCard}))
        return false;
    Assets::open();
    Audio::open(isSilent);
    Application::keepAwake(true);
    Screen::add(drawCanvases);
    Loop::add(Phase::Input, takeEvents);
    Loop::add(Phase::Drawing, Screen::draw);
    return true;
}

int run(const Options& options) {
    if (!options.script.empty()) return Driver::run(options.script);
    using namespace std::chrono;
    using Seconds = duration<double>;
    constexpr auto frame = duration_cast<steady_clock::duration>(Seconds(1.0 / 60));
    constexpr double longest = 5.0 / 60; // as many ticks as the battle's world takes of a frame
    auto last = steady_clock::now() - frame, due = last + frame;
    while (!Loop::quitting()) {
        const auto now = steady_clock::now();
        Loop::frame(std::min(Seconds(now - last).count(), longest));
        last = now;
        if (Screen::waitedForDisplay()) {
            // The display sets the pace. Some only pretend to, and some don't for a covered window.
            std::this_thread::sleep_until(now + frame * 3 / 4);
            due = steady_clock::now();
        } else {
            // A late frame is not made up for by two quick ones.
            due = std::max(due + frame, steady_clock::now() - frame);
            std::this_thread::sleep_until(due);
        }
    }
    return 0;
}

void close() {
    Scenes::shutDown();
    Audio::close();
    Screen::close();
    SDL_Quit();
    if (!ownFolder.empty()) std::filesystem::remove_all(ownFolder);
}

}
