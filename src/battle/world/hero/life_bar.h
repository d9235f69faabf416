#pragma once

#include "engine/draw/field.h"

// A bar over somebody's head that goes from green to red as it empties, in one piece or split into several. Nothing
// uses it yet.
class LifeBar {
public:
    void UpdateProperties() {} // all that it shows comes with each `Draw`
    void Draw(Field& field, Vec3 place, float progress, int split, float scale, float height) const;
};
