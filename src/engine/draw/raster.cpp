// Draws a picture into memory, without a graphics card.

#include "engine/draw/crew.h"
#include "engine/draw/picture.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

// Two pixels side by side, as they are stored and with room to calculate.
using Two = std::uint64_t;
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Lanes = std::uint16_t __attribute__((vector_size(16)));

static Two load(const std::uint32_t* pixels) {
    Two two;
    std::memcpy(&two, pixels, sizeof two);
    return two;
}

static void store(std::uint32_t* pixels, Two two) { std::memcpy(pixels, &two, sizeof two); }

static Lanes widen(Two two) {
    using Twos = std::uint64_t __attribute__((vector_size(16)));
    const Bytes bytes = Bytes(Twos{two, 0}), none{};
    return Lanes(__builtin_shufflevector(bytes, none, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

// `narrow`: what is too bright stays at the brightest. `times`: a * b / 255, rounded. Both ways give the same bits;
// compilers do not find the short one by themselves.
#ifdef __SSE2__
static Two narrow(Lanes lanes) { return Two(_mm_packus_epi16(__m128i(lanes), __m128i(lanes))[0]); }
static Lanes times(Lanes a, Lanes b) { return Lanes(_mm_mulhi_epu16(__m128i(a * b + 128), _mm_set1_epi16(257))); }
#else
static Two narrow(Lanes lanes) {
    using Small = std::uint8_t __attribute__((vector_size(8)));
    return Two(__builtin_convertvector(lanes | Lanes(lanes > 255), Small));
}

static Lanes times(Lanes a, Lanes b) {
    const Lanes product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}
#endif

static std::uint32_t packed(Color c) { return std::uint32_t(c.a) << 24 | c.r << 16 | c.g << 8 | c.b; }

static Two over(Lanes above, Two below) {
    const Lanes alpha = __builtin_shufflevector(above, above, 3, 3, 3, 3, 7, 7, 7, 7);
    return narrow(above + times(widen(below), alpha ^ 255));
}

static void blendRow(std::uint32_t* to, const std::uint32_t* from, int count, std::uint32_t tint) {
    constexpr Two opaque = 0xff000000ff000000;
    const Lanes color = widen(Two(tint) << 32 | tint);
    const bool isTinted = tint != 0xffffffff;
    const auto blended = [&](Two above, Two below) {
        if (above == 0) return below;
        if (isTinted) return over(times(widen(above), color), below);
        return (above & opaque) == opaque ? above : over(widen(above), below);
    };
    int i = 0;
    for (; i + 1 < count; i += 2) store(to + i, blended(load(from + i), load(to + i)));
    if (i < count) to[i] = std::uint32_t(blended(from[i], to[i]));
}

// Positions on a page in 1/65536 pixels.
static constexpr int one = 1 << 16;

namespace {

// How much two neighbours count, by the 256th part of the way from the first to the second.
struct Shares {
    Lanes of[256];

    Shares() {
        for (int i = 0; i < 256; ++i)
            for (int lane = 0; lane < 8; ++lane) of[i][lane] = std::uint16_t(lane < 4 ? 256 - i : i);
    }
};

}

static const Shares shares;

// Two pixels over those below. Each comes as what its neighbours on the left and on the right give to it.
static Two blended(Lanes a, Lanes b, std::uint32_t tint, Two below) {
    const Lanes above = (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
                            __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15)) >>
        8;
    return over(tint == 0xffffffff ? above : times(above, widen(Two(tint) << 32 | tint)), below);
}

namespace {

// Where a row of pixels lies on a page: the first one, and the way to the next.
struct Walk {
    int x, y, stepX, stepY;
};

}

static constexpr int piece = 256; // pixels of a row that are drawn in one go

static std::uint16_t share(int position) { return std::uint16_t(position >> 8 & 255); }

static void drawSlanted(std::uint32_t* to, int count, const Page& page, Walk walk, std::uint32_t tint) {
    const int mostX = (page.width - 1) * one - 1, mostY = (page.height - 1) * one - 1;
    const auto next = [&] {
        const int x = std::clamp(walk.x, 0, mostX), y = std::clamp(walk.y, 0, mostY);
        walk.x += walk.stepX;
        walk.y += walk.stepY;
        const std::uint32_t* top = page.at(x >> 16, y >> 16);
        const Lanes down = Lanes{} + share(y), up = 256 - down;
        return ((widen(load(top)) * up + widen(load(top + page.width)) * down) >> 8) * shares.of[share(x)];
    };
    int i = 0;
    for (; i + 1 < count; i += 2) {
        const Lanes a = next(), b = next();
        store(to + i, blended(a, b, tint, load(to + i)));
    }
    if (i == count) return;
    const Lanes last = next();
    to[i] = std::uint32_t(blended(last, last, tint, to[i]));
}

static constexpr int longestLevelStep = 3;

// Does the row run along one of the page, within it?
static bool isLevel(int count, const Page& page, const Walk& walk) {
    if (walk.stepY != 0 || walk.stepX == 0 || std::abs(walk.stepX) > longestLevelStep * one) return false;
    const int last = walk.x + walk.stepX * (count - 1);
    return std::min(walk.x, last) >= 0 && std::max(walk.x, last) < (page.width - 1) * one;
}

// Nearly all that a crowd costs. Most of a figure's frame is clear and is passed over; what is left of the page's two
// rows is mixed once, and from that two pixels are taken at a time.
static void drawLevel(std::uint32_t* to, int count, const Page& page, Walk walk, std::uint32_t tint) {
    const int y = std::clamp(walk.y, 0, (page.height - 1) * one - 1), step = walk.stepX;
    const std::uint32_t *top = page.at(0, y >> 16), *bottom = top + page.width;
    const int lastX = walk.x + step * (count - 1);
    const int least = std::min(walk.x, lastX) >> 16, most = std::max(walk.x, lastX) >> 16;

    // The pairs of neighbours from `left` to `right` hold all that is not clear.
    const auto ink = [&](int x) { return load(top + x) | load(bottom + x); };
    int left = least, right = most;
    while (left + 2 < right && (ink(left) | ink(left + 2)) == 0) left += 4;
    if (left + 2 >= right && (ink(std::min(left, right)) | ink(right)) == 0) return;
    while (right - 2 > left && (ink(right) | ink(right - 2)) == 0) right -= 4;
    left = std::max(left - 1, least);
    right = std::min(right + 1, most);

    std::uint16_t mixed[(piece * longestLevelStep + 4) * 4];
    const Lanes down = Lanes{} + share(y), up = 256 - down;
    const auto mix = [&](int x) {
        const Lanes pair = (widen(load(top + x)) * up + widen(load(bottom + x)) * down) >> 8;
        std::memcpy(mixed + (x - left) * 4, &pair, sizeof pair);
    };
    for (int x = left; x < right; x += 2) mix(x);
    mix(right);

    const auto weighed = [&](int x) {
        Lanes pair;
        std::memcpy(&pair, mixed + ((x >> 16) - left) * 4, sizeof pair);
        return pair * shares.of[share(x)];
    };
    // How many pixels come before the row passes that edge on the page.
    const auto before = [&](int edge) {
        const int way = step > 0 ? edge * one - walk.x : walk.x - edge * one + 1;
        return way <= 0 ? 0 : std::min((way - 1) / std::abs(step) + 1, count);
    };
    const int end = before(step > 0 ? right + 1 : left);
    int i = before(step > 0 ? left : right + 1), x = walk.x + step * i;
    for (; i + 1 < end; i += 2, x += 2 * step)
        store(to + i, blended(weighed(x), weighed(x + step), tint, load(to + i)));
    if (i < end) to[i] = std::uint32_t(blended(weighed(x), weighed(x), tint, to[i]));
}

static void drawRow(std::uint32_t* to, int count, const Page& page, Walk walk, std::uint32_t tint) {
    for (; count > 0; count -= piece, to += piece) {
        const int now = std::min(count, piece);
        (isLevel(now, page, walk) ? drawLevel : drawSlanted)(to, now, page, walk, tint);
        walk.x += walk.stepX * now;
        walk.y += walk.stepY * now;
    }
}

static int firstPixel(float edge) { return int(std::ceil(edge - 0.5f)); }

static int fixed(float pixels) {
    const double parts = double(std::clamp(pixels, -16000.0f, 16000.0f)) * one;
    return int(parts + std::copysign(0.5, parts)); // as lround, without its call for each row
}

// It begins at the upper left corner: one that is turned by next to nothing may begin below.
static bool isUpright(const Quad& q) {
    return q[0].at.x < q[2].at.x && q[0].at.y < q[2].at.y && q[0].at.y == q[1].at.y && q[1].at.x == q[2].at.x &&
        q[2].at.y == q[3].at.y && q[3].at.x == q[0].at.x && q[0].uv.y == q[1].uv.y && q[1].uv.x == q[2].uv.x &&
        q[0].color == q[2].color && q[0].color == q[1].color;
}

static bool isPlain(const Page& page, Vec2 a, Vec2 b) {
    if (std::abs(a.x - b.x) > 4 || std::abs(a.y - b.y) > 4) return false;
    for (int y = int(std::min(a.y, b.y)); float(y) < std::max(a.y, b.y); ++y)
        for (int x = int(std::min(a.x, b.x)); float(x) < std::max(a.x, b.x); ++x)
            if (*page.at(x, y) != 0xffffffff) return false;
    return true;
}

static void drawUpright(const Quad& quad, const Page& page, const Surface& surface, const PixelBox& area) {
    const Vec2 min = quad[0].at, max = quad[2].at;
    const PixelBox box = common({firstPixel(min.x), firstPixel(min.y), firstPixel(max.x), firstPixel(max.y)}, area);
    if (box.empty()) return;
    const std::uint32_t tint = packed(quad[0].color);
    const Vec2 size{float(page.width), float(page.height)}, from = quad[0].uv * size, to = quad[2].uv * size;
    std::uint32_t* row = surface.pixels + std::size_t(box.top) * surface.pitch + box.left;

    if (isPlain(page, from, to)) {
        std::vector<std::uint32_t> color(box.width(), tint);
        for (int y = box.top; y < box.bottom; ++y, row += surface.pitch)
            blendRow(row, color.data(), box.width(), 0xffffffff);
        return;
    }
    const Vec2 step{(to.x - from.x) / (max.x - min.x), (to.y - from.y) / (max.y - min.y)};
    const Vec2 first = from + (Vec2{float(box.left), float(box.top)} + Vec2{0.5f, 0.5f} - min) * step;
    const Vec2 whole{std::floor(first.x), std::floor(first.y)}, middle = first - whole - Vec2{0.5f, 0.5f};
    constexpr float near = 1.0f / 64;
    if (std::abs(step.x - 1) * float(box.width()) < near && std::abs(step.y - 1) * float(box.height()) < near &&
        std::abs(middle.x) < near && std::abs(middle.y) < near) {
        const int x = int(whole.x), y = int(whole.y);
        for (int i = 0; i < box.height(); ++i, row += surface.pitch)
            blendRow(row, page.at(x, y + i), box.width(), tint);
        return;
    }
    const int x = fixed(first.x - 0.5f), stepX = fixed(step.x);
    for (int i = 0; i < box.height(); ++i, row += surface.pitch)
        drawRow(row, box.width(), page, {x, fixed(first.y - 0.5f + step.y * float(i)), stepX, 0}, tint);
}

namespace {

// How something changes over the quad: by one pixel right and one down, and what it is at the window's corner.
struct Slope {
    float right, down, start;

    float at(float x, float y) const { return start + right * x + down * y; }
};

}

static Slope slope(Vec2 a, Vec2 b, Vec2 c, float valueA, float valueB, float valueC) {
    const Vec2 ab = b - a, ac = c - a;
    const float area = ab.x * ac.y - ab.y * ac.x, toB = valueB - valueA, toC = valueC - valueA;
    const float right = (toB * ac.y - toC * ab.y) / area, down = (toC * ab.x - toB * ac.x) / area;
    return {right, down, valueA - right * a.x - down * a.y};
}

static void drawTurned(const Quad& quad, const Page& page, const Surface& surface, const PixelBox& area) {
    const auto areaOf = [&](int a, int b, int c) {
        const Vec2 ab = quad[b].at - quad[a].at, ac = quad[c].at - quad[a].at;
        return std::abs(ab.x * ac.y - ab.y * ac.x);
    };
    const int second = areaOf(0, 1, 2) >= areaOf(0, 2, 3) ? 1 : 2;
    const Vertex &a = quad[0], &b = quad[second], &c = quad[second + 1];
    if (areaOf(0, second, second + 1) < 1e-6f) return;
    const auto over = [&](auto value) { return slope(a.at, b.at, c.at, value(a), value(b), value(c)); };
    const Slope u = over([&](const Vertex& v) { return v.uv.x * float(page.width) - 0.5f; });
    const Slope v = over([&](const Vertex& v) { return v.uv.y * float(page.height) - 0.5f; });

    const auto [top, bottom] = std::minmax({quad[0].at.y, quad[1].at.y, quad[2].at.y, quad[3].at.y});
    const bool plain = a.color == b.color && b.color == c.color;
    for (int y = std::max(firstPixel(top), area.top); y < std::min(firstPixel(bottom), area.bottom); ++y) {
        const float middle = float(y) + 0.5f;
        float left = 1e9f, right = -1e9f;
        for (int i = 0; i < 4; ++i) {
            const Vec2 from = quad[i].at, to = quad[(i + 1) % 4].at;
            if ((from.y <= middle) == (to.y <= middle)) continue;
            const float x = from.x + (to.x - from.x) * (middle - from.y) / (to.y - from.y);
            left = std::min(left, x);
            right = std::max(right, x);
        }
        if (left > right) continue;
        const int begin = std::max(firstPixel(left), area.left), end = std::min(firstPixel(right), area.right);
        if (begin >= end) continue;
        const float x = float(begin) + 0.5f;
        std::uint32_t* row = surface.pixels + std::size_t(y) * surface.pitch;
        const Walk walk{fixed(u.at(x, middle)), fixed(v.at(x, middle)), fixed(u.right), fixed(v.right)};
        if (plain) {
            drawRow(row + begin, end - begin, page, walk, packed(a.color));
            continue;
        }
        const Slope red = over([](const Vertex& v) { return float(v.color.r); });
        const Slope green = over([](const Vertex& v) { return float(v.color.g); });
        const Slope blue = over([](const Vertex& v) { return float(v.color.b); });
        const Slope alpha = over([](const Vertex& v) { return float(v.color.a); });
        for (int i = begin; i < end; ++i) {
            const auto part = [&](const Slope& s) {
                return std::uint8_t(std::clamp(s.at(float(i) + 0.5f, middle) + 0.5f, 0.0f, 255.0f));
            };
            const int step = i - begin;
            drawRow(row + i, 1, page, {walk.x + walk.stepX * step, walk.y + walk.stepY * step, 0, 0},
                packed({part(red), part(green), part(blue), part(alpha)}));
        }
    }
}

static void drawBand(const Picture& picture, const Surface& surface, const PixelBox& band) {
    for (const Batch& batch : picture.batches) {
        const Page& page = Pages::unread(batch.page);
        for (int i = batch.first; i < batch.end; ++i) {
            const Quad& quad = picture.quads[i];
            if (isUpright(quad))
                drawUpright(quad, page, surface, band);
            else
                drawTurned(quad, page, surface, band);
        }
    }
}

void rasterize(const Picture& picture, const Surface& surface, const PixelBox& area) {
    const PixelBox inside = common(area, {0, 0, surface.width, surface.height});
    if (inside.empty()) return;
    for (const Batch& batch : picture.batches) Pages::get(batch.page); // read now, not side by side

    // More bands than processors, so that a crowd in one place is shared among all. Little is done at once.
    const int bands = std::clamp(inside.width() * inside.height() / 40000, 1, 3 * processors());
    const int height = (inside.height() + bands - 1) / bands;
    sideBySide(bands, [&](int number) {
        const int top = inside.top + number * height;
        drawBand(picture, surface, {inside.left, top, inside.right, std::min(top + height, inside.bottom)});
    });
}
