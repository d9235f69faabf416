#pragma once

#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"

// What many systems need.
namespace GeneralHelper {

// The damage of one bullet, rolled when it is made (damage_roll.cpp).
sEcsSkillDamageInfo GetDamageInfo(const EcsSkillMo& skill, const sPlayerAttribute& attributes, Random& random);

// Damage never wraps round: what is too much is the most there is.
int cappedDamage(double damage);

// 12 to 20 units away.
Vec3 GetSeenOutBoxPos(Vec3 pos, Random& random);
// Just out of sight.
Vec3 GetSeenOutPos(Vec3 pos, const MainCameraData& camera, Random& random, float offsetDis);
// Within the map.
Vec3 GetSceenInPos(Vec3 pos, const MapBorderData& border, float zPos);

// "9999", "12.3K", "1M"
const char* GetStringHurt(double hurt);

}
