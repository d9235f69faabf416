#include "engine/app/application.h"

#include "engine/app/host.h"
#include "engine/log.h"

#include <SDL.h>

#ifndef GAME_VERSION
#define GAME_VERSION "1.0.0"
#endif

namespace Application {

const std::string& version() {
    static const std::string text = GAME_VERSION;
    return text;
}

std::string_view platform() { return Host::platform().empty() ? SDL_GetPlatform() : Host::platform(); }

bool isDevelopmentBuild() { return !isPhone(); }
bool isPhone() { return platform() == "Android" || platform() == "iOS"; }

void openPage(const std::string& url) {
    if (!url.starts_with("https://") && !url.starts_with("http://")) return logWarning("not a page: " + url);
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return logInfo("a hidden client opens no page: " + url);
    if (SDL_OpenURL(url.c_str()) != 0) logWarning("no browser opens " + url);
}

// Without a window the game has a clipboard of its own, and leaves the system's alone.
static std::string ownClipboard;

std::string clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return ownClipboard;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void setClipboard(const std::string& text) {
    if (!SDL_WasInit(SDL_INIT_VIDEO))
        ownClipboard = text;
    else
        SDL_SetClipboardText(text.c_str());
}

void keepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void endComposing() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

}
