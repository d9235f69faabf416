#pragma once

#include "battle/world/stage_requests.h"
#include "engine/vec.h"

enum class ePetState : int { Idle, Run, Follow, Die };

// A companion that runs about the hero. Monsters can strike it down; it gets up again when the hero stays with it. No
// stage brings one yet.
struct PetData {
    float moveSpeed = 3; // units a second
    float moveRange = 2; // farther away it follows the hero
    float moveTime = 0;  // seconds until it runs somewhere else
    Vec3 moveTarget;
    ePetState state = ePetState::Idle;
    Vec3 pos;
    float reviveProgress = 1;       // 1: it is up
    std::uint32_t collidesWith = 0; // whom it met before it fell; 0 while it is up
    Entity reviveEffect;            // shown where it lies
    EcsPetData data;
};
