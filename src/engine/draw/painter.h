#pragma once

#include "engine/draw/color.h"
#include "engine/draw/geometry.h"
#include "engine/draw/sprite.h"
#include "engine/draw/text.h"

#include <span>

// Which part of a sprite is drawn, and how.
struct SpriteLook {
    Color color = white;
    bool grey = false;
    int row = 0, frame = 0;
    enum class Fill { Whole, FromLeft, FromRight, FromBottom, FromTop, Round } fill = Fill::Whole;
    float amount = 1; // of the fill, 0 to 1; round ones begin at the top and run clockwise
};

struct Corner {
    Vec2 at, uv;
    Color color;
};

// Draws a frame, back to front, in few large batches. Points go through the placing given with each call.
class Painter {
public:
    // Stretches the sprite over `where`; a sliced one keeps its insets.
    void sprite(const Sprite& sprite, const Placing& placing, const Box& where, const SpriteLook& look = {});
    void text(const TextBlock& text, const Placing& placing, float alpha = 1);
    void box(const Placing& placing, const Box& where, Color color);
    // Triangles of one sprite page; three corners each.
    void triangles(int page, const Placing& placing, std::span<const Corner> corners);

    // Nothing is drawn outside of it until the matching `unclip`; clips inside clips cut each other.
    void clip(const Placing& placing, const Box& where);
    void unclip();
};
