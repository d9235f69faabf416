/*
 * Works three kinds of effect: explosions find their victims by distance, fires by contact, and a
 * force sets a body's velocity once. Explosions and fires describe the blow with hitOf and queue
 * it on the victim through step.next, so nothing here lowers health itself. blastAround takes the
 * place as an argument and leaves the explosion's own timer alone, which blastAll keeps through
 * strikes.
 */
#include "battle/skills/skill.h"

// The damage comes from damageInfo; the plain damage field of an area is not read here.
template<class Area> static SkillHitData hitOf(const Area& area) {
    return {.damageBuff = area.buffId,
        .damageBuffPer = area.buffPer,
        .skillDamageInfo = area.damageInfo,
        .skillType = area.skillType,
        .skillRepulseDistance = area.repulse_distance};
}

void blastAround(Step& step, const SkillBoomComponentData& boom, Vec3 place) {
    const SkillHitData whole = hitOf(boom);
    SkillHitData half = whole;
    half.skillDamageInfo.damage /= 2;
    half.skillDamageInfo.bossDamage /= 2;
    step.world.each([&](const MonsterData& monster) {
        const float away = distance(place, monster.pos);
        if (away > boom.explodeRange) return;
        // With a range of 4, a monster at 2 still takes the whole blow, one at 3 takes half, and
        // one at exactly 4 is still hit.
        const bool isOuter = boom.explosionDecay && away > boom.explodeRange * 0.5f;
        step.next.add(monster.monsterEntity, isOuter ? half : whole);
    });
}

// Without monsters, explosions stand still.
static void blastAll(Step& step) {
    if (!step.world.count<MonsterData>()) return;
    step.world.each([&](Entity self, SkillBoomComponentData& boom, const Transform& place) {
        if (boom.strikes(step.dt)) blastAround(step, boom, place.position);
        if (boom.isDestroy) step.next.destroy(self);
    });
}

void SkillTrapComponentData::spread(Transform& place, float dt) {
    // At scale 1 and speed 50 it gains 0.5 a second and is full-grown at 2. The limit is tested
    // before growing, so one step may overshoot it and the next sets it back.
    if (isBig) place.scale = place.scale >= 2 * scale ? 2 * scale : place.scale + dt * speed / 100;
    if (isFollowPlay)
        place.position += unit(playerAttribute.pos - place.position) * (playerAttribute.MoveSpeed / 10 * dt);
}

static void burn(Step& step) {
    step.world.each([&](Entity self, SkillTrapComponentData& fire, Transform& place, const Triggers& contacts) {
        fire.spread(place, step.dt);
        expires(step, self, fire.liveTime);
        fire.timer += step.dt;
        const bool isPulse = fire.timer >= fire.interval;
        // isPulse has kept the answer for the contacts below. Those who have just stepped in are
        // hit without waiting for it.
        if (isPulse) fire.timer = 0;
        for (const Contact& contact : contacts)
            if (contact.state == Contact::Enter || (isPulse && contact.state == Contact::Stay))
                step.next.add(contact.other, hitOf(fire));
    });
}

static void push(Step& step) {
    step.world.each([&](Entity self, const ApplyForceComponentData& push, Motion& motion) {
        motion.velocity = push.Force;
        // Without this the velocity would be set anew in every step and the body could not slow
        // down.
        step.next.remove<ApplyForceComponentData>(self);
    });
}

void addAreas(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "SkillBoomSystem", blastAll).needs<SkillBoomComponentData, PlayerData>();
    schedule.add(Schedule::Physics, "SkillTrapSystem", burn).needs<SkillTrapComponentData, PlayerData>();
    schedule.add(Schedule::Simulation, "ApplyForceSystem", push).needs<ApplyForceComponentData, PlayerData>();
}
