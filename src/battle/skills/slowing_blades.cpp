/*
 * Moves each blade by a share of its speed that shrinks from tick to tick, and lets it pierce what
 * it touches.
 */
#include "battle/skills/slowing_blades.h"

// The flight of slowing blades, which nothing casts yet.

static constexpr float slowing = 0.02f; // of its speed, a tick

static void flyBlades(Step& step) {
    step.world.each([&](Entity self, SkillZLJComponentData& blade, Transform& place, const Triggers& contacts) {
        if (blade.bMove) {
            // Falls by ticks, not by seconds: from 1 it comes to about 0 after 50 ticks, then
            // turns negative, and the same sum below carries the blade back.
            blade.decelerationRate -= slowing;
            place.position += blade.moveDir * (blade.decelerationRate * blade.speed * step.dt);
            expires(step, self, blade.liveTime);
        } else if (!appears(blade, place, step.dt)) {
            return;
        }
        pierce(step, blade, contacts, eSkillType::ZhanLongJue);
    });
}

void addSlowingBlades(Schedule& schedule) {
    addBullets<SkillZLJComponentData>(schedule, "SkillZLJSystem", flyBlades).needs<MainCameraData>();
}
