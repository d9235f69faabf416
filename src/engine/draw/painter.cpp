#include "engine/draw/painter.h"

#include "engine/draw/font.h"

#include <algorithm>
#include <cmath>

static Color multiplied(Color c) {
    const auto part = [&](int value) { return std::uint8_t((value * c.a + 127) / 255); };
    return {part(c.r), part(c.g), part(c.b), c.a};
}

static bool isUpright(const Placing& placing) { return placing.b == 0 && placing.c == 0; }

static Box cut(const Box& a, const Box& b) {
    return {{std::max(a.min.x, b.min.x), std::max(a.min.y, b.min.y)},
        {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

static bool isEmpty(const Box& box) { return box.min.x >= box.max.x || box.min.y >= box.max.y; }

// What of `uv` belongs to the part of `whole` that is `part`.
static Box uvOf(const Box& uv, const Box& whole, const Box& part) {
    const Vec2 size = whole.size(), scale{uv.size().x / size.x, uv.size().y / size.y};
    return {uv.min + (part.min - whole.min) * scale, uv.max - (whole.max - part.max) * scale};
}

void Painter::begin(const Placing& toPixels, int width, int height) {
    drawn.quads.clear();
    drawn.batches.clear();
    canvasToPixels = toPixels;
    clips.assign(1, {{0, 0}, {float(width), float(height)}});
}

void Painter::push(int page, const Quad& quad) {
    const int number = int(drawn.quads.size());
    if (drawn.batches.empty() || drawn.batches.back().page != page) drawn.batches.push_back({page, number, number});
    drawn.quads.push_back(quad);
    drawn.batches.back().end = number + 1;
}

static float along(Vec2 point, int side) { return side & 1 ? point.y : point.x; }

static Vertex between(const Vertex& a, const Vertex& b, float share) {
    const auto mix = [&](std::uint8_t x, std::uint8_t y) { return std::uint8_t(x + (y - x) * share + 0.5f); };
    return {a.at + (b.at - a.at) * share,
        {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b), mix(a.color.a, b.color.a)},
        a.uv + (b.uv - a.uv) * share};
}

// A convex shape, cut by the clip side by side.
void Painter::polygon(int page, std::span<const Vertex> corners) {
    const Box& clip = clips.back();
    if (isEmpty(clip)) return;
    std::array<Vertex, 12> shape, next;
    std::size_t count = corners.size();
    std::copy(corners.begin(), corners.end(), shape.begin());
    for (int side = 0; side < 4 && count > 0; ++side) {
        const float limit = along(side < 2 ? clip.min : clip.max, side), sign = side < 2 ? 1.0f : -1.0f;
        const auto inside = [&](const Vertex& v) { return (along(v.at, side) - limit) * sign; };
        if (std::all_of(shape.begin(), shape.begin() + count, [&](const Vertex& v) { return inside(v) >= 0; }))
            continue;
        std::size_t kept = 0;
        for (std::size_t i = 0; i < count; ++i) {
            const Vertex &from = shape[i], &to = shape[(i + 1) % count];
            const float a = inside(from), b = inside(to);
            if (a >= 0) next[kept++] = from;
            if ((a >= 0) != (b >= 0)) next[kept++] = between(from, to, a / (a - b));
        }
        shape = next;
        count = kept;
    }
    for (std::size_t i = 1; i + 1 < count; i += 2)
        push(page, {shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, count - 1)]});
}

void Painter::rectangle(const Piece& piece, const Placing& toPixels, const Box& where, Color color) {
    if (isEmpty(where) || isEmpty(clips.back())) return;
    const Box& uv = piece.uv;
    if (!isUpright(toPixels)) {
        const Vertex corners[] = {{toPixels(where.min), color, uv.min},
            {toPixels({where.max.x, where.min.y}), color, {uv.max.x, uv.min.y}}, {toPixels(where.max), color, uv.max},
            {toPixels({where.min.x, where.max.y}), color, {uv.min.x, uv.max.y}}};
        return polygon(piece.page, corners);
    }
    Box at{toPixels(where.min), toPixels(where.max)}, from = uv;
    if (at.min.x > at.max.x) std::swap(at.min.x, at.max.x), std::swap(from.min.x, from.max.x);
    if (at.min.y > at.max.y) std::swap(at.min.y, at.max.y), std::swap(from.min.y, from.max.y);
    const Box seen = cut(at, clips.back());
    if (isEmpty(seen)) return;
    if (seen != at) from = uvOf(from, at, seen);
    push(piece.page,
        {Vertex{seen.min, color, from.min}, Vertex{{seen.max.x, seen.min.y}, color, {from.max.x, from.min.y}},
            Vertex{seen.max, color, from.max}, Vertex{{seen.min.x, seen.max.y}, color, {from.min.x, from.max.y}}});
}

namespace {

// One row or column of a sliced sprite: where it lies, and what of the page it shows.
struct Strip {
    float from, to, uvFrom, uvTo;
};

// What the insets keep, and what stretches between them.
struct Slices {
    float low, high; // insets in units
    float units;     // of the whole drawing
    int pixels;

    std::array<Strip, 3> of(const Strip& whole, float fit) const {
        const float uv = whole.uvTo - whole.uvFrom, uvLow = whole.uvFrom + low * uv / units;
        const float uvHigh = whole.uvTo - high * uv / units, from = whole.from + low * fit, to = whole.to - high * fit;
        // The middle begins and ends within a pixel, or the corners would smear into it.
        const float half = uv / float(pixels) / 2;
        return {Strip{whole.from, from, whole.uvFrom, uvLow},
            Strip{from, to, low > 0 ? uvLow + half : uvLow, high > 0 ? uvHigh - half : uvHigh},
            Strip{to, whole.to, uvHigh, whole.uvTo}};
    }
};

}

// The corners keep their size, the sides stretch one way, the middle both ways. Of it all, `shown` is drawn.
void Painter::sliced(const Sprite& sprite, const Piece& piece, const Placing& toPixels, const Box& where,
    const Box& shown, Color color) {
    const Vec2 size = where.size(), insets{sprite.left + sprite.right, sprite.bottom + sprite.top};
    const float usual = insets.y > 0 ? 1 : size.y / sprite.size.y;
    const float fit = std::min({usual, size.x / std::max(insets.x, 0.001f), size.y / std::max(insets.y, 0.001f)});
    const Slices across{sprite.left, sprite.right, sprite.size.x, sprite.pixels.width()};
    const Slices upwards{sprite.bottom, sprite.top, sprite.size.y, sprite.pixels.height()};
    const Box& uv = piece.uv;
    for (const Strip& row : upwards.of({where.min.y, where.max.y, uv.min.y, uv.max.y}, fit))
        for (const Strip& column : across.of({where.min.x, where.max.x, uv.min.x, uv.max.x}, fit)) {
            const Box whole{{column.from, row.from}, {column.to, row.to}}, part = cut(whole, shown);
            if (isEmpty(part)) continue;
            const Box from{{column.uvFrom, row.uvFrom}, {column.uvTo, row.uvTo}};
            rectangle({piece.page, part == whole ? from : uvOf(from, whole, part)}, toPixels, part, color);
        }
}

// From the top clockwise, cut where a ray from the middle leaves the rectangle.
void Painter::pie(const Piece& piece, const Placing& toPixels, const Box& where, float amount, Color color) {
    const auto vertex = [&](float turn) {
        Vec2 ray{std::sin(turn * 6.2831853f), std::cos(turn * 6.2831853f)};
        ray = ray / std::max(std::abs(ray.x), std::abs(ray.y));
        const Vec2 share = (ray + Vec2{1, 1}) / 2;
        return Vertex{toPixels(where.min + where.size() * share), color, piece.uv.min + piece.uv.size() * share};
    };
    Vertex middle = vertex(0);
    middle.at = toPixels(where.center());
    middle.uv = piece.uv.center();
    for (float from = 0; from < amount;) {
        // Wedges end at the corners, at an eighth and then every quarter.
        const float corner = from < 0.125f ? 0.125f : from + 0.25f, to = std::min(corner, amount);
        const Vertex wedge[] = {middle, vertex(from), vertex(to)};
        polygon(piece.page, wedge);
        from = corner;
    }
}

void Painter::sprite(const Sprite& sprite, const Placing& placing, const Box& where, const SpriteLook& look) {
    if (look.color.a == 0 || look.amount <= 0 || isEmpty(where)) return;
    const Placing toPixels = canvasToPixels * placing;
    shape(sprite, look.grey ? Copy::Grey : Copy::Plain, toPixels, where, look, multiplied(look.color));
    if (look.added.r + look.added.g + look.added.b == 0) return;
    Color light = multiplied(look.added.withAlpha(float(look.color.a) / 255));
    light.a = 0;
    shape(sprite, Copy::White, toPixels, where, look, light);
}

// How often a sprite can be halved and still has a pixel for each one that it covers. Rounding must not tell apart
// neighbours that cover exactly half.
static int halvings(const Sprite& sprite, const Placing& toPixels, Vec2 size) {
    const float width = size.x * (std::abs(toPixels.a) + std::abs(toPixels.b));
    int times = 0;
    for (float pixels = float(sprite.pixels.width()); pixels >= 1.999f * width && times < mostHalvings; pixels /= 2)
        ++times;
    return times;
}

// One frame of a sprite from one of its copies, or the part of it that a fill leaves.
void Painter::shape(
    const Sprite& sprite, Copy copy, const Placing& toPixels, const Box& where, const SpriteLook& look, Color color) {
    const int frame = std::clamp(look.frame, 0, sprite.frames - 1), row = std::clamp(look.row, 0, sprite.rows - 1);
    const Piece& piece =
        pieceOf(sprite, row, frame, copy, sprite.sliced() ? 0 : halvings(sprite, toPixels, where.size()));

    using Fill = SpriteLook::Fill;
    const float amount = std::min(look.amount, 1.0f);
    if (look.fill == Fill::Round && amount < 1) return pie(piece, toPixels, where, amount, color);
    Box shown = where;
    const Vec2 part = where.size() * amount;
    if (look.fill == Fill::FromLeft) shown.max.x = where.min.x + part.x;
    if (look.fill == Fill::FromRight) shown.min.x = where.max.x - part.x;
    if (look.fill == Fill::FromBottom) shown.max.y = where.min.y + part.y;
    if (look.fill == Fill::FromTop) shown.min.y = where.max.y - part.y;
    if (sprite.sliced()) return sliced(sprite, piece, toPixels, where, shown, color);
    const Vec2 size = where.size(); // neighbours without clear edges must go on meeting exactly
    shown = cut(shown, {where.min + size * piece.ink.min, where.max - size * (Vec2{1, 1} - piece.ink.max)});
    rectangle({piece.page, shown == where ? piece.uv : uvOf(piece.uv, where, shown)}, toPixels, shown, color);
}

void Painter::box(const Placing& placing, const Box& where, Color color) {
    if (color.a == 0) return;
    const Spot white = Pages::white(drawn.batches.empty() ? -1 : drawn.batches.back().page);
    rectangle(pieceOf(white), canvasToPixels * placing, where, multiplied(color));
}

// Without a colour of its own, each glyph has that of the text.
void Painter::glyphs(
    const TextBlock& text, const Placing& toPixels, float outline, Vec2 offset, const Color* color, float alpha) {
    // Glyphs are drawn for the window's scale and then copied pixel by pixel. Only in texts that grow or turn are they
    // stretched.
    const float usual = canvasToPixels.a;
    const bool isExact = isUpright(toPixels) && std::abs(toPixels.a - usual) < 0.001f * usual &&
        std::abs(toPixels.d + usual) < 0.001f * usual;
    const float growth = std::sqrt(std::abs(toPixels.a * toPixels.d - toPixels.b * toPixels.c)) / usual;
    const float steps = isExact || growth <= 1 ? 0 : std::min(std::ceil(std::log2(growth) * 2), 4.0f);
    const float scale = usual * std::exp2(steps / 2);

    GlyphLook look;
    look.font = Fonts::find(text.style.font);
    look.outline = std::round(outline * scale * 4) / 4;
    look.italic = text.style.italic;
    const Vec2 moved = toPixels(offset), origin{std::round(moved.x), std::round(moved.y)};
    for (const TextBlock::Glyph& glyph : text.glyphs) {
        if (glyph.code == ' ' || glyph.code == '\n') continue;
        const Color own = color ? *color : glyph.color;
        look.code = glyph.code;
        look.size = std::clamp(std::round(glyph.size * scale * 4) / 4, 1.0f, 1000.0f);
        // Chinese characters stand on whole pixels, narrower ones on quarters.
        const float parts = glyph.advance == glyph.size ? 1 : 4;
        const float pen = std::round(glyph.at.x * scale * parts) / parts, pixel = std::floor(pen);
        look.shift = isExact ? pen - pixel : 0;

        const GlyphPicture& picture = Fonts::glyph(look);
        if (picture.spot.page < 0) continue;
        Piece piece = pieceOf(picture.spot);
        const Vec2 size{float(picture.spot.box.width()), float(picture.spot.box.height())};
        const Vec2 fromPen{float(picture.left), float(picture.top)};
        const Color shown = multiplied(own.withAlpha(float(own.a) / 255 * alpha));
        if (isExact) {
            const Vec2 corner = origin + Vec2{pixel, -std::round(glyph.at.y * scale)} + fromPen;
            std::swap(piece.uv.min.y, piece.uv.max.y);
            rectangle(piece, {}, {corner, corner + size}, shown);
        } else {
            const Vec2 corner = offset + glyph.at + fromPen * Vec2{1 / scale, -1 / scale};
            rectangle(piece, toPixels, {corner - Vec2{0, size.y / scale}, corner + Vec2{size.x / scale, 0}}, shown);
        }
    }
}

void Painter::text(const TextBlock& text, const Placing& placing, float alpha) {
    const TextStyle& style = text.style;
    const Placing toPixels = canvasToPixels * placing;
    const float outline = style.outline.a ? style.outlineWidth : 0;
    if (style.shadow.a) glyphs(text, toPixels, outline, style.shadowOffset, &style.shadow, alpha);
    if (outline > 0) glyphs(text, toPixels, outline, {}, &style.outline, alpha);
    glyphs(text, toPixels, 0, {}, nullptr, alpha);
}

void Painter::clip(const Placing& placing, const Box& where) {
    const Placing toPixels = canvasToPixels * placing;
    const Vec2 corners[] = {toPixels(where.min), toPixels(where.max), toPixels({where.min.x, where.max.y}),
        toPixels({where.max.x, where.min.y})};
    Box around{corners[0], corners[0]};
    for (const Vec2 corner : corners) {
        around.min = {std::min(around.min.x, corner.x), std::min(around.min.y, corner.y)};
        around.max = {std::max(around.max.x, corner.x), std::max(around.max.y, corner.y)};
    }
    around = {
        {std::round(around.min.x), std::round(around.min.y)}, {std::round(around.max.x), std::round(around.max.y)}};
    clips.push_back(cut(around, clips.back()));
}

void Painter::unclip() {
    if (clips.size() > 1) clips.pop_back();
}
