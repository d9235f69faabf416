#pragma once

// Made-up players, so that whoever plays alone has somebody to measure up to in the rankings.

#include "server/records.h"

namespace StandIn {

struct Rival {
    PlayerRecord record;
    double bossDamage = 0; // what a whole turn of the world boss brings them
};

// They have reached the first milestones before anybody else, and leave the later ones to real players.
const std::vector<Rival>& rivals();

}
