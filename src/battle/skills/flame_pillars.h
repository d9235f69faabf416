#pragma once

// What the flame pillars of the hero and those of a duel's opponent have in common.

#include "battle/skills/skill.h"

struct SkillYHZComponentData : SkillBullet {
    Vec3 tangetPos;
    bool isToTarget = false; // a place on the map; otherwise one beside the hero
    float moveDistance = 0;
    float hitBoxDelay = 0;
};

// Few pillars of a cast fall on a target and beside the hero, many all around it, each cast where the last one has
// ended.
SkillYHZComponentData pillarOf(
    const SkillBullet& bullet, SkillSlot& slot, int index, Vec3 target, const MainCameraData& screen, Random& random);

// The fire that a pillar leaves. That of a super one grows and follows the hero.
SkillTrapComponentData fireOf(const SkillYHZComponentData& pillar, bool isSuper);

// Lets pillars fall. `onLanded` is called with each that has come down and its place.
template<class Pillar, class OnLanded> void fall(Step& step, OnLanded&& onLanded) {
    step.world.each([&](Entity self, Pillar& pillar, Transform& place) {
        if (!pillar.bMove) {
            if (!leaves(pillar, step.dt)) return;
            place = {pillar.createPos};
            if (!pillar.isToTarget) pillar.tangetPos += playerAttribute.pos;
            pillar.moveDistance = distance(pillar.createPos, pillar.tangetPos);
            pillar.moveDir = unit(pillar.tangetPos - pillar.createPos);
            return;
        }
        place.position += pillar.moveDir * (pillar.speed * step.dt);
        if (distance(pillar.createPos, place.position) < pillar.moveDistance) return;
        step.next.destroy(self);
        onLanded(pillar, place.position);
    });
}
