/*
 * Packs the frames of sprites into pages, compresses each page with zstd and gives the text lines
 * that describe them in an index. writePages sorts its sprites by height, lets layOut choose a
 * place for each, then paints and writes page after page. Places and sprites are matched by their
 * position in the two vectors, so the order must not change once layOut has run. A frame on such a
 * page has a border of one pixel, which the sizes and positions reckon with.
 */
#include "pages.h"

#include <zstd.h>

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Art {

static const int pageSize = 2048;

// The file holds the compressed pixels without width and height; those stand in the page line of
// the index.
static void write(const std::filesystem::path& file, const Pixels& page) {
    const size_t size = page.data.size() * sizeof(uint32_t);
    std::string packed(ZSTD_compressBound(size), 0);
    const size_t length = ZSTD_compress(packed.data(), packed.size(), page.data.data(), size, 9);
    if (ZSTD_isError(length)) throw std::runtime_error(ZSTD_getErrorName(length));
    std::ofstream out(file, std::ios::binary);
    out.write(packed.data(), std::streamsize(length));
    // A failed open or write leaves the stream in a failed state, so this one check after the
    // flush covers them too.
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

static std::string pageLine(const std::string& name, int width, int height) {
    std::ostringstream line;
    line << "page " << name << ' ' << width << ' ' << height << '\n';
    return line.str();
}

// The position is that of the first frame inside its border; frame n, counted from 0, lies n *
// (width + 2) pixels further right.
static std::string spriteLine(const Sprite& sprite, int x, int y) {
    const Pixels& frame = sprite.frames.front();
    std::ostringstream line;
    line << "sprite " << sprite.name << ' ' << x << ' ' << y << ' ' << frame.width << ' ' << frame.height << ' '
         << sprite.unitsWide << ' ' << sprite.unitsHigh << ' ' << sprite.slice << ' ' << sprite.frames.size() << '\n';
    return line.str();
}

// Copies a picture to the page with its edge repeated once around it.
static void place(Pixels& page, const Pixels& picture, int left, int top) {
    // The loops run one pixel past each side, so `left` and `top` must be at least 1.
    for (int y = -1; y <= picture.height; y++)
        for (int x = -1; x <= picture.width; x++)
            page.at(left + x, top + y) =
                picture.at(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
}

namespace {

struct Place {
    int page, x, y;
};

// A row of sprites across a page; the first one on it is the highest.
struct Shelf {
    int page, y, height, used;
};

}

// The frames stand side by side: eight of 254 pixels take (254 + 2) * 8 = 2048, exactly the width
// of a page.
static int widthOf(const Sprite& sprite) { return (sprite.frames.front().width + 2) * int(sprite.frames.size()); }
static int heightOf(const Sprite& sprite) { return sprite.frames.front().height + 2; }

// Each sprite, the highest first, goes to the first shelf with room. `pages` gets the height of each page.
static std::vector<Place> layOut(const std::vector<Sprite>& sprites, std::vector<int>& pages) {
    std::vector<Shelf> shelves;
    std::vector<Place> places;
    for (const Sprite& sprite : sprites) {
        const int width = widthOf(sprite), height = heightOf(sprite);
        if (width > pageSize || height > pageSize) throw std::runtime_error(sprite.name + " is larger than a page");
        auto shelf = std::find_if(shelves.begin(), shelves.end(),
            [&](const Shelf& shelf) { return shelf.height >= height && shelf.used + width <= pageSize; });
        if (shelf == shelves.end()) {
            auto page = std::find_if(pages.begin(), pages.end(), [&](int used) { return used + height <= pageSize; });
            if (page == pages.end()) page = pages.insert(pages.end(), 0);
            // The shelf starts where the page ended so far, so the page may grow only afterwards:
            // with 256 rows used, a shelf of 128 gets y = 256 and the page then ends at 384.
            shelf = shelves.insert(shelves.end(), {int(page - pages.begin()), *page, height, 0});
            *page += height;
        }
        places.push_back({shelf->page, shelf->used + 1, shelf->y + 1});
        shelf->used += width;
    }
    return places;
}

std::string writePages(
    const std::filesystem::path& folder, const std::string& name, std::vector<Sprite> sprites, bool single) {
    // Equal heights keep the order in which they came, so the same input gives the same pages.
    std::stable_sort(
        sprites.begin(), sprites.end(), [](const Sprite& a, const Sprite& b) { return heightOf(a) > heightOf(b); });
    std::vector<int> heights;
    const std::vector<Place> places = layOut(sprites, heights);
    if (single && heights.size() > 1) throw std::runtime_error(name + " does not fit on one page");

    std::string index;
    for (int number = 0; number < int(heights.size()); number++) {
        const std::string file = single ? name : name + "_" + std::to_string(number);
        Pixels page(pageSize, heights[size_t(number)]);
        index += pageLine(file, page.width, page.height);
        for (size_t i = 0; i < sprites.size(); i++) {
            if (places[i].page != number) continue;
            index += spriteLine(sprites[i], places[i].x, places[i].y);
            int x = places[i].x;
            for (const Pixels& frame : sprites[i].frames) {
                place(page, frame, x, places[i].y);
                x += frame.width + 2;
            }
        }
        write(folder / (file + ".zst"), page);
    }
    return index;
}

// There is no border here, so the sprite lies at 0, 0; the first frame alone is written.
std::string writePicture(const std::filesystem::path& folder, const Sprite& sprite) {
    const Pixels& picture = sprite.frames.front();
    write(folder / (sprite.name + ".zst"), picture);
    return pageLine(sprite.name, picture.width, picture.height) + spriteLine(sprite, 0, 0);
}

}
