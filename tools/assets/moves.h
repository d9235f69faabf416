#pragma once

#include "drawing.h"
#include "pages.h"

#include <vector>

namespace Art {

// The strips of an actor: NAME_run (8 frames), NAME_attack (4) and NAME_death (4). A drawing stands still; its named
// groups (legL, armR, tail ...) are swung about their joints.
std::vector<Sprite> moves(const Drawing& actor);

}
