#pragma once

#include "engine/draw/color.h"
#include "engine/vec.h"

struct Sprite;

// What a template's line says of its looks; all its copies share it.
struct Drawing {
    struct Row {
        const Sprite* sprite = nullptr;
        int frames = 1;
        Vec2 pivot{0.5f, 0.5f}; // the point of the drawing that stands on its place
    };

    Row rows[3];           // a figure walks, dies, and attacks or stands; other things have one row
    float scale = 1;       // of the drawing's own size
    float turn = 0;        // degrees, so that it points to the right
    float spin = 0;        // degrees a second
    float depth = 0;       // farther away than its entity stands: marks on the ground
    bool stands = false;   // in front of what is higher up on the screen, however deep its entity lies
    bool vanishes = false; // once its pictures have been seen
    float alpha = 1;
    float trail = 0; // how well it is still seen where it was a moment ago
    Color color;
};
