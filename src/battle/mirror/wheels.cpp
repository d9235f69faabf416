/*
 * Casts wheels that go round the spot they left from. cast spreads them evenly over the circle,
 * and turnWheels holds each one until leaves lets it go, then moves it, checks its time and lets
 * it strike.
 */
#include "battle/mirror/mirror.h"

// Wheels of wind and fire circle the place of their cast.

namespace {

struct PvPFHLData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvPSkillFHLMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            SkillBullet wheel = cast.bullet(i);
            // Three wheels start at 0, 120 and 240 degrees. With a bullet_num of 0 the loop is not
            // entered, so nothing is divided by zero.
            wheel.aim(360 / float(cast.skill.bullet_num) * float(i));
            cast.release(
                isSuper(cast.skill) ? templates.FengHuoLunLV6Entity : templates.FengHuoLunEntity, PvPFHLData{wheel});
        }
    });
}

static void turnWheels(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().FengHuoLunEntity;
    step.world.each([&](Entity self, PvPFHLData& wheel, Transform& place) {
        if (!wheel.bMove) {
            // A dead hero ends just the wheels that still wait; those already turning go on until
            // lasts says no.
            if (playerAttribute.HP <= 0) return step.next.destroy(self);
            if (leaves(wheel, step.dt)) place = {wheel.createPos, 0.1f};
            return;
        }
        circle(wheel, place, wheel.createPos, 2 * wheel.scale, step.dt);
        // Checked after the move and before the strike, so a wheel whose time is up no longer
        // wounds.
        if (!lasts(wheel, place, step.dt)) return step.next.destroy(self);
        strikeHero(step, self, wheel, place, effect);
    });
}

void addMirrorWheels(Schedule& schedule) {
    addMirrorCaster<PvPSkillFHLMo>(schedule, "CreatePvPFHLSystem", cast);
    addBullets<PvPFHLData>(schedule, "PvPFHLSystem", turnWheels);
}
