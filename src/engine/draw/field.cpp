/*
 * Draws a battlefield through its camera: the ground first, then figures, bars, texts and the
 * tiles as one layer, from far to near so that nearer things cover others. `Field::draw` drops
 * what is out of view, gives the rest a number and a depth key, sorts by key and finds each thing
 * again by its number. The lists used for sorting are static, so two fields must not be drawn at
 * the same time.
 */
#include "engine/draw/field.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>

// Half the canvas' height and width.
static constexpr Vec2 canvasHalf{540, 1200};
// What is nearer than this is behind the camera: bullets wait there.
static constexpr float nearest = -10;

Placing Camera::toCanvas() const {
    // At a size of 10 a world unit takes 1200 / 10 = 120 canvas units, the same as unitsPerMeter.
    const float scale = canvasHalf.y / size;
    const Vec2 from = position + shake;
    return {scale, 0, 0, scale, -from.x * scale, -from.y * scale};
}

Box Camera::view() const {
    const Vec2 half = canvasHalf * (size / canvasHalf.y);
    return {position + shake - half, position + shake + half};
}

Vec2 Camera::inView(Vec2 world) const {
    const Vec2 at = toCanvas(world) + canvasHalf;
    return {at.x / canvasHalf.x / 2, at.y / canvasHalf.y / 2};
}

const Sprite* Tiles::at(Vec2 point) const {
    // A plain cast would turn -0.5 into 0 and find the first column for a point left of the
    // corner; floor gives -1.
    const int column = int(std::floor((point.x - corner.x) / side)), row = int(std::floor((point.y - corner.y) / side));
    if (column < 0 || row < 0 || column >= columns || row >= rows) return nullptr;
    return sprites[std::size_t(row) * columns + column];
}

namespace {

struct Place {
    std::uint32_t depth, number;
};

// Far ones first; equal depths keep their order.
void sortByDepth(std::vector<Place>& places) {
    static std::vector<Place> other;
    other.resize(places.size());
    // A radix sort from the lowest digit up: three passes of 11 bits cover all 32. Each pass must
    // keep equal digits in order, or it would undo the passes before it.
    for (const int shift : {0, 11, 22}) {
        std::array<std::uint32_t, 2049> starts{};
        // Counts go one place above their digit. After the sums, starts[d] is the number of
        // entries with a smaller digit, which is where the first entry with digit d belongs.
        for (const Place& place : places) ++starts[(place.depth >> shift & 2047) + 1];
        for (int i = 0; i < 2048; ++i) starts[i + 1] += starts[i];
        for (const Place& place : places) other[starts[place.depth >> shift & 2047]++] = place;
        places.swap(other);
    }
}

// Grows as things come nearer.
std::uint32_t depthOf(float z) {
    const auto bits = std::bit_cast<std::uint32_t>(z);
    // Positive floats grow with their bits, so these are turned round: 2 gives 3fffffff and 1
    // gives 407fffff. Negative ones keep the top bit, which puts them above, and grow as z falls:
    // -1 gives bf800000.
    return bits >> 31 ? bits : ~bits & 0x7fffffff;
}

bool isSeen(const Box& view, Vec3 position, float reach) {
    return position.z >= nearest && position.x + reach > view.min.x && position.x - reach < view.max.x &&
        position.y + reach > view.min.y && position.y - reach < view.max.y;
}

void draw(Painter& painter, const Placing& toCanvas, const Figure& figure) {
    const Sprite& sprite = *figure.sprite;
    Vec2 size = sprite.size / unitsPerMeter;
    // The placing below multiplies by the scale again: a length of 6 at scale 2 is 3 here.
    if (figure.length > 0) size.x = figure.length / figure.scale;
    const Vec2 corner = Vec2{} - size * figure.pivot;
    // A negative width mirrors the drawing about its pivot.
    const float across = figure.facesBack ? -figure.scale : figure.scale;
    SpriteLook look{figure.color.withAlpha(float(figure.color.a) / 255 * figure.alpha)};
    look.row = figure.row;
    look.frame = figure.frame % sprite.frames;
    look.added = figure.added;
    if (figure.ring < 1) look.fill = SpriteLook::Fill::Round, look.amount = figure.ring;
    const Placing placing = Placing::of(figure.position.xy(), figure.rotation, {across, figure.scale});
    painter.sprite(sprite, toCanvas * placing, {corner, corner + size}, look);
}

void draw(Painter& painter, const Placing& toCanvas, const FigureText& text) {
    const float scale = text.scale / unitsPerMeter;
    // The rightmost placing acts first: the text's middle moves to the origin and is scaled there,
    // so it stays at the position whatever the scale.
    const Placing placing = Placing::of(text.position.xy(), 0, {scale, scale});
    painter.text(*text.text, toCanvas * placing * Placing::of(-text.text->middle(), 0, {1, 1}), text.alpha);
}

void draw(Painter& painter, const Placing& toCanvas, const FigureBar& bar) {
    const Vec2 rim{0.03f, 0.03f}, corner = bar.position.xy() - bar.size / 2, end = corner + bar.size;
    painter.box(toCanvas, {corner - rim, end + rim}, {26, 20, 48, 220});
    const float width = bar.size.x * std::clamp(bar.amount, 0.0f, 1.0f);
    painter.box(toCanvas, {corner, {corner.x + width, end.y}}, bar.color);
}

void drawGround(Painter& painter, const Placing& toCanvas, const Box& view, const Sprite& ground, Color color) {
    const Vec2 size = ground.size / unitsPerMeter;
    // Starts at a multiple of the drawing's size, so the pattern stays fixed to the world while
    // the camera moves. With a size of 4 and a view from -4.5 it begins at -8.
    for (float y = std::floor(view.min.y / size.y) * size.y; y < view.max.y; y += size.y)
        for (float x = std::floor(view.min.x / size.x) * size.x; x < view.max.x; x += size.x)
            painter.sprite(ground, toCanvas, {{x, y}, Vec2{x, y} + size}, {color});
}

void drawTiles(Painter& painter, const Placing& toCanvas, const Box& view, const Tiles& tiles) {
    const auto number = [&](float from, float corner, int most) {
        return std::clamp(int(std::floor((from - corner) / tiles.side)), 0, most);
    };
    const int left = number(view.min.x, tiles.corner.x, tiles.columns),
              bottom = number(view.min.y, tiles.corner.y, tiles.rows);
    // One past the last column: with a corner at 0 and sides of 1, a view up to 4.5 gives 5, so
    // column 4 is the last. Rows do the same, but run from the top down.
    const int right = number(view.max.x + tiles.side, tiles.corner.x, tiles.columns);
    for (int row = number(view.max.y + tiles.side, tiles.corner.y, tiles.rows) - 1; row >= bottom; --row)
        for (int column = left; column < right; ++column)
            if (const Sprite* sprite = tiles.sprites[std::size_t(row) * tiles.columns + column]) {
                const Vec2 corner = tiles.corner + Vec2{float(column), float(row)} * tiles.side;
                painter.sprite(*sprite, toCanvas, {corner, corner + Vec2{tiles.side, tiles.side}});
            }
}

}

void Field::clear() {
    figures.clear();
    texts.clear();
    bars.clear();
}

void Field::draw(Painter& painter) const {
    const Placing toCanvas = camera.toCanvas();
    const Box view = camera.view();
    if (ground) drawGround(painter, toCanvas, view, *ground, groundColor);

    static std::vector<Place> places;
    places.clear();
    const auto add = [&](std::size_t number, Vec3 position, float reach) {
        if (isSeen(view, position, reach)) places.push_back({depthOf(position.z), std::uint32_t(number)});
    };
    // Numbers run through figures, bars and texts in turn: with 3 figures and 2 bars, number 4 is
    // the second bar.
    for (std::size_t i = 0; i < figures.size(); ++i) {
        const Figure& figure = figures[i];
        // Width plus height is no less than the diagonal, so it suffices for any rotation about a
        // pivot within the drawing.
        const Vec2 size = figure.sprite->size;
        add(i, figure.position, std::max((size.x + size.y) / unitsPerMeter * figure.scale, figure.length));
    }
    for (std::size_t i = 0; i < bars.size(); ++i) add(figures.size() + i, bars[i].position, bars[i].size.x);
    const std::size_t firstText = figures.size() + bars.size();
    for (std::size_t i = 0; i < texts.size(); ++i)
        add(firstText + i, texts[i].position, texts[i].text->size.x * texts[i].scale / unitsPerMeter);
    const std::size_t allTiles = firstText + texts.size();
    // All tiles share one entry. It is added last and the sort is stable, so at equal depth they
    // are drawn after everything else.
    places.push_back({depthOf(tiles.depth), std::uint32_t(allTiles)});
    sortByDepth(places);

    for (const Place& place : places) {
        if (place.number < figures.size())
            ::draw(painter, toCanvas, figures[place.number]);
        else if (place.number < firstText)
            ::draw(painter, toCanvas, bars[place.number - figures.size()]);
        else if (place.number < allTiles)
            ::draw(painter, toCanvas, texts[place.number - firstText]);
        else
            drawTiles(painter, toCanvas, view, tiles);
    }
}
