#pragma once

#include "battle/mirror/mirror.h"

// A demon palm of the opponent.
struct PvPMoZhangData : SkillBullet {
    bool isLockTarget = false; // it steers towards the hero until it is close; nothing sets this yet
};
