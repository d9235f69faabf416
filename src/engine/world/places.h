#pragma once

#include "engine/world/transform.h"
#include "engine/world/world.h"

// Where the entities of one sort stood at one moment. All distances count depth too.
//
//     const Places monsters = placesOf<MonsterData>(step.world);
//     for (Entity monster : monsters.within(place.position, 3)) step.next.add(monster, hit);
class Places {
public:
    Places();
    ~Places();
    Places(Places&& other) : field(other.field) { other.field = nullptr; }
    Places& operator=(Places&&) = delete;

    void add(Entity entity, Vec3 position);

    // The nearest one, of equals the one visited first; none when there is no other than `except`.
    Entity nearest(Vec3 from, Entity except = {}) const;
    // All up to a distance, in the order of visits.
    Copies<Entity> within(Vec3 from, float radius) const;

private:
    struct Field;
    Field* field;
};

template<class T> Places placesOf(World& world) {
    Places places;
    world.each([&](Entity self, const T&, const Transform& own, const Family* family) {
        places.add(self, family && family->parent ? worldPlace(world, self).position : own.position);
    });
    return places;
}
