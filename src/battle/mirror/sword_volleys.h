#pragma once

#include "battle/mirror/mirror.h"

// A sword of the opponent's volleys.
struct PvpNewQYJComponentData : SkillBullet {};

// As `strikeHero`, for a sword in flight.
void stabHero(Step& step, Entity self, SkillBullet& sword, const Transform& place);
