/*
 * Runs two sword types through one template, with a system for each, leaving the movement to
 * flySword and the hits to pierce.
 */
#include "battle/skills/spare_swords.h"

#include "battle/skills/sword_volleys.h"

// The flight of the spare swords, which nothing casts yet.

template<class Sword> static void flySwords(Step& step) {
    step.world.each([&](Entity self, Sword& sword, Transform& place, const Triggers& contacts) {
        // flySword is false on the ticks when a sword waits, leaves or ends, so it hits nobody
        // then.
        if (flySword(step, self, sword, place)) pierce(step, sword, contacts, eSkillType::NewQingYunJian);
    });
}

void addSpareSwords(Schedule& schedule) {
    addBullets<NewQYJ2ComponentData>(schedule, "NewQYJ2System", flySwords<NewQYJ2ComponentData>);
    addBullets<NewQYJSuperComponentData>(schedule, "NewQYJSuperSystem", flySwords<NewQYJSuperComponentData>);
}
