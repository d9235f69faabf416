#include "engine/app/assets.h"

#include "engine/app/screen.h"
#include "engine/draw/font.h"
#include "engine/files/files.h"

#include <SDL.h>

namespace Assets {

static void openFonts() {
    static bool areOpen = false;
    if (areOpen) return;
    // The game's font is cut to the usual characters; rare ones come from the whole font where it is installed.
    const std::string own = Files::gameFolder() + "/font/game.ttf", whole = Files::gameFolder() + "/font/whole.ttf";
    areOpen = Fonts::add("game", own);
    if (!Files::gameHas("font/whole.ttf")) return;
    areOpen ? Fonts::addFallback(whole) : areOpen = Fonts::add("game", whole);
}

static std::string besideProgram() {
    char* folder = SDL_GetBasePath();
    const std::string found = std::string(folder ? folder : "./") + "assets";
    SDL_free(folder);
    return found;
}

bool open() {
    if (Files::gameFolder() == ".") Files::setFolders(Files::dataFolder(), besideProgram());
    openFonts();
    // Windows on a desktop need fewer pixels than phones.
    const char* index = Screen::scale() > 0.75f ? "/art/index_hd.txt" : "/art/index.txt";
    return Sprites::open(Files::gameFolder() + index);
}

}
