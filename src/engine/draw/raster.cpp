#include "engine/draw/picture.h"

#include <algorithm>
#include <cmath>
#include <cstring>

// Two pixels side by side, as bytes and with room to calculate.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Lanes = std::uint16_t __attribute__((vector_size(16)));

static Bytes load(const std::uint32_t* two) {
    Bytes bytes;
    std::memcpy(&bytes, two, sizeof bytes);
    return bytes;
}

static Lanes widen(Bytes bytes) { return __builtin_convertvector(bytes, Lanes); }
static Bytes narrow(Lanes lanes) { return __builtin_convertvector(lanes, Bytes); }

// a * b / 255, rounded
static Lanes times(Lanes a, Lanes b) {
    const Lanes product = a * b + 128;
    return (product + (product >> 8)) >> 8;
}

static std::uint32_t packed(Color c) { return std::uint32_t(c.a) << 24 | c.r << 16 | c.g << 8 | c.b; }

static Bytes over(Bytes above, Bytes below) {
    const Lanes wide = widen(above);
    const Lanes alpha = __builtin_shufflevector(wide, wide, 3, 3, 3, 3, 7, 7, 7, 7);
    const Bytes shining = narrow(times(widen(below), 255 - alpha)), sum = above + shining;
    return sum | Bytes(sum < above); // light stays at the brightest
}

static void blendRow(std::uint32_t* to, const std::uint32_t* from, int count, std::uint32_t tint) {
    const std::uint32_t tints[] = {tint, tint};
    const Lanes color = widen(load(tints));
    const bool tinted = tint != 0xffffffff;
    const auto two = [&](std::uint32_t* target, const std::uint32_t* source) {
        std::uint64_t both;
        std::memcpy(&both, source, sizeof both);
        if (both == 0) return;
        Bytes above = load(source);
        if (tinted)
            above = narrow(times(widen(above), color));
        else if ((both & 0xff000000ff000000) == 0xff000000ff000000) {
            std::memcpy(target, &both, sizeof both);
            return;
        }
        const Bytes result = over(above, load(target));
        std::memcpy(target, &result, sizeof result);
    };
    int i = 0;
    for (; i + 1 < count; i += 2) two(to + i, from + i);
    if (i == count) return;
    std::uint32_t source[] = {from[i], 0}, target[] = {to[i], 0};
    two(target, source);
    to[i] = target[0];
}

// Positions on a page in 1/65536 pixels.
static constexpr int one = 1 << 16;

// The colour between four pixels.
static std::uint32_t smooth(const std::uint32_t* top, const std::uint32_t* bottom, int x, int y) {
    const std::uint16_t down = std::uint16_t(y >> 8 & 255), up = std::uint16_t(256 - down);
    const std::uint16_t right = std::uint16_t(x >> 8 & 255), left = std::uint16_t(256 - right);
    const Lanes column = (widen(load(top)) * up + widen(load(bottom)) * down) >> 8;
    const Lanes mixed = column * Lanes{left, left, left, left, right, right, right, right};
    const Lanes sum = (mixed + __builtin_shufflevector(mixed, mixed, 4, 5, 6, 7, 0, 1, 2, 3)) >> 8;
    const Bytes bytes = narrow(sum);
    std::uint32_t pixel;
    std::memcpy(&pixel, &bytes, sizeof pixel);
    return pixel;
}

// Where a row of pixels lies on a page: the first one, and the way to the next.
struct Walk {
    int x, y, stepX, stepY;
};

static void sampleRow(std::uint32_t* to, int count, const Page& page, Walk walk) {
    const int mostX = (page.width - 1) * one - 1, mostY = (page.height - 1) * one - 1;
    const auto reaches = [&](int from, int step, int most) {
        const std::int64_t last = from + std::int64_t(step) * (count - 1);
        return from < 0 || from > most || last < 0 || last > most;
    };
    const bool leaves = reaches(walk.x, walk.stepX, mostX) || reaches(walk.y, walk.stepY, mostY);
    for (int i = 0; i < count; ++i) {
        const int x = leaves ? std::clamp(walk.x, 0, mostX) : walk.x,
                  y = leaves ? std::clamp(walk.y, 0, mostY) : walk.y;
        const std::uint32_t* top = page.at(x >> 16, y >> 16);
        to[i] = smooth(top, top + page.width, x, y);
        walk.x += walk.stepX;
        walk.y += walk.stepY;
    }
}

static void drawRow(std::uint32_t* to, int count, const Page& page, Walk walk, std::uint32_t tint) {
    constexpr int piece = 256;
    std::uint32_t sampled[piece];
    for (; count > 0; count -= piece, to += piece) {
        const int now = std::min(count, piece);
        sampleRow(sampled, now, page, walk);
        blendRow(to, sampled, now, tint);
        walk.x += walk.stepX * now;
        walk.y += walk.stepY * now;
    }
}

static int firstPixel(float edge) { return int(std::ceil(edge - 0.5f)); }
static int fixed(float pixels) { return int(std::lround(std::clamp(pixels, -16000.0f, 16000.0f) * one)); }

static bool isUpright(const Quad& q) {
    return q[0].at.y == q[1].at.y && q[1].at.x == q[2].at.x && q[2].at.y == q[3].at.y && q[3].at.x == q[0].at.x &&
        q[0].uv.y == q[1].uv.y && q[1].uv.x == q[2].uv.x && q[0].color == q[2].color && q[0].color == q[1].color;
}

static bool isPlain(const Page& page, Vec2 a, Vec2 b) {
    if (std::abs(a.x - b.x) > 3 || std::abs(a.y - b.y) > 3) return false;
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

// How something changes over the quad: by one pixel right and one down, and what it is at the window's corner.
struct Slope {
    float right, down, start;

    float at(float x, float y) const { return start + right * x + down * y; }
};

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

void rasterize(const Picture& picture, const Surface& surface, const PixelBox& area) {
    const PixelBox inside = common(area, {0, 0, surface.width, surface.height});
    if (inside.empty()) return;
    for (const Batch& batch : picture.batches) {
        const Page& page = Pages::get(batch.page);
        for (int i = batch.first; i < batch.end; ++i) {
            const Quad& quad = picture.quads[i];
            if (isUpright(quad))
                drawUpright(quad, page, surface, inside);
            else
                drawTurned(quad, page, surface, inside);
        }
    }
}
