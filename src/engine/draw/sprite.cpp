#include "engine/draw/sprite.h"

#include "engine/log.h"

#include <algorithm>
#include <deque>
#include <fstream>
#include <sstream>
#include <unordered_map>

namespace Sprites {

namespace {

struct Hash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

}

static std::deque<Sprite> sprites; // by id; they never move
static std::unordered_map<std::string, int, Hash, std::equal_to<>> ids;
static std::unordered_map<std::string, int, Hash, std::equal_to<>> missing;
static std::vector<std::pair<std::string, int>> pageNames;

const Sprite& add(Sprite sprite) {
    const Page& page = Pages::unread(sprite.page);
    const Vec2 pixels{float(page.width), float(page.height)};
    sprite.uvMin = {float(sprite.pixels.left) / pixels.x, float(sprite.pixels.top) / pixels.y};
    sprite.uvMax = {float(sprite.pixels.right) / pixels.x, float(sprite.pixels.bottom) / pixels.y};
    if (const auto old = ids.find(sprite.name); old != ids.end()) {
        sprite.id = old->second;
        return sprites[sprite.id] = std::move(sprite);
    }
    sprite.id = int(sprites.size());
    ids[sprite.name] = sprite.id;
    sprites.push_back(std::move(sprite));
    return sprites.back();
}

bool open(const std::string& index) {
    std::ifstream file(index);
    if (!file) {
        logError("There are no sprites: " + index + " is missing.");
        return false;
    }
    const std::string folder = index.substr(0, index.find_last_of('/') + 1);
    std::string line, kind;
    int page = -1;
    for (int number = 1; std::getline(file, line); ++number) {
        std::istringstream fields(line);
        if (!(fields >> kind)) continue;
        std::string name;
        int x = 0, y = 0, width = 0, height = 0;
        if (kind == "page" && fields >> name >> width >> height && width > 0 && height > 0) {
            page = Pages::addFile(folder + name + ".zst", width, height);
            pageNames.emplace_back(name, page);
            continue;
        }
        Sprite sprite;
        float slice = 0;
        if (kind == "sprite" && page >= 0 &&
            fields >> sprite.name >> x >> y >> width >> height >> sprite.size.x >> sprite.size.y >> slice >>
                sprite.frames) {
            sprite.page = page;
            sprite.left = sprite.right = slice;
            // The ends of buttons and bars are all that keeps its shape.
            sprite.top = sprite.bottom = 2 * slice > 0.75f * sprite.size.y ? 0 : slice;
            sprite.pixels = {x, y, x + width, y + height};
            sprite.nextFrame = width + 2;
            add(std::move(sprite));
        } else {
            logError(index + ":" + std::to_string(number) + ": not a page or sprite");
        }
    }
    return true;
}

void read(std::string_view sheet) {
    // Sheets of several pages number them: ui_0, ui_hd_1.
    for (const auto& [name, page] : pageNames)
        if (name == sheet ||
            (name.starts_with(sheet) && name.find_first_not_of("_hd0123456789", sheet.size()) == name.npos))
            Pages::get(page);
}

static const Sprite& addDrawn(const char* name, int side, std::uint32_t (*pixel)(int x, int y)) {
    Page page{side, side, Pixels(std::size_t(side) * side), {}};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) *page.at(x, y) = pixel(x, y);
    Sprite sprite;
    sprite.name = name;
    sprite.page = Pages::add(std::move(page));
    sprite.size = {float(side), float(side)};
    sprite.pixels = {0, 0, side, side};
    return add(std::move(sprite));
}

bool any() { return !pageNames.empty(); }

const Sprite* find(std::string_view name) {
    if (name == "plain") {
        static const Sprite& plain = addDrawn("plain", 4, [](int, int) { return 0xffffffff; });
        return &plain;
    }
    const auto found = ids.find(name);
    return found == ids.end() ? nullptr : &sprites[found->second];
}

// Red and white checks with a dark rim: nobody takes it for art.
static std::uint32_t markPixel(int x, int y) {
    if (std::min({x, y, 63 - x, 63 - y}) < 4) return 0xff400020;
    return (x / 16 + y / 16) % 2 ? 0xffe01060 : 0xffffffff;
}

const Sprite& get(std::string_view name) {
    if (const Sprite* sprite = find(name)) return *sprite;
    if (missing.emplace(name, 0).second) logWarning("There is no sprite \"" + std::string(name) + "\".");
    static const Sprite& mark = addDrawn("?", 64, markPixel);
    return mark;
}

}
