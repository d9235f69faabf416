#include "engine/draw/page.h"

#include "engine/files/read_whole.h"
#include "engine/log.h"

#include <algorithm>
#include <deque>
#include <utility>
#include <zstd.h>

PixelBox common(const PixelBox& a, const PixelBox& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

PixelBox around(const PixelBox& a, const PixelBox& b) {
    if (a.empty()) return b;
    if (b.empty()) return a;
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

namespace Pages {

namespace {

// Drawings stand in rows; a row takes those that are nearly as high as it.
struct Shelf {
    int top, height, end;
};

struct SharedPage {
    int page;
    std::vector<Shelf> shelves;
    int bottom = 0;
};

}

// Where a page comes from; it is read when it is needed and forgotten when nobody has needed it for a while.
struct Source {
    std::string file; // none: it was drawn here
    bool isRead = false;
    unsigned usedAt = 0; // frame
};
static constexpr unsigned kept = 60 * 60;

static constexpr int whiteSize = 4;

static std::deque<Page> pages;
static std::vector<Source> sources; // by page
static std::vector<SharedPage> shared;
static std::size_t mostShared = 8;
static int emptied = 0;
static unsigned emptiedAt = 0, frame = 0;

int add(Page page) {
    page.changed = {0, 0, page.width, page.height};
    pages.push_back(std::move(page));
    sources.emplace_back();
    return count() - 1;
}

int addFile(std::string file, int width, int height) {
    const int page = add({width, height, {}, {}});
    sources[page].file = std::move(file);
    return page;
}

static void load(Page& page, const std::string& file) {
    const std::size_t count = std::size_t(page.width) * page.height;
    page.pixels = Pixels(count);
    const std::string packed = Files::readWhole(file).value_or("");
    if (ZSTD_decompress(page.pixels.data(), count * 4, packed.data(), packed.size()) != count * 4) {
        logError("The sprite page " + file + " is missing or broken.");
        page.pixels = Pixels(count);
    }
}

Page& get(int page) {
    Source& source = sources[page];
    source.usedAt = frame;
    if (!source.file.empty() && !std::exchange(source.isRead, true)) load(pages[page], source.file);
    return pages[page];
}

const Page& unread(int page) { return pages[page]; }

int count() { return int(pages.size()); }

static Spot place(SharedPage& page, int width, int height) {
    const auto spot = [&](Shelf& shelf) {
        const Spot found{page.page, {shelf.end + 1, shelf.top + 1, shelf.end + 1 + width, shelf.top + 1 + height}};
        shelf.end += width + 2;
        return found;
    };
    for (Shelf& shelf : page.shelves)
        if (height + 2 <= shelf.height && shelf.height <= (height + 2) * 5 / 4 + 4 &&
            shelf.end + width + 2 <= sharedSize)
            return spot(shelf);
    if (page.bottom + height + 2 > sharedSize) return {};
    page.shelves.push_back({page.bottom, height + 2, 0});
    page.bottom += height + 2;
    return spot(page.shelves.back());
}

static SharedPage& addShared() {
    Page page{sharedSize, sharedSize, Pixels(sharedSize * sharedSize), {}};
    for (int y = 0; y < whiteSize; ++y) std::fill_n(page.at(0, y), whiteSize, 0xffffffff);
    shared.push_back({add(std::move(page)), {{0, whiteSize, sharedSize}}, whiteSize});
    return shared.back();
}

Spot reserve(int width, int height) {
    if (width + 2 > sharedSize || height + 2 + whiteSize > sharedSize)
        return {add({width, height, Pixels(std::size_t(width) * height), {}}), {0, 0, width, height}};
    for (SharedPage& page : shared)
        if (const Spot spot = place(page, width, height); spot.page >= 0) return spot;
    return place(addShared(), width, height);
}

bool isShared(int page) {
    return std::any_of(shared.begin(), shared.end(), [&](const SharedPage& each) { return each.page == page; });
}

float sharedInUse() {
    int rows = 0;
    for (const SharedPage& page : shared) rows += page.bottom;
    return float(rows) / sharedSize;
}

Spot white(int page) {
    if (shared.empty()) addShared();
    return {isShared(page) ? page : shared.front().page, {1, 1, whiteSize - 1, whiteSize - 1}};
}

int generation() { return emptied; }

void tidy() {
    ++frame;
    for (int page = 0; page < count(); ++page)
        if (Source& source = sources[page]; source.isRead && frame - source.usedAt > kept) {
            source.isRead = false;
            pages[page].pixels = Pixels();
        }
    if (shared.size() <= mostShared) return;
    // Emptied a moment ago and full again: all of it is needed.
    if (emptied && frame - emptiedAt < kept) mostShared += 4;
    ++emptied;
    emptiedAt = frame;
    for (SharedPage& each : shared) {
        Page& page = pages[each.page];
        std::fill(page.pixels.begin() + whiteSize * sharedSize, page.pixels.end(), 0);
        page.changed = {0, 0, sharedSize, sharedSize};
        each = {each.page, {{0, whiteSize, sharedSize}}, whiteSize};
    }
}

}
