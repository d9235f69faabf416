/*
 * Multiplies an entity's transform by that of each ancestor in turn, up to the root.
 */
#include "engine/world/transform.h"

#include "engine/world/world.h"

Transform worldPlace(World& world, Entity entity) {
    const Transform* own = world.get<Transform>(entity);
    Transform place = own ? *own : Transform{};
    const Family* family = world.get<Family>(entity);
    while (family && family->parent) {
        // A parent without a Transform is stepped over; its own parents still count.
        if (const Transform* above = world.get<Transform>(family->parent)) place = *above * place;
        family = world.get<Family>(family->parent);
    }
    return place;
}
