// The client's program: it opens the client and loads the first scene.

#include "battle/stage/battle_entry.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/log_helper.h"
#include "engine/app/client.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "shell/settings/settings.h"
#include "start/scenes.h"

int main(int count, char** words) {
    int code = 0;
    const auto options = Client::options(count, words, code);
    if (!options) return code;
    for (const auto& [name, value] : options->settings) Settings::set(name, value);
    if (Settings::get("log") == "all") LogHelper::SetLogger(LogHelper::DefaultLogger);
    // All runs of a script on one day are the same, and what the game's data have for today is on.
    if (!options->script.empty()) Clock::drive(noonOf(Clock::unixSeconds()) * 1000);
    if (!Client::open(*options)) return 1;
    GameConfigData::OnReload();
    defineScenes();
    defineBattleScene();
    if (!tryStage()) Scenes::load("UpdateRes");
    code = Client::run(*options);
    Client::close();
    return code;
}
