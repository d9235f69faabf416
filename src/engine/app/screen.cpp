#include "engine/app/screen.h"

#include "engine/log.h"
#include "engine/widgets/widget.h"

#include <algorithm>
#include <cmath>

#include <SDL.h>
#include <SDL_image.h>

namespace Screen {

static SDL_Window* window = nullptr;
static SDL_Surface* hiddenPixels = nullptr;
static Painter painter;
static std::vector<std::function<void(Painter&)>> parts;
static Picture drawnLast;
static PixelBox drawnSize; // none: nothing that could be kept
static Figures figures;

static SDL_Surface* pixels() { return window ? SDL_GetWindowSurface(window) : hiddenPixels; }

bool open(const Options& options) {
    close();
    if (options.hidden) {
        hiddenPixels = SDL_CreateRGBSurfaceWithFormat(0, options.width, options.height, 32, SDL_PIXELFORMAT_ARGB8888);
        return hiddenPixels;
    }
    if (SDL_Init(SDL_INIT_VIDEO) == 0)
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
            options.height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window) logError(std::string("There is no display to open a window on: ") + SDL_GetError());
    return window;
}

void close() {
    SDL_FreeSurface(hiddenPixels);
    hiddenPixels = nullptr;
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    forget();
}

Vec2 size() {
    const SDL_Surface* surface = pixels();
    return surface ? Vec2{float(surface->w), float(surface->h)} : canvasSize / 2;
}

float scale() { return std::min(size().x / canvasSize.x, size().y / canvasSize.y); }

void add(std::function<void(Painter&)> part) { parts.push_back(std::move(part)); }

void forget() { drawnSize = {}; }

// What has to be drawn again since the last frame.
static PixelBox changed(const PixelBox& window) {
    static int generation = 0;
    const bool isSame = drawnSize == window && generation == Pages::generation();
    drawnSize = window;
    generation = Pages::generation();
    return isSame ? common(difference(drawnLast, painter.picture()), window) : window;
}

void draw() {
    SDL_Surface* surface = pixels();
    if (!surface) return;
    Pages::tidy();
    setScreenSize(size());
    const Vec2 middle = size() / 2;
    painter.begin({scale(), 0, 0, -scale(), middle.x, middle.y}, surface->w, surface->h);
    for (const auto& part : parts) part(painter);

    const PixelBox area = changed({0, 0, surface->w, surface->h});
    const Picture& picture = painter.picture();
    figures = {
        int(picture.batches.size()), int(picture.quads.size()), Pages::sharedCount(), area.width() * area.height()};
    if (area.empty()) return;
    const SDL_Rect rectangle{area.left, area.top, area.width(), area.height()};
    SDL_FillRect(surface, &rectangle, 0xff000000);
    rasterize(
        picture, {static_cast<std::uint32_t*>(surface->pixels), surface->w, surface->h, surface->pitch / 4}, area);
    if (window) SDL_UpdateWindowSurfaceRects(window, &rectangle, 1);
    drawnLast = picture;
}

bool savePng(const std::string& file) {
    SDL_Surface* surface = pixels();
    if (surface && IMG_SavePNG(surface, file.c_str()) == 0) return true;
    logError("The picture " + file + " cannot be written: " + SDL_GetError());
    return false;
}

const Figures& lastFrame() { return figures; }

}
