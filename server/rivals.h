// Made-up players, whom one who plays alone can measure up to.
#pragma once

#include "server/records.h"

struct Rival {
    PlayerRecord record; // with a hero and what it wears, for whoever looks at the profile
    double bossDamage;   // by the end of a turn of the world boss
};

// The strongest first. None of them is saved.
std::vector<Rival> rivals();
