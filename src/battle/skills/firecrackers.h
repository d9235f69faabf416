#pragma once

#include "battle/skills/skill.h"

// Firecrackers fly straight and burst on the first monster they meet. Nothing casts them yet: whoever does decides
// their number, their aim and where a super one bursts.
struct SkillBZComponentData : SkillBullet {
    float explodeRange = 0;
};

// A super one flies on to a point and bursts there; on its way it hits everyone.
struct SkillBZLV6ComponentData : SkillBZComponentData {
    Vec3 tangetPos;
};
