#pragma once

#include "battle/skills/skill.h"

// A third kind of dragon blade, which nothing casts yet: it flies straight, slower and slower, and comes back.
struct SkillZLJComponentData : SkillBullet {
    float decelerationRate = 1; // the share of its speed that is left; below 0 it flies backwards
};
