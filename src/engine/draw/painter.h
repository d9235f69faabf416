#pragma once

#include "engine/draw/color.h"
#include "engine/draw/geometry.h"
#include "engine/draw/picture.h"
#include "engine/draw/piece.h"
#include "engine/draw/sprite.h"
#include "engine/draw/text.h"

#include <span>

// Which part of a sprite is drawn, and how.
struct SpriteLook {
    Color color = white;
    bool grey = false;
    int row = 0, frame = 0;
    enum class Fill { Whole, FromLeft, FromRight, FromBottom, FromTop, Round } fill = Fill::Whole;
    float amount = 1;    // of the fill, 0 to 1; round ones begin at the top and run clockwise
    Color added = black; // light on top of it, such as the flash of a hit
};

// Draws a frame, back to front, in few large batches. Points go through the placing given with each call.
class Painter {
public:
    // A new frame on a window of that many pixels; the placing leads from the canvas to them.
    void begin(const Placing& toPixels, int width, int height);
    const Picture& picture() const { return drawn; }

    // Stretches the sprite over `where`; a sliced one keeps its insets.
    void sprite(const Sprite& sprite, const Placing& placing, const Box& where, const SpriteLook& look = {});
    void text(const TextBlock& text, const Placing& placing, float alpha = 1);
    void box(const Placing& placing, const Box& where, Color color);

    // Nothing is drawn outside of it until the matching `unclip`; clips inside clips cut each other.
    void clip(const Placing& placing, const Box& where);
    void unclip();

private:
    void shape(const Sprite& sprite, Copy copy, const Placing& toPixels, const Box& where, const SpriteLook& look,
        Color color);
    void rectangle(const Piece& piece, const Placing& toPixels, const Box& where, Color color);
    void sliced(const Sprite& sprite, const Piece& piece, const Placing& toPixels, const Box& where, const Box& shown,
        Color color);
    void pie(const Piece& piece, const Placing& toPixels, const Box& where, float amount, Color color);
    void glyphs(
        const TextBlock& text, const Placing& toPixels, float outline, Vec2 offset, const Color* color, float alpha);
    void polygon(int page, std::span<const Vertex> corners);
    void push(int page, const Quad& quad);

    Picture drawn;
    Placing canvasToPixels;
    std::vector<Box> clips; // in pixels; the first is the window
};
