#pragma once

#include "battle/world/records.h"

// The opponent of a duel on the field, as the stage last told of it.
struct OpponentData {
    std::int64_t HP = 0, HPMax = 0;
    bool isWalking = false;
};
