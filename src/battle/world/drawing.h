#pragma once

#include "engine/draw/color.h"
#include "engine/vec.h"

struct Sprite;

// What a template's line says of its looks; all its copies share it.
struct Drawing {
    const Sprite* rows[3] = {}; // a figure walks, dies and attacks; other things have one row
    int frames[3] = {1, 1, 1};
    Vec2 pivot{0.5f, 0.5f};
    float scale = 1; // of the drawing's own size
    float turn = 0;  // degrees by which the drawing is off what its entity's rotation means
    float depth = 0; // farther away than its entity stands: marks on the ground
    float alpha = 1;
    Color color;
    bool shadow = false;
};
