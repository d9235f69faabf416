#include "engine/app/screen.h"

#include "engine/app/card.h"
#include "engine/log.h"
#include "engine/widgets/widget.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include <SDL.h>
#include <SDL_image.h>

namespace Screen {

static SDL_Window* window = nullptr; // none: hidden
static Card card;
static int width = 540, height = 1200;
static std::vector<std::uint32_t> pixels; // what is shown; a graphics card keeps its own
static Painter painter;
static std::vector<std::function<void(Painter&)>> parts;
static Picture shown;
static bool isForgotten = true;
static bool waitsForPictures = false;
static bool hasWaited = false;
static Figures figures;

static Surface surface() { return {pixels.data(), width, height, width}; }

static void resize(int newWidth, int newHeight) {
    if (newWidth == width && newHeight == height && !pixels.empty()) return;
    width = newWidth;
    height = newHeight;
    pixels.assign(std::size_t(width) * height, 0xff000000);
    forget();
    setScreenSize(size());
}

// What the system has covered or thrown away is drawn again.
static int watch(void*, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_EXPOSED) forget();
    if (event->type == SDL_RENDER_TARGETS_RESET || event->type == SDL_RENDER_DEVICE_RESET) card.forget();
    return 0;
}

// Where there is none, the library would open windows that nobody can see; only who asks for that gets them.
static bool findDisplay() {
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

Vec2 windowFor(Vec2 display) {
    const float steps = std::floor(std::min(display.x * 0.9f / 9, display.y * 0.9f / 20) + 0.001f);
    return Vec2{9, 20} * std::max(steps, 20.0f);
}

static SDL_Window* openWindow(const Options& options) {
    if (!findDisplay()) return nullptr;
    if (SDL_Rect free; options.fitsDisplay && SDL_GetDisplayUsableBounds(0, &free) == 0) {
        const Vec2 fitted = windowFor({float(free.w), float(free.h)});
        resize(int(fitted.x), int(fitted.y));
    }
    return SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
}

bool open(const Options& options) {
    close();
    forget();
    resize(options.width, options.height);
    waitsForPictures = options.hidden && options.pixelsForPictures;
    if (options.hidden) return true;
    // Pixels go straight to the window, not through an imitated graphics card.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    // A long text that an input method composes arrives whole, not in pieces that replace one another.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    window = openWindow(options);
    if (!window) {
        logError("There is no display to open a window on. With --script FILE the game plays without one; see --help.");
        return false;
    }
    SDL_SetWindowMinimumSize(window, 180, 400);
    SDL_AddEventWatch(watch, nullptr);
    if (card.open(window, options.needsCard) || !options.needsCard) return true;
    logError("There is no graphics card, not even an imitated one: " + std::string(SDL_GetError()));
    close();
    return false;
}

void close() {
    card.close();
    if (!window) return;
    SDL_DelEventWatch(watch, nullptr);
    SDL_DestroyWindow(window);
    window = nullptr;
}

bool isMinimised() { return window && SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED; }
Vec2 size() { return {float(width), float(height)}; }
float scale() { return std::min(size().x / canvasSize.x, size().y / canvasSize.y); }

void add(std::function<void(Painter&)> part) { parts.push_back(std::move(part)); }

void forget() { isForgotten = true; }

// What has to be drawn again.
static PixelBox changes() {
    static int generation = 0;
    const bool isNew = std::exchange(isForgotten, false) || generation != Pages::generation();
    generation = Pages::generation();
    const PixelBox all{0, 0, width, height};
    return isNew ? all : common(difference(shown, painter.picture()), all);
}

static void drawPixels(const Picture& picture, const PixelBox& area) {
    for (int y = area.top; y < area.bottom; ++y)
        std::fill_n(pixels.begin() + std::ptrdiff_t(y) * width + area.left, area.width(), 0xff000000);
    rasterize(picture, surface(), area);
}

static SDL_Surface* wrapped(unsigned format) {
    return SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, format);
}

static void present(const PixelBox& area) {
    // Most windows have this format, and pixels are copied as they are.
    SDL_Surface *from = wrapped(SDL_PIXELFORMAT_XRGB8888), *to = SDL_GetWindowSurface(window);
    SDL_Rect part{area.left, area.top, area.width(), area.height()}, where = part;
    if (to && SDL_BlitSurface(from, &part, to, &where) == 0) SDL_UpdateWindowSurfaceRects(window, &part, 1);
    SDL_FreeSurface(from);
}

// Only what has changed since then.
static void drawFrame() {
    const Picture& picture = painter.picture();
    const PixelBox area = changes();
    figures = {
        int(picture.batches.size()), int(picture.quads.size()), area.width() * area.height(), Pages::sharedInUse()};
    if (area.empty()) return;
    if (card) {
        card.show(picture);
        hasWaited = true;
    } else {
        drawPixels(picture, area);
        if (window) present(area);
    }
    shown = picture;
}

bool waitedForDisplay() {
    SDL_DisplayMode mode;
    return hasWaited && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) == 0 &&
        mode.refresh_rate > 0 && mode.refresh_rate <= 60;
}

void draw() {
    hasWaited = false;
    if (window) {
        if (isMinimised()) return;
        int newWidth = 0, newHeight = 0;
        SDL_GetWindowSizeInPixels(window, &newWidth, &newHeight);
        resize(std::max(newWidth, 1), std::max(newHeight, 1));
    }
    Pages::tidy();
    const Vec2 middle = size() / 2;
    painter.begin({scale(), 0, 0, -scale(), middle.x, middle.y}, width, height);
    // A hair less on the right and below: of a pixel that is half outside, windows would leave bare what lies there.
    painter.clip({}, {canvasSize / -2 + Vec2{0, 0.01f}, canvasSize / 2 - Vec2{0.01f, 0}});
    for (const auto& part : parts) part(painter);
    painter.unclip();
    if (!waitsForPictures) drawFrame();
}

bool savePng(const std::string& file) {
    if (waitsForPictures) drawFrame();
    SDL_Surface* image = !card || card.read(shown, surface()) ? wrapped(SDL_PIXELFORMAT_ARGB8888) : nullptr;
    const bool isSaved = image && IMG_SavePNG(image, file.c_str()) == 0;
    SDL_FreeSurface(image);
    if (!isSaved) logError("The picture " + file + " cannot be written: " + SDL_GetError());
    return isSaved;
}

const Figures& lastFrame() { return figures; }

}
