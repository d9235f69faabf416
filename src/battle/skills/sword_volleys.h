#pragma once

#include "battle/skills/skill.h"

// A sword of the hero's volleys.
struct NewQYJComponentData : SkillBullet {};

// One sword of a cast: where it heads, and when it leaves.
struct SwordShot {
    int index = 0; // within its volley
    float degrees = 0, delay = 0;
    bool isSecond = false; // of the stronger volley that follows a super one
};

// All swords of one cast: a fan about the aim and, after some volleys, a burst to all sides before it.
template<class Fire> void eachSword(SkillNewQingYunJianMo& slot, float aim, float burstAim, Fire&& fire);

// Their size is how far they fly.
bool isOutOfRange(const SkillBullet& sword, Vec3 place);
// True while one flies.
bool flySword(Step& step, Entity self, SkillBullet& sword, Transform& place);

namespace SwordVolleys {

constexpr float secondVolley = 0.2f; // seconds later

// Centred on the aim, ten degrees apart.
float fan(int index, int count);
float within360(float degrees);
// Every fifth volley; of super ones after four and after six in turn.
bool isBurstDue(SkillNewQingYunJianMo& slot);

}

template<class Fire> void eachSword(SkillNewQingYunJianMo& slot, float aim, float burstAim, Fire&& fire) {
    using namespace SwordVolleys;
    const EcsSkillMo& skill = slot.skillData;
    const int count = skill.bullet_num, volleys = isSuper(skill) ? 2 : 1;
    const auto shoot = [&](int volley, int index, float degrees, float delay) {
        fire(SwordShot{index, within360(degrees), delay + secondVolley * float(volley), volley > 0});
    };
    slot.skillCount += count;
    if (isBurstDue(slot))
        for (int volley = 0; volley < volleys; ++volley)
            // One part for each diagonal. The fan runs through all of them.
            for (int i = 0; i < 4 * count; ++i) {
                const int side = i / count, place = i % count + 1;
                shoot(volley, i, fan(i, 4 * count) + 45 + 90 * float(side) + burstAim,
                    skill.bullet_ejectInterval * float(place) + 0.2f * float(side + 1));
            }
    for (int volley = 0; volley < volleys; ++volley)
        for (int i = 0; i < count; ++i) shoot(volley, i, fan(i, count) + aim, skill.bullet_ejectInterval * float(i));
}
