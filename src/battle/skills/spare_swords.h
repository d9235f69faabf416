#pragma once

#include "battle/skills/skill.h"

// Two more kinds of sword, which nothing casts yet: they fly and hit as those of a volley do.
struct NewQYJ2ComponentData : SkillBullet {};
struct NewQYJSuperComponentData : SkillBullet {};
