#pragma once

// What a player would have of pets. No answer brings it yet.

#include "core/formats/fields.h"

// An area that pets explore, and what they have brought home.
struct Ins_ExploreArea {
    int areaId = 0, level = 1;
    std::int64_t startTs = 0, endTs = 0;
    int output_count = 0, output_ts = 0;
    std::vector<int> explorePetList;

    FIELDS(areaId, level, startTs, endTs, output_count, output_ts, explorePetList)
};

// A place where an egg is hatched.
struct Ins_BreedEggSlot {
    int uid = 0, eggId = 0, endTs = 0, unlock = 0;

    FIELDS(uid, eggId, endTs, unlock)
};
