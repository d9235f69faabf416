#include "engine/draw/sprite.h"

#include "engine/log.h"

#include <algorithm>
#include <array>
#include <deque>
#include <fstream>
#include <sstream>
#include <unordered_map>

namespace Sprites {

struct Hash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

struct Copies {
    int generation = -1;
    std::array<Spot, 3> spots;
};

// Whole screens and the like are drawn from their own page.
static constexpr int mostCopied = 1 << 20;

static std::deque<Sprite> sprites; // by id; they never move
static std::unordered_map<std::string, int, Hash, std::equal_to<>> ids;
static std::unordered_map<std::string, int, Hash, std::equal_to<>> missing;
static std::vector<Copies> copies;

const Sprite& add(Sprite sprite) {
    const Page& page = Pages::unread(sprite.page);
    const Vec2 pixels{float(page.width), float(page.height)};
    sprite.uvMin = {float(sprite.pixels.left) / pixels.x, float(sprite.pixels.top) / pixels.y};
    sprite.uvMax = {float(sprite.pixels.right) / pixels.x, float(sprite.pixels.bottom) / pixels.y};
    if (const auto old = ids.find(sprite.name); old != ids.end()) {
        sprite.id = old->second;
        copies[sprite.id] = {};
        return sprites[sprite.id] = std::move(sprite);
    }
    sprite.id = int(sprites.size());
    ids[sprite.name] = sprite.id;
    copies.emplace_back();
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

const Sprite* find(std::string_view name) {
    const auto found = ids.find(name);
    return found == ids.end() ? nullptr : &sprites[found->second];
}

// Red and white checks with a dark rim: nobody takes it for art.
static const Sprite& mark() {
    static const Sprite& sprite = []() -> const Sprite& {
        constexpr int side = 64;
        Page page{side, side, std::vector<std::uint32_t>(side * side), {}};
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                const bool rim = std::min({x, y, side - 1 - x, side - 1 - y}) < 4;
                *page.at(x, y) = rim ? 0xff400020 : (x / 16 + y / 16) % 2 ? 0xffe01060 : 0xffffffff;
            }
        Sprite made;
        made.name = "?";
        made.page = Pages::add(std::move(page));
        made.size = {side, side};
        made.pixels = {0, 0, side, side};
        return add(std::move(made));
    }();
    return sprite;
}

const Sprite& get(std::string_view name) {
    if (const Sprite* sprite = find(name)) return *sprite;
    if (missing.emplace(name, 0).second) logWarning("There is no sprite \"" + std::string(name) + "\".");
    return mark();
}

static std::uint32_t changed(std::uint32_t pixel, Copy copy) {
    const std::uint32_t alpha = pixel >> 24;
    if (copy == Copy::White) return alpha * 0x01010101;
    const std::uint32_t grey = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel & 255) * 28) >> 8;
    return alpha << 24 | grey * 0x010101;
}

Spot spot(const Sprite& sprite, Copy copy) {
    const PixelBox& first = sprite.pixels;
    const PixelBox all{first.left, first.top, first.right + (sprite.frames - 1) * sprite.nextFrame,
        first.bottom + (sprite.rows - 1) * sprite.nextRow};
    if (sprite.id < 0) return {sprite.page, all};
    if (copy == Copy::Plain && all.width() * all.height() > mostCopied) return {sprite.page, all};

    Copies& known = copies[sprite.id];
    if (known.generation != Pages::generation()) known = {Pages::generation(), {}};
    Spot& spot = known.spots[int(copy)];
    if (spot.page >= 0) return spot;

    spot = Pages::reserve(all.width(), all.height());
    const Page& from = Pages::get(sprite.page);
    Page& to = Pages::get(spot.page);
    // The pixel around it comes along, for smooth edges.
    const PixelBox inside =
        common({all.left - 1, all.top - 1, all.right + 1, all.bottom + 1}, {0, 0, from.width, from.height});
    const int right = spot.box.left - all.left, down = spot.box.top - all.top;
    const PixelBox target = common({inside.left + right, inside.top + down, inside.right + right, inside.bottom + down},
        {0, 0, to.width, to.height});
    for (int y = target.top; y < target.bottom; ++y) {
        const std::uint32_t* source = from.at(target.left - right, y - down);
        if (copy == Copy::Plain)
            std::copy_n(source, target.width(), to.at(target.left, y));
        else
            std::transform(source, source + target.width(), to.at(target.left, y),
                [copy](std::uint32_t pixel) { return changed(pixel, copy); });
    }
    to.changed = around(to.changed, target);
    return spot;
}

}
