#pragma once

#include "engine/draw/page.h"
#include "engine/vec.h"

#include <string>
#include <string_view>

// A drawing on one of the sprite pages. A strip holds `frames` columns and `rows` rows of equal size.
struct Sprite {
    std::string name;
    int page = 0;
    Vec2 uvMin, uvMax;
    Vec2 size; // of one frame, in canvas units
    // The insets that keep their size when it is stretched (nine-slice). Without those above and below, the sprite
    // grows as a whole to the height asked for and is drawn out sideways.
    float left = 0, right = 0, top = 0, bottom = 0;
    int frames = 1, rows = 1;
    // On its page, in pixels: the first frame, and how far the next one and the next row are.
    PixelBox pixels;
    int nextFrame = 0, nextRow = 0;
    int id = -1; // among the sprites that are known by name

    bool sliced() const { return left + right + top + bottom > 0; }
};

namespace Sprites {

// Never none: a missing sprite shows a visible mark and is logged once. "plain" is a white surface.
const Sprite& get(std::string_view name);
// None when there is no such sprite, without a word.
const Sprite* find(std::string_view name);
bool any(); // false in a program that has not opened its art

// All sprites that an index file names; their pages lie beside it and are read when they are first drawn.
bool open(const std::string& index);
// Reads the pages of a sheet ("ui", "icons", "login_bg") now, so that nobody waits for them later.
void read(std::string_view sheet);
// One more; a sprite of the same name is replaced.
const Sprite& add(Sprite sprite);

}
