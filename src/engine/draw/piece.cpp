#include "engine/draw/piece.h"

#include <algorithm>

Piece pieceOf(const Spot& spot) {
    const Page& page = Pages::unread(spot.page);
    const float x = 1 / float(page.width), y = 1 / float(page.height);
    const PixelBox& box = spot.box;
    return {spot.page, {{float(box.left) * x, float(box.bottom) * y}, {float(box.right) * x, float(box.top) * y}}};
}

namespace {

struct Drawing {
    int width, height;
    std::vector<std::uint32_t> pixels;

    // Beyond its edges it goes on as at the edge.
    std::uint32_t at(int x, int y) const {
        return pixels[std::size_t(std::clamp(y, 0, height - 1)) * width + std::clamp(x, 0, width - 1)];
    }
};

Drawing cutOut(const Sprite& sprite, int row, int frame) {
    const Page& page = Pages::get(sprite.page);
    Drawing drawing{sprite.pixels.width(), sprite.pixels.height(), {}};
    drawing.pixels.reserve(std::size_t(drawing.width) * drawing.height);
    const int left = sprite.pixels.left + frame * sprite.nextFrame, top = sprite.pixels.top + row * sprite.nextRow;
    for (int y = top; y < top + drawing.height; ++y)
        drawing.pixels.insert(drawing.pixels.end(), page.at(left, y), page.at(left, y) + drawing.width);
    return drawing;
}

std::uint32_t changed(std::uint32_t pixel, Copy copy) {
    const std::uint32_t alpha = pixel >> 24;
    if (copy == Copy::White) return alpha * 0x01010101;
    const std::uint32_t grey = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel & 255) * 28) >> 8;
    return alpha << 24 | grey * 0x010101;
}

// The mean of four pixels, two colours at a time.
std::uint32_t mean(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    constexpr std::uint32_t even = 0x00ff00ff, half = 0x00020002;
    const std::uint32_t low = (a & even) + (b & even) + (c & even) + (d & even) + half;
    const std::uint32_t high = (a >> 8 & even) + (b >> 8 & even) + (c >> 8 & even) + (d >> 8 & even) + half;
    return (low >> 2 & even) | (high >> 2 & even) << 8;
}

Drawing halved(const Drawing& drawing) {
    Drawing half{(drawing.width + 1) / 2, (drawing.height + 1) / 2, {}};
    half.pixels.reserve(std::size_t(half.width) * half.height);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            half.pixels.push_back(mean(drawing.at(2 * x, 2 * y), drawing.at(2 * x + 1, 2 * y),
                drawing.at(2 * x, 2 * y + 1), drawing.at(2 * x + 1, 2 * y + 1)));
    return half;
}

// What of a drawing is not clear, and the pixel around it that smooth edges reach.
Box inkOf(const Drawing& drawing, Vec2 size) {
    PixelBox ink;
    for (int y = 0; y < drawing.height; ++y) {
        int left = 0, right = drawing.width;
        while (left < right && drawing.at(left, y) == 0) ++left;
        while (left < right && drawing.at(right - 1, y) == 0) --right;
        if (left < right) ink = around(ink, {left - 1, y - 1, right + 1, y + 2});
    }
    const auto share = [](int pixels, float all) { return std::clamp(float(pixels) / all, 0.0f, 1.0f); };
    return {{share(ink.left, size.x), 1 - share(ink.bottom, size.y)},
        {share(ink.right, size.x), 1 - share(ink.top, size.y)}};
}

Piece make(const Sprite& sprite, int row, int frame, Copy copy, int halvings) {
    Drawing drawing = cutOut(sprite, row, frame);
    if (copy != Copy::Plain)
        for (std::uint32_t& pixel : drawing.pixels) pixel = changed(pixel, copy);
    for (int i = 0; i < halvings; ++i) drawing = halved(drawing);

    const Spot spot = Pages::reserve(drawing.width, drawing.height);
    Page& page = Pages::get(spot.page);
    const PixelBox& box = spot.box;
    // One pixel more around it, for smooth edges.
    const PixelBox written =
        common({box.left - 1, box.top - 1, box.right + 1, box.bottom + 1}, {0, 0, page.width, page.height});
    for (int y = written.top; y < written.bottom; ++y)
        for (int x = written.left; x < written.right; ++x) *page.at(x, y) = drawing.at(x - box.left, y - box.top);
    page.changed = around(page.changed, written);

    Piece piece = pieceOf(spot);
    // An odd width was rounded up; the drawing ends within its last pixel.
    const Vec2 size = Vec2{float(sprite.pixels.width()), float(sprite.pixels.height())} / float(1 << halvings);
    piece.uv.max.x = piece.uv.min.x + size.x / float(page.width);
    piece.uv.min.y = piece.uv.max.y + size.y / float(page.height);
    piece.ink = inkOf(drawing, size);
    return piece;
}

struct Copies {
    int generation = -1, page = -1;
    std::vector<Piece> pieces;
};

// Whole screens are drawn from their own page.
constexpr int mostCopied = 1 << 20;

}

const Piece& pieceOf(const Sprite& sprite, int row, int frame, Copy copy, int halvings) {
    static std::vector<Copies> copies; // by sprite
    const std::size_t number = std::size_t(sprite.id + 1);
    if (number >= copies.size()) copies.resize(number + 1);
    Copies& known = copies[number];
    if (known.generation != Pages::generation() || known.page != sprite.page) {
        known = {Pages::generation(), sprite.page, {}};
        known.pieces.resize(std::size_t(3 * (mostHalvings + 1) * sprite.rows * sprite.frames));
    }
    Piece& piece = known.pieces[((halvings * 3 + int(copy)) * sprite.rows + row) * sprite.frames + frame];
    if (piece.page >= 0) return piece;
    const bool isLarge = sprite.pixels.width() * sprite.pixels.height() > mostCopied;
    if (isLarge && copy == Copy::Plain && halvings == 0) return piece = pieceOf({sprite.page, sprite.pixels});
    return piece = make(sprite, row, frame, copy, halvings);
}
