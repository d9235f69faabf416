#pragma once

// What the ice cones of the hero and those of a duel's opponent have in common.

#include "battle/skills/skill.h"

// One of the three shards into which a cone bursts.
SkillBullet shardOf(const SkillBullet& cone, Vec3 place, int index, int damageTimes);

// Where a frost cone leaves, aside from the first of its band.
Vec3 asideInBand(Vec3 way, int index, int count, Random& random);
