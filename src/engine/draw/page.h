#pragma once

#include <cstdint>
#include <cstdlib>
#include <new>
#include <string>
#include <vector>

struct PixelBox {
    int left = 0, top = 0, right = 0, bottom = 0; // the last two are outside

    int width() const { return right - left; }
    int height() const { return bottom - top; }
    bool empty() const { return left >= right || top >= bottom; }
    bool operator==(const PixelBox&) const = default;
};
PixelBox common(const PixelBox& a, const PixelBox& b);
PixelBox around(const PixelBox& a, const PixelBox& b); // an empty one adds nothing

// Memory that is clear from the start. A large page costs nothing until something is drawn on it.
template<class T> struct ClearMemory {
    using value_type = T;
    T* allocate(std::size_t count) {
        if (void* memory = std::calloc(count, sizeof(T))) return static_cast<T*>(memory);
        throw std::bad_alloc();
    }
    void deallocate(T* memory, std::size_t) { std::free(memory); }
    void construct(T*) {}
    template<class Value> void construct(T* at, const Value& value) { *at = value; }
    bool operator==(const ClearMemory&) const = default;
};
using Pixels = std::vector<std::uint32_t, ClearMemory<std::uint32_t>>;

// Pixels that sprites and glyphs are drawn from: 0xAARRGGBB, colours multiplied with alpha, rows from the top.
struct Page {
    int width = 0, height = 0;
    Pixels pixels;
    PixelBox changed; // since a copy on a graphics card was last renewed

    std::uint32_t* at(int x, int y) { return pixels.data() + std::size_t(y) * width + x; }
    const std::uint32_t* at(int x, int y) const { return pixels.data() + std::size_t(y) * width + x; }
};

// A place on a page.
struct Spot {
    int page = -1;
    PixelBox box;
};

namespace Pages {

int add(Page page);
// Read from disk when it is first drawn from. A broken file is named in the log and stays clear.
int addFile(std::string file, int width, int height);
Page& get(int page);
const Page& unread(int page); // its size, without reading its pixels
int count();

// Glyphs, small sprites and plain colour stand together on a few shared pages, so that a window needs few draw calls.
inline constexpr int sharedSize = 2048;
// Room for a drawing with a clear pixel around it. Too large for a shared page: a page of its own.
Spot reserve(int width, int height);
bool isShared(int page);
float sharedInUse();  // 1.5: one and a half of them are full
Spot white(int page); // plain white on a page; on the first shared one when that page has none

// How often the shared pages were emptied because they had become too many. Spots from before are void.
int generation();
// Begins a frame: forgets what nobody has needed for a minute, and empties the shared pages when it is time.
void tidy();

}
