#include "engine/draw/geometry.h"

#include <cmath>

Placing Placing::of(Vec2 position, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float angle = degrees * 0.017453293f, cos = std::cos(angle), sin = std::sin(angle);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, position.x, position.y};
}

Placing Placing::inverse() const {
    const float area = a * d - b * c;
    if (area == 0) return {0, 0, 0, 0, 1e9f, 1e9f};
    const Placing turned{d / area, -b / area, -c / area, a / area, 0, 0};
    const Vec2 back = turned({e, f});
    return {turned.a, turned.b, turned.c, turned.d, -back.x, -back.y};
}
