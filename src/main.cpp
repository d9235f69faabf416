#include "battle/stage/battle_entry.h"
#include "engine/app/client.h"
#include "engine/scene/scene.h"
#include "shell/settings.h"
#include "start/scenes.h"

int main(int count, char** words) {
    int code = 0;
    const auto options = Client::options(count, words, code);
    if (!options) return code;
    for (const auto& [name, value] : options->settings) Settings::set(name, value);
    if (!Client::open(*options)) return 1;
    defineScenes();
    defineBattleScene();
    if (!tryStage()) Scenes::load("UpdateRes");
    code = Client::run(*options);
    Client::close();
    return code;
}
