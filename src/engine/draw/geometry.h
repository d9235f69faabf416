#pragma once

// Rectangles, and how things are placed in the plane.

#include "engine/vec.h"

// An upright rectangle; y points up.
struct Box {
    Vec2 min, max;

    constexpr Vec2 size() const { return max - min; }
    constexpr Vec2 center() const { return (min + max) / 2; }
    constexpr bool holds(Vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
    constexpr bool operator==(const Box&) const = default;
};

// Turns, scales and moves points: x' = a x + c y + e, y' = b x + d y + f.
struct Placing {
    float a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    constexpr Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    // First the other, then this one.
    constexpr Placing operator*(const Placing& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b, a * o.c + c * o.d, b * o.c + d * o.d, a * o.e + c * o.f + e,
            b * o.e + d * o.f + f};
    }
    Placing inverse() const; // of a flat placing (scale 0): everything lands far away
    static Placing of(Vec2 position, float degrees, Vec2 scale);
    constexpr bool operator==(const Placing&) const = default;
};
