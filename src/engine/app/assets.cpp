#include "engine/app/assets.h"

#include "engine/app/screen.h"
#include "engine/draw/font.h"

#include <filesystem>

#include <SDL.h>

namespace Assets {

static std::string opened;

static void openFonts(const std::string& folder) {
    static bool areOpen = false;
    if (areOpen) return;
    areOpen = Fonts::add("game", folder + "/game.ttf");
    // The game's font is cut to the usual characters; rare ones come from the whole font where it is installed.
    if (std::filesystem::exists(folder + "/whole.ttf")) Fonts::addFallback(folder + "/whole.ttf");
}

bool open(std::string folder) {
    if (folder.empty()) {
        char* program = SDL_GetBasePath();
        folder = std::string(program ? program : "./") + "assets";
        SDL_free(program);
    }
    opened = std::move(folder);
    openFonts(opened + "/font");
    // Windows on a desktop need fewer pixels than phones.
    return Sprites::open(opened + (Screen::scale() > 0.75f ? "/art/index_hd.txt" : "/art/index.txt"));
}

const std::string& folder() { return opened; }

}
