#pragma once

#include "engine/draw/color.h"
#include "engine/draw/page.h"
#include "engine/vec.h"

#include <array>
#include <vector>

// A corner as a graphics card takes it: pixels of the window, y down; the place on the page from 0 to 1.
struct Vertex {
    Vec2 at;
    Color color; // multiplied with its alpha; without alpha it adds light
    Vec2 uv;

    bool operator==(const Vertex&) const = default;
};

// Convex, corners in turn; a triangle repeats its last one.
using Quad = std::array<Vertex, 4>;

struct Batch {
    int page, first, end; // quads
};

// All that one frame draws, back to front.
struct Picture {
    std::vector<Quad> quads;
    std::vector<Batch> batches;
};

// The part of the window where two pictures differ.
PixelBox difference(const Picture& before, const Picture& now);

// Pixels to draw into: 0xAARRGGBB, rows from the top.
struct Surface {
    std::uint32_t* pixels = nullptr;
    int width = 0, height = 0, pitch = 0; // pixels from row to row
};

// Draws without a graphics card.
void rasterize(const Picture& picture, const Surface& surface, const PixelBox& area);
