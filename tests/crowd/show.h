#pragma once

#include "battle.h"

#include <string>

// Fights the battle in a window until it is closed; with a file named, hidden for so many seconds, and its last moment
// is saved there as a picture.
int showCrowd(CrowdBattle& battle, float seconds, const std::string& picture);
