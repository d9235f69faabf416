#pragma once

#include "engine/vec.h"

#include <string>
#include <string_view>

// A drawing on one of the sprite pages. A strip holds `frames` columns and `rows` rows of equal size.
struct Sprite {
    std::string name;
    int page = 0;
    Vec2 uvMin, uvMax;
    Vec2 size;                                      // of one frame, in canvas units
    float left = 0, right = 0, top = 0, bottom = 0; // the insets that keep their size when it is stretched (nine-slice)
    int frames = 1, rows = 1;

    bool sliced() const { return left + right + top + bottom > 0; }
};

namespace Sprites {

// Never none: a missing sprite shows a visible mark and is logged once.
const Sprite& get(std::string_view name);
// None when there is no such sprite, without a word.
const Sprite* find(std::string_view name);

}
