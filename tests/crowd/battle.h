#pragma once

#include "engine/world/schedule.h"

#include <cstdint>

// A small battle that needs nothing but the engine: a hero, thousands of demons that crowd around it, and a storm of
// bullets. It shows what battle systems look like, and it has to end the same way every time.

struct Hero {};
struct Demon {
    int hp;
    float speed;
    int kind;
};
struct Bullet {
    Vec3 direction;
    float life;
    int hits;
};
// What a bullet leaves on a demon; the last one of a tick counts.
struct Hit {
    Vec3 from;
    int damage;
};
struct Flash {
    float left;
};
struct Templates {
    Entity demon, bullet;
};

constexpr float battleTick = 1 / 60.0f;

class CrowdBattle {
public:
    CrowdBattle();
    void tick(float dt = battleTick) { schedule.tick(world, dt); }
    // Every bit of the places and the lives of all.
    std::uint64_t checksum();

    World world;

private:
    Schedule schedule;
};
