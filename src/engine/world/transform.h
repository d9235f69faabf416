#pragma once

#include "engine/world/entity.h"
#include "engine/world/numbers.h"

class World;

// Where a thing stands; a child's is relative to its parent. Nearer z is in front. Scale 0 is neither seen nor touched.
struct Transform {
    Vec3 position;
    float scale = 1;
    Rotation rotation;

    // The place in the world of what stands at `child` within this.
    Transform operator*(const Transform& child) const {
        return {position + rotation * (child.position * scale), scale * child.scale, rotation * child.rotation};
    }
};

// The place in the world, parents reckoned in.
Transform worldPlace(World& world, Entity entity);
