#pragma once

#include "battle/skills/skill.h"

// The hero's fire spears, common and super.
struct HJQComponentData : SkillBullet {};
struct HJQLV6ComponentData : SkillBullet {};
