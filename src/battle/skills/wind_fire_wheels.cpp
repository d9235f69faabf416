/*
 * Casts a ring of wheels and keeps it turning about the hero. Each wheel waits for its start, is
 * put on the hero, and from the next tick on circles, hits and breaks bullets until its time is
 * over.
 */
#include "battle/skills/skill.h"

// Wheels of wind and fire circle the hero, cut whoever enters them and break bullets.

namespace {

struct SkillFHLComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillFengHuoLunMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet wheel = bulletOf(skill, i, slot.playerId, random);
            // Spreads the wheels evenly over the full circle: three of them start at 0, 120 and
            // 240 degrees.
            wheel.aim(360 / float(skill.bullet_num) * float(i));
            release(step, isSuper(skill) ? templates.FengHuoLunLV6Entity : templates.FengHuoLunEntity,
                SkillFHLComponentData{wheel});
        }
    });
}

static void turnWheels(Step& step) {
    step.world.each([&](Entity self, SkillFHLComponentData& wheel, Transform& place, const Triggers& contacts) {
        if (!wheel.bMove) {
            // Takes the hero's place at the start, not at the cast, as he may have moved while the
            // wheel waited.
            if (leaves(wheel, step.dt)) place = {playerAttribute.pos, 0.1f};
            return;
        }
        // The centre is read anew each tick, so the ring goes along with the hero.
        circle(wheel, place, playerAttribute.pos, 2 * wheel.scale, step.dt);
        // Leaves before the hits, so a wheel does no harm on the tick in which it ends.
        if (!lasts(wheel, place, step.dt)) return step.next.destroy(self);
        hitAndBreak(step, wheel, contacts, eSkillType::FengHuoLun, eEffectType::FengHuoLun, [] {});
    });
}

void addWindFireWheels(Schedule& schedule) {
    addCaster<SkillFengHuoLunMo>(schedule, "CreateSkillFHLSystem", cast);
    addBullets<SkillFHLComponentData>(schedule, "SkillFHLSystem", turnWheels);
}
