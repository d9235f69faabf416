/*
 * Applies bleeding, slowing, rooting and attraction to the monsters that carry the matching
 * component. When one ends, its loop clears the flag in MonsterData and removes the component,
 * along with the effect entity if the buff has one. Rooting and attraction both write buffUnmove
 * and unmoveTime, so the end of an attraction has to respect a root that is still running.
 */
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/hero/hero.h"
#include "battle/world/requests.h"
#include "battle/world/shared_data.h"
#include "engine/world/schedule.h"

// What skills leave on small monsters for a while. A buff ends by itself; the next hit may bring it again.

static constexpr float looseDamping = 20, rootedDamping = 1000;

static void killByBleeding(Step& step, Entity self, MonsterData& monster, eSkillType skill) {
    // Set in the same step, so that the kill is not reported again while hit points stay at or
    // below zero.
    monster.isDie = true;
    step.next.add(self, MonsterDieData{});
    reportKill(step.next, monster, skill);
}

static void bleed(Step& step) {
    step.world.each([&](Entity self, BleedBuffData& buff, MonsterData& monster) {
        buff.liveTime -= step.dt;
        // The end is tested first, so a bite that falls due in the last step is not dealt.
        if (buff.liveTime <= 0) {
            monster.bleedBuff = false;
            step.next.destroy(buff.effectEntity);
            return step.next.remove<BleedBuffData>(self);
        }
        buff.curIntervalTime -= step.dt;
        if (buff.curIntervalTime > 0) return;
        buff.curIntervalTime = buff.intervalTime;
        // A quarter of 90 is 22.5 and costs 22; a quarter of 3 is cut to 0 and raised to 1, so
        // each bite costs something.
        const int share = truncated(buff.damagePercentage * float(monster.maxHP));
        const int damage = share > 1 ? share : 1;
        monster.hp -= damage;
        showDamageText(step.next, monster.pos, eDamageType::Common, damage);
        if (monster.hp <= 0 && !monster.isDie) killByBleeding(step, self, monster, buff.skillType);
    });
}

static void slowDown(Step& step) {
    step.world.each([&](Entity self, ModerateBuffData& buff, MonsterData& monster) {
        // Near zero means not yet noted. The speed must be kept before the first slowing, since
        // each step works from it: 2 slowed by 0.3 stays 1.4 and does not shrink further.
        if (buff.originalVal < 0.001f) buff.originalVal = monster.moveSpeed;
        buff.liveTime -= step.dt;
        if (buff.liveTime > 0) {
            monster.moveSpeed = buff.originalVal * (1 - buff.valPercentage);
            return;
        }
        monster.moderateBuff = false;
        monster.moveSpeed = buff.originalVal;
        step.next.destroy(buff.effectEntity);
        step.next.remove<ModerateBuffData>(self);
    });
}

// Neither its feet nor other monsters move who is rooted.
static void root(Step& step) {
    step.world.each(
        [&](Entity self, ImmovableBuffData& buff, MonsterData& monster, RoleAnimationData& animation, Body* body) {
            if (monster.isDie) return; // it falls like any other
            buff.liveTime -= step.dt;
            const bool isHeld = buff.liveTime > 0;
            monster.unmoveTime = isHeld ? 1 : 0;
            // Already rooted: damping, pause and buffUnmove were set in an earlier step. Only
            // unmoveTime, above, is renewed each time.
            if (isHeld && animation.pause) return;
            // A monster without a body is rooted all the same, by the flags alone.
            if (body) body->damping = isHeld ? rootedDamping : looseDamping;
            monster.buffUnmove = animation.pause = isHeld;
            if (isHeld) return;
            monster.fixationBuff = false;
            step.next.destroy(buff.effectEntity);
            step.next.remove<ImmovableBuffData>(self);
        });
}

static void endAttraction(Step& step, Entity self, MonsterData& monster) {
    monster.attractBuff = false;
    step.next.remove<AttractBuffData>(self);
    // root would not set buffUnmove again while the animation is paused, so clearing it here would
    // let a rooted monster go early.
    if (monster.fixationBuff) return; // its roots hold on
    monster.buffUnmove = false;
    monster.unmoveTime = 0;
}

// Pulled towards each bullet that attracts: most at the edge of its reach, ever less close to it.
static void attract(Step& step) {
    Buffer<Vec3> bullets;
    // Collected first, so that each monster can be held against all the bullets.
    step.world.each([&](const AttractTag&, const Transform& place) { bullets.add(place.position); });
    step.world.each([&](Entity self, const AttractBuffData& buff, Transform& place, MonsterData& monster) {
        if (monster.isDie) return;
        // The test for a tiny range also keeps the division below from running into zero.
        if (bullets.empty() || buff.attractRange < 0.01f) return endAttraction(step, self, monster);
        for (const Vec3 bullet : bullets) {
            const float away = distance(place.position, bullet);
            if (away > buff.attractRange) {
                endAttraction(step, self, monster);
                continue;
            }
            const Vec3 way = unit(bullet - place.position);
            // With speed 4, range 5 and a bullet 2.5 away, a step of 0.02 s moves it 4 * 0.5 *
            // 0.02 = 0.04.
            const float pull = buff.attractSpeed * (away / buff.attractRange) * step.dt;
            place.position = {place.position.x + way.x * pull, place.position.y + way.y * pull, 0};
            monster.pos = place.position;
            // Renewed in each step of the pull and set back to zero by endAttraction.
            monster.unmoveTime = 1;
        }
    });
}

void addMonsterBuffs(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "BleedBuffSystem", bleed).after("SkillHitSystem").needs<BleedBuffData>();
    schedule.add(Schedule::Simulation, "ModerateBuffSystem", slowDown)
        .after("SkillHitSystem")
        .needs<ModerateBuffData>();
    schedule.add(Schedule::Simulation, "ImmovableBuffSystem", root)
        .after("SkillHitSystem")
        .needs<ImmovableBuffData, MonsterData>();
    // Coming after MonsterMoveSystem, the position and unmoveTime written here are the later word
    // of the two in a step.
    schedule.add(Schedule::Simulation, "AttractBuffSystem", attract)
        .after("SkillHitSystem")
        .after("MonsterMoveSystem")
        .needs<AttractBuffData>();
}
