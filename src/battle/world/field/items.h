#pragma once

#include "battle/world/enums.h"
#include "engine/vec.h"

// Something on the ground that the hero can take.
struct DroppedItemData {
    eDroppedItemType itemType = eDroppedItemType::None;
    int value = 0; // gold, experience, or the equipment in a bag
    float moveSpeed = 8;
    int moveState = 0; // 0 rests, 1 recoils, 2 flies to the hero
    float moveSign = 0;
    bool useMagnet = false;
};

// The arc in which it is thrown.
struct DroppedItemAnimationData {
    float aniTime = 0;
    Vec3 startPos, controlPos, endPos;
};

// Requests: gold and gems fly to the hero; small and big monsters die.
struct MagnetPickupData {};
struct BombItemData {};

namespace BombBoomSystem {
inline bool containBoss = false; // the next bomb spares nobody
}
