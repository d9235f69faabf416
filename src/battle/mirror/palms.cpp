/*
 * Casts the opponent's palms and flies them. cast releases one for each bullet of the skill;
 * flyPalms aims a waiting palm at the hero anew in each tick, and one that has left turns further
 * only while isLockTarget is set. What fly reports as in flight is then tested by strikeHero.
 */
#include "battle/mirror/palms.h"

// Demon palms reach for where the hero stands when they leave. Those that have not left go with a dead hero.

static constexpr float turning = 50; // degrees a second

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvPSkillMoZhangMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i)
            cast.release(isSuper(cast.skill) ? templates.MoZhangLV6Entity : templates.MoZhangEntity,
                PvPMoZhangData{cast.bullet(i)});
    });
}

static void steer(PvPMoZhangData& palm, Transform& place, float dt) {
    // Within 1 unit the lock is dropped and the palm keeps its last aim. Farther off it turns at
    // most 50 degrees a second, which is 1 degree in a tick of 0.02 seconds.
    if (distance(place.position, playerAttribute.pos) < 1)
        palm.isLockTarget = false;
    else
        palm.aim(turnTo(place, playerAttribute.pos, turning * dt));
}

static void flyPalms(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().MoZhangBoomEntity;
    step.world.each([&](Entity self, PvPMoZhangData& palm, Transform& place) {
        if (!palm.bMove) {
            if (playerAttribute.HP <= 0) return step.next.destroy(self);
            palm.aim(angleOf(playerAttribute.pos - palm.createPos));
        } else if (palm.isLockTarget) {
            steer(palm, place, step.dt);
        }
        if (fly(step, self, palm, place)) strikeHero(step, self, palm, place, effect);
    });
}

void addMirrorPalms(Schedule& schedule) {
    addMirrorCaster<PvPSkillMoZhangMo>(schedule, "CreatePvPMoZhangSystem", cast);
    addBullets<PvPMoZhangData>(schedule, "PvPMoZhangSystem", flyPalms);
}
