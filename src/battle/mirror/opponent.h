#pragma once

#include "battle/world/records.h"

// The opponent of a duel on the field, as the stage last told of it.
struct OpponentData {
    std::int64_t HP = 0, HPMax = 0;
    int typeID = 0, starLV = 0;
    std::int64_t unpaid = 0; // lost hit points that have brought no experience yet
    bool isWalking = false;
};
