/*
 * Spreads bullets evenly over a circle and moves them step by step around the hero's current
 * position. cast hands the extra hero and skill ids to the bullets, and flyFires passes them on to
 * burstForHero in the callback of hitAndBreak. A bullet whose time runs out goes through
 * burstAtEnd instead, which makes a separate explosion entity before the bullet is destroyed.
 */
#include "battle/skills/frost_stars.h"

// Demon fires wind around the hero, farther and farther out, and burst in the end. Those of the fox, to whom they
// belong, burst at every hit as well.

namespace {

struct SkillYHYHComponentData : SkillBullet {
    float canRadius = 0; // of its way around the hero
    int extraHeroId = 0;
    Int6 extraSkillId;
};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillYaoHuYiHuoMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillYHYHComponentData fire{bulletOf(skill, i, slot.playerId, random)};
            // With four fires the angles are 90, 180, 270 and 360 degrees.
            fire.aim(360 / float(skill.bullet_num) * float(i + 1));
            fire.extraHeroId = skill.extraHeroId;
            fire.extraSkillId = skill.extraSkillId;
            release(step, isSuper(skill) ? templates.YaoHuYiHuoLV6Entity : templates.YaoHuYiHuoEntity, fire);
        }
    });
}

static void burstAtEnd(Step& step, const SkillYHYHComponentData& fire, Vec3 place) {
    step.next.make(step.world.one<EffectConfigData>().YaoHuYiHuoBoomEntity, Transform{place, fire.scale},
        EffectDeletData{5}, meltingBurstOf(fire));
}

static void flyFires(Step& step) {
    step.world.each([&](Entity self, SkillYHYHComponentData& fire, Transform& place, const Triggers& contacts) {
        if (!fire.bMove) {
            if (!leaves(fire, step.dt)) return;
            // The hero may have walked on during the wait, so the start is his position now, not
            // at the cast.
            place = {playerAttribute.pos, 0.1f};
            fire.canRadius = 0.1f;
            return;
        }
        circle(fire, place, playerAttribute.pos, fire.canRadius, step.dt);
        // A speed of 500 widens the radius by one unit a second, since 500 * 0.002 is 1; the next
        // line stops it at 3 for a scale of 1.5.
        const float wider = fire.canRadius + fire.speed * 0.002f * step.dt;
        fire.canRadius = wider < 2 * fire.scale ? wider : 2 * fire.scale;
        fire.liveTime -= step.dt;
        // An expired fire returns before hitAndBreak, so it deals no contact hit in its last step.
        if (fire.liveTime <= 0) {
            burstAtEnd(step, fire, place.position);
            return step.next.destroy(self);
        }
        grow(fire, place, step.dt);
        hitAndBreak(step, fire, contacts, eSkillType::YaoHuYiHuo, eEffectType::FengHuoLun,
            [&] { burstForHero(step, fire, fire.extraHeroId, fire.extraSkillId, place.position); });
    });
}

void addDemonFires(Schedule& schedule) {
    addCaster<SkillYaoHuYiHuoMo>(schedule, "CreateYaoHuYiHuoSystem", cast);
    addBullets<SkillYHYHComponentData>(schedule, "SkillYHYHSystem", flyFires);
}
