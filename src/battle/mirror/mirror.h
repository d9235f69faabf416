#pragma once

#include "battle/mirror/slots.h"
#include "battle/skills/skill.h"

// The opponent of a duel has the hero's skills and casts them at the hero. Its bullets leave from where it stands and
// wound by being near, without a touch of bodies; the stage takes the loss from the hero's hit points.

constexpr float touch = 0.5f; // so near a bullet wounds

// One cast of the opponent.
struct MirrorCast {
    Step& step;
    const EcsSkillMo& skill;
    int playerId;
    Vec3 from; // where the opponent stands
    Random& random;

    Vec3 aim() const; // at the hero; anywhere when it stands on it
    SkillBullet bullet(int index) const;
    // With a roll of damage that decides nothing but moves the battle's chance on, as the hero's does.
    SkillBullet rolledBullet(int index) const;
    template<class Bullet> void release(Entity original, const Bullet& bullet) const;
};

// A copy of the hero's template that glows red, so that the player knows it for the opponent's, and has no body.
template<class... Values> Entity makeHostile(Step& step, Entity original, const Values&... values) {
    const Entity made = step.next.make(original, values...);
    if (const Look* look = step.world.get<Look>(original)) {
        Look hostile = *look;
        hostile.addColor[0] = 0.55f;
        step.next.add(made, hostile);
    }
    step.next.remove<Body>(made);
    return made;
}

template<class Bullet> void MirrorCast::release(Entity original, const Bullet& bullet) const {
    makeHostile(step, original, parked(from), bullet);
}

// Calls `cast` for each skill of a family whose time has come.
template<class Slot, class Cast> void eachMirrorCast(Step& step, Cast&& cast) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Slot& slot, const MirrorTag&, const Transform& place) {
        if (countDown(slot, step.dt))
            cast(MirrorCast{step, slot.skillData, slot.playerId, place.position, random}, slot);
    });
}

bool isNearHero(Vec3 place, float reach = touch);
void woundHero(Step& step, int damage);
// As `woundHero`, and shows it for as long as the bullet would still have flown.
void woundHero(Step& step, const SkillBullet& bullet, const Transform& place, Entity effect);

// Wounds the hero when it is near; a bullet whose hits are used up goes. True when it has hit.
bool strikeHero(Step& step, Entity self, SkillBullet& bullet, const Transform& place, Entity effect);

// Bullets that fly straight until their hits are used up.
template<class Bullet, class OnHit> void flyAtHero(Step& step, Entity effect, OnHit&& onHit) {
    step.world.each([&](Entity self, Bullet& bullet, Transform& place) {
        if (fly(step, self, bullet, place) && strikeHero(step, self, bullet, place, effect))
            onHit(self, bullet, place.position);
    });
}
template<class Bullet> void flyAtHero(Step& step, Entity effect) {
    flyAtHero<Bullet>(step, effect, [](Entity, const Bullet&, Vec3) {});
}

// A bullet that stays on the hero wounds it again and again, at once when it has come from outside.
struct PacedBullet : SkillBullet {
    float lastExplodeTime = 0; // seconds since it wounded
};
bool wearHeroDown(Step& step, PacedBullet& bullet, const Transform& place, Entity effect);

// A fire that burns the hero while it is within reach, so many seconds apart.
void burnHero(Step& step, float& timer, float interval, Vec3 place, float reach, int damage);

// An explosion of the opponent: wounds the hero within its range, a number of times.
struct PvpBoomComponentData : SkillBoomComponentData {};

template<class Slot> System addMirrorCaster(Schedule& schedule, const char* name, SystemFunction cast) {
    return addCaster<Slot>(schedule, name, cast).template needs<MirrorTag>();
}

// Each family has a file and a function of its own; addMirrorSkills calls them all.
void addMirrorIceCones(Schedule& schedule);
void addMirrorLightning(Schedule& schedule);
void addMirrorFlyingSwords(Schedule& schedule);
void addMirrorCudgels(Schedule& schedule);
void addMirrorWheels(Schedule& schedule);
void addMirrorSandstorms(Schedule& schedule);
void addMirrorSwordVolleys(Schedule& schedule);
void addMirrorSpareSwords(Schedule& schedule);
void addMirrorPalms(Schedule& schedule);
void addMirrorSpears(Schedule& schedule);
void addMirrorBricks(Schedule& schedule);
void addMirrorFrostStars(Schedule& schedule);
void addMirrorFireAura(Schedule& schedule);
void addMirrorFlamePillars(Schedule& schedule);
void addMirrorBlades(Schedule& schedule);
