#include "pages.h"

#include <zstd.h>

#include <algorithm>
#include <fstream>
#include <sstream>
#include <stdexcept>

static const int pageSize = 2048;

static void write(const std::filesystem::path& file, const Pixels& page) {
    const size_t size = page.data.size() * sizeof(uint32_t);
    std::string packed(ZSTD_compressBound(size), 0);
    const size_t length = ZSTD_compress(packed.data(), packed.size(), page.data.data(), size, 9);
    if (ZSTD_isError(length)) throw std::runtime_error(ZSTD_getErrorName(length));
    std::ofstream out(file, std::ios::binary);
    out.write(packed.data(), std::streamsize(length));
    if (!out.flush()) throw std::runtime_error("cannot write " + file.string());
}

static std::string pageLine(const std::string& name, int width, int height) {
    std::ostringstream line;
    line << "page " << name << ' ' << width << ' ' << height << '\n';
    return line.str();
}

static std::string spriteLine(const Sprite& sprite, int x, int y) {
    const Pixels& frame = sprite.frames.front();
    std::ostringstream line;
    line << "sprite " << sprite.name << ' ' << x << ' ' << y << ' ' << frame.width << ' ' << frame.height << ' '
         << sprite.unitsWide << ' ' << sprite.unitsHigh << ' ' << sprite.slice << ' ' << sprite.frames.size() << '\n';
    return line.str();
}

// Copies a picture to the page with its edge repeated once around it.
static void place(Pixels& page, const Pixels& picture, int left, int top) {
    for (int y = -1; y <= picture.height; y++)
        for (int x = -1; x <= picture.width; x++)
            page.at(left + x, top + y) =
                picture.at(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
}

std::string writePages(
    const std::filesystem::path& folder, const std::string& name, std::vector<Sprite> sprites, bool single) {
    std::stable_sort(sprites.begin(), sprites.end(),
        [](const Sprite& a, const Sprite& b) { return a.frames.front().height > b.frames.front().height; });

    std::string index;
    Pixels page(pageSize, 0);
    std::string lines;
    int count = 0, x = 0, y = 0, shelf = 0;
    const auto finish = [&] {
        const std::string file = single ? name : name + "_" + std::to_string(count);
        write(folder / (file + ".zst"), page);
        index += pageLine(file, page.width, page.height) + lines;
        page = Pixels(pageSize, 0);
        lines.clear();
        count++;
        x = y = shelf = 0;
    };
    for (const Sprite& sprite : sprites) {
        const int width = (sprite.frames.front().width + 2) * int(sprite.frames.size());
        const int height = sprite.frames.front().height + 2;
        if (width > pageSize || height > pageSize) throw std::runtime_error(sprite.name + " is larger than a page");
        if (x + width > pageSize) {
            y += shelf;
            x = shelf = 0;
        }
        if (y + height > pageSize) finish();
        shelf = std::max(shelf, height);
        page.height = y + shelf;
        page.data.resize(size_t(page.width) * page.height);
        lines += spriteLine(sprite, x + 1, y + 1);
        for (const Pixels& frame : sprite.frames) {
            place(page, frame, x + 1, y + 1);
            x += frame.width + 2;
        }
    }
    finish();
    if (single && count > 1) throw std::runtime_error(name + " does not fit on one page");
    return index;
}

std::string writePicture(const std::filesystem::path& folder, const Sprite& sprite) {
    const Pixels& picture = sprite.frames.front();
    write(folder / (sprite.name + ".zst"), picture);
    return pageLine(sprite.name, picture.width, picture.height) + spriteLine(sprite, 0, 0);
}
