#pragma once

#include "battle/mirror/mirror.h"

// Two more kinds of the opponent's sword, which nothing casts yet: they fly and wound as those of a volley do.
struct PvpNewQYJ2ComponentData : SkillBullet {};
struct PvpNewQYJSuperComponentData : SkillBullet {};
