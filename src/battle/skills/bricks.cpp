/*
 * One caster serves both forms: super skills go to castSeals, others to castBricks, and each form
 * has its own component and system. A brick gets its velocity once, in dropBricks, which then
 * counts its hits until it breaks. Seals are moved by fly in each step and deal their hits through
 * pierce. Both forms hit as eSkillType::QingZhuan.
 */
#include "battle/skills/skill.h"

// Bricks are thrown up, tumble down on the crowd and shatter after some hits. In their super form they are seals that
// spin away from the hero on all sides and through everyone.

namespace {

struct SkillQZComponentData : SkillBullet {
    float horizontalRandom = 0, angularRandom = 0; // units and radians a second
};
struct SkillSFKDYComponentData : SkillBullet {};

}

static void castBricks(Step& step, const SkillSlot& slot, Random& random) {
    const EcsSkillMo& skill = slot.skillData;
    // Counts from 1, unlike castSeals, so bulletOf gets 1 to bullet_num as the index.
    for (int i = 1; i <= skill.bullet_num; ++i) {
        SkillQZComponentData brick{bulletOf(skill, i, slot.playerId, random)};
        // With below(6) giving 0 to 5, the drift is a whole number from -3 to 2; the spin below
        // runs from -5 to 4 in the same way.
        brick.horizontalRandom = float(random.below(6)) - 3;
        brick.angularRandom = float(random.below(10)) - 5;
        // The empty Motion is needed: dropBricks asks for one and would not find the brick without
        // it.
        step.next.make(step.world.one<SkillConfigData>().QingZhuanEntity, parked(playerAttribute.pos), brick, Motion{});
    }
}

static void castSeals(Step& step, const SkillSlot& slot, Random& random) {
    const EcsSkillMo& skill = slot.skillData;
    for (int i = 0; i < skill.bullet_num; ++i) {
        SkillSFKDYComponentData seal{bulletOf(skill, i, slot.playerId, random)};
        // Shares out the full circle: four seals leave at 0, 90, 180 and 270 degrees.
        seal.aim(360 / float(skill.bullet_num) * float(i));
        release(step, step.world.one<SkillConfigData>().SiFangKongDongYinEntity, seal);
    }
}

static void cast(Step& step) {
    eachCast<SkillQingZhuanMo>(step, [&](const SkillSlot& slot, Random& random) {
        (isSuper(slot.skillData) ? castSeals : castBricks)(step, slot, random);
    });
}

static void dropBricks(Step& step) {
    step.world.each(
        [&](Entity self, SkillQZComponentData& brick, Transform& place, Motion& motion, const Triggers& contacts) {
            if (!brick.bMove) {
                // Set in the one step in which the brick appears. Later steps leave the motion
                // alone, so whatever else changes it, such as a fall, is kept.
                if (appears(brick, place, step.dt))
                    motion = {{brick.horizontalRandom, brick.speed, 0}, brick.angularRandom, 3};
                return;
            }
            expires(step, self, brick.liveTime);
            eachEntered(step, contacts, [&](Entity other) {
                step.next.add(other, hitOf(brick, eSkillType::QingZhuan));
                // With bullet_damageTimes at 3, the first two hits return here and the third
                // shatters the brick.
                if (++brick.bullet_damageCount < brick.bullet_damageTimes) return;
                step.next.send(EffectCreateRequest{place.position, eEffectType::QingZhuanPoSui, 1, 1});
                step.next.destroy(self);
            });
        });
}

static void spinSeals(Step& step) {
    step.world.each([&](Entity self, SkillSFKDYComponentData& seal, Transform& place, const Triggers& contacts) {
        // A fixed turn per step, not scaled by dt, and none while the seal still waits.
        if (seal.bMove) seal.angle += 10;
        // Contacts go unanswered in a step for which fly returns false.
        if (fly(step, self, seal, place)) pierce(step, seal, contacts, eSkillType::QingZhuan);
    });
}

void addBricks(Schedule& schedule) {
    addCaster<SkillQingZhuanMo>(schedule, "CreateQZSystem", cast);
    addBullets<SkillQZComponentData>(schedule, "SkillQZSystem", dropBricks);
    addBullets<SkillSFKDYComponentData>(schedule, "SkillSFKDYSystem", spinSeals);
}
