#pragma once

#include "engine/world/component.h"
#include "engine/world/entity.h"
#include "engine/world/transform.h"

class World;

// What touches and what pushes. All of it happens in the x-y plane, between things at most 1 apart in depth.

enum class BodyShape : unsigned char { Circle, Box };

// The body of a thing. Its size is that at scale 1. Two bodies meet when each one's mask reaches the other; two of one
// group (not 0) always meet when it is positive and never when it is negative. All of it may be written at any time,
// and an entity may lose its body: whoever touched it sees it leave.
struct Body {
    BodyShape shape = BodyShape::Circle;
    bool trigger = false;  // reports what it overlaps and pushes nothing
    Vec2 size{0.5f, 0.5f}; // half width and half height; a circle's radius is x
    std::uint32_t belongsTo = 1, collidesWith = ~0u;
    int group = 0;
    float damping = 20; // of solid bodies, a second; from 60 on it stands like a rock
    Vec2 pushed;        // the way of the last push, written by physics
};

// Bodies that fly by themselves.
struct Motion {
    Vec3 velocity;
    float turn = 0;    // radians a second, counter-clockwise
    float gravity = 0; // times that of the world, 9.81 downwards
};

struct Contact {
    enum State : int { Enter = 1, Stay, Exit };

    Entity other;
    State state;
};

// Contacts are written into these lists in each physics step, in the order of the others' entity index, on those
// entities that carry one. What is gone is left out. Monsters and their bullets carry none: that is how a skill tells
// them from other skills.
struct ContactList : Buffer<Contact> {
    unsigned step = 0; // in which it was written
};
struct Collisions : ContactList {}; // of solid bodies with each other
struct Triggers : ContactList {};   // where at least one of the two is a trigger

class Physics {
public:
    Physics();
    ~Physics();
    Physics(const Physics&) = delete;
    Physics& operator=(const Physics&) = delete;

    // Moves what flies, reports who touches whom, and pushes solid bodies apart.
    void step(World& world, float dt);

private:
    struct Scene;
    Scene* scene;
};
