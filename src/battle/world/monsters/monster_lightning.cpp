/*
 * Times two kinds of strike that both end in a blast. Lightning waits, shows its circle, waits
 * again and is removed as it strikes. Sky fire blasts as soon as its delay is over, and its entity
 * then stays for liveTime. In both, bMove separates the first wait from what follows.
 */
#include "battle/world/battle_world.h"
#include "battle/world/monsters/monster_acts.h"

// Strikes from above. A circle warns first.

static void strikeLightning(Step& step) {
    step.world.each([&](Entity self, Transform& place, MonsterShanDianData& strike) {
        const EcsMonsterSkill& skill = strike.ecsMonsterSkill;
        if (!strike.bMove) {
            strike.delayTime -= step.dt;
            if (strike.delayTime > 0) return;
            strike.bMove = true;
            place.scale = strike.waringRange;
            // The hero's place is taken once, when the circle appears, so there is waringTime left
            // to step out of it.
            if (skill.bullet_canTrack == 1) place.position = playerAttribute.pos;
            return;
        }
        strike.waringTime -= step.dt;
        if (strike.waringTime > 0) return;
        blast(step.next,
            {skill.bullet_res, place.position, strike.explodeRange, strength(skill.atkRate, strike.damage),
                skill.bullet_damageTimes, strike.liveTime, strike.hurtDelayTime});
        step.next.destroy(self);
    });
}

// Fire from the sky falls once and burns on for a while.
static void dropSkyFire(Step& step) {
    step.world.each([&](Entity self, const Transform& place, MonsterTianHuoData& fire) {
        // Only the time after the fall counts here: with delayTime 1 and liveTime 3 it blasts
        // after about 1 and is gone after about 4. This branch also keeps the blast from being
        // repeated.
        if (fire.bMove) {
            fire.liveTime -= step.dt;
            if (fire.liveTime <= 0) step.next.destroy(self);
            return;
        }
        fire.delayTime -= step.dt;
        if (fire.delayTime > 0) return;
        fire.bMove = true;
        // Lets clearBullets remove the burning fire when a boss ends.
        step.next.add(self, WaitDestroyTag{});
        const EcsMonsterSkill& skill = fire.ecsMonsterSkill;
        blast(step.next,
            {skill.bullet_res, place.position, fire.explodeRange, strength(skill.atkRate, fire.damage),
                skill.bullet_damageTimes});
    });
}

void addMonsterLightning(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_ShanDian", strikeLightning)
        .needs<PlayerData, MonsterShanDianData>();
    schedule.add(Schedule::Simulation, "MonsterSkillSystem_TianHuo", dropSkyFire)
        .needs<PlayerData, MonsterTianHuoData>();
}
