/*
 * Flies two kinds of sword with one template: as long as flySword reports a sword in flight,
 * stabHero tests it against the hero, and each kind has a system of its own.
 */
#include "battle/mirror/spare_swords.h"

#include "battle/mirror/sword_volleys.h"
#include "battle/skills/sword_volleys.h"

// The flight of the opponent's spare swords, which nothing casts yet.

template<class Sword> static void flySwords(Step& step) {
    step.world.each([&](Entity self, Sword& sword, Transform& place) {
        if (flySword(step, self, sword, place)) stabHero(step, self, sword, place);
    });
}

void addMirrorSpareSwords(Schedule& schedule) {
    addBullets<PvpNewQYJ2ComponentData>(schedule, "PvpNewQYJ2System", flySwords<PvpNewQYJ2ComponentData>);
    addBullets<PvpNewQYJSuperComponentData>(schedule, "PvpNewQYJSuperSystem", flySwords<PvpNewQYJSuperComponentData>);
}
