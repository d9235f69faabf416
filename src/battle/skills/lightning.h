#pragma once

// What the lightning of the hero and that of a duel's opponent have in common.

#include "battle/skills/skill.h"

// Lets bolts land when their turn has come. Each leaves a blast of so many blows, which does the damage.
template<class Blast, class Bolt> void landBolts(Step& step, Entity blast, int blows) {
    step.world.each([&](Entity self, Bolt& bolt, Transform& place) {
        if (bolt.bMove) {
            expires(step, self, bolt.liveTime);
            return;
        }
        if (!leaves(bolt, step.dt)) return;
        place = {bolt.createPos};
        Blast boom{blastOf(bolt, eSkillType::ShanDian)};
        boom.hitNum = blows;
        step.next.make(blast, Transform{bolt.createPos, bolt.scale}, EffectDeletData{bolt.liveTime}, boom);
    });
}
