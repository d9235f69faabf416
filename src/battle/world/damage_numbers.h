#pragma once

#include "battle/world/enums.h"
#include "engine/draw/text.h"

#include <vector>

// A number that flies up where somebody is hit or healed.
struct DamageTextActor {
    TextBlock text;
    double DamageVal = 0;
    eDamageType DamageType = eDamageType::Common;
    Vec3 position;
    float scale = 1, maxScale = 2, targetScale = 1.5f;
    int scaleState = 0; // 2 is over
    Vec3 MoveSpeed, GritySpeed;
    Vec3 aside; // drawn so far from its place: several blows at once can all be read
    float dTime = 0;

    static constexpr float Power = 4, Angle = 80, Gravity = -10;
};

// Numbers are kept for the next ones of their kind, so that a long battle makes few of them.
namespace DamageTextManager {

DamageTextActor& CreateDamageText(Vec3 pos, eDamageType type, double damage);
void DeleteDamageText(DamageTextActor& number);
const std::vector<DamageTextActor*>& shown();
void clear();

}
