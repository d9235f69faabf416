#pragma once

#include "battle/skills/skill.h"

// One of the three shards into which a cone bursts.
SkillBullet shardOf(const SkillBullet& cone, Vec3 place, int index, int damageTimes);

// Where a frost cone leaves, aside from the first of its band.
Vec3 asideInBand(Vec3 way, int index, int count, Random& random);
