/*
 * Steers two kinds of homing bullets through phases chosen by longUpTime, the seconds since the
 * sword left. A common sword flies straight until 0.1, curves until 1 and hunts afterwards. A
 * super sword winds out until 0.5, heads for the hero until 1, aims until 1.5 and then attacks
 * what lies ahead. The phases hand targetData on: one step may set it, and a later one steers by
 * it.
 */
#include "battle/skills/skill.h"

// Flying swords dart out anywhere, curve onto a monster and hunt from one to the next until their hits are used up.
// Super swords leave as a ring that winds outwards, swings back to the hero and then strikes; hits never use them up.

namespace {

struct SkillFeiJianComponentData : StabbingBullet {
    // Counts down in spite of its name: a new target found by findTarget sets it to 0.15, and hunt
    // lowers it to 0 while look fails.
    float timeSinceLastSwitch = 0;
};
struct SkillFeiJianSuperComponentData : DartingBullet {
    Target targetData;
};

}

static constexpr float turning = 500; // degrees a second
static constexpr float superTurning = 300;
static constexpr float targetSwitchCooldown = 0.15f; // seconds until a better target may take the place of a dead one

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillFeiJianMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet sword = bulletOf(skill, i, slot.playerId, random);
            if (!isSuper(skill)) {
                release(step, templates.FeiJianEntity, SkillFeiJianComponentData{{{sword}}});
                continue;
            }
            sword.angle = float(i) * 360 / float(skill.bullet_num);
            release(step, templates.FeiJianSuperEntity, SkillFeiJianSuperComponentData{{sword}});
        }
    });
}

static void curve(Step& step, SkillFeiJianComponentData& sword, Transform& place) {
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    // Steers by the position noted when the target was taken, as look isn't called before hunt.
    // Without an existing target the sword takes the nearest monster now and turns towards it from
    // the next step on.
    if (step.world.exists(sword.targetData.entity)) {
        sword.moveDir = turnTo(place, sword.targetData.pos, turning * step.dt);
        brake(sword, step.dt);
    } else if (near.entity) {
        sword.targetData = {near.entity, near.monsterData.pos};
    }
    advance(sword, place, sword.cunSpeed * step.dt);
}

// The nearest monster on the screen. While a dead one's place is remembered, only a clearly nearer one is worth a turn.
static void findTarget(Step& step, SkillFeiJianComponentData& sword, Vec3 place) {
    const auto& screen = step.world.one<MainCameraData>();
    const MonsterData* best = nullptr;
    step.world.each([&](Entity self, const MonsterData& monster) {
        if (monster.monsterType == hiddenKind || self == sword.lastTargetData.entity || !screen.InScreen(monster.pos))
            return;
        if (!best || distance(place, monster.pos) < distance(place, best->pos)) best = &monster;
    });
    if (!best) return;
    // With the remembered place 2 away, a monster at 1.9 fails, as 2.1 is not below 2, while one
    // at 1.7 passes. Without a remembered entity the next line skips both tests and the best is
    // taken at once.
    const bool isNearer = distance(place, best->pos) + 0.2f < distance(place, sword.targetData.pos);
    if (sword.targetData.entity && (!isNearer || sword.timeSinceLastSwitch > 0)) return;
    sword.targetData = Target::of(*best);
    sword.timeSinceLastSwitch = targetSwitchCooldown;
}

static void hunt(Step& step, SkillFeiJianComponentData& sword, Transform& place) {
    const float way = sword.speed * step.dt;
    if (sword.targetData.look(step.world)) {
        sword.moveDir = turnTo(place, sword.targetData.pos);
        // Within 0.1 the sword holds its place, or it would dart past the target and back step
        // after step.
        if (distance(place.position, sword.targetData.pos) > 0.1f) advance(sword, place, way);
        return;
    }
    sword.timeSinceLastSwitch = sword.timeSinceLastSwitch > step.dt ? sword.timeSinceLastSwitch - step.dt : 0;
    findTarget(step, sword, place.position);
    if (step.world.exists(sword.targetData.entity))
        sword.moveDir = turnTo(place, sword.targetData.pos, turning * step.dt);
    advance(sword, place, way);
}

static void flySwords(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, SkillFeiJianComponentData& sword, Transform& place, const Triggers& contacts) {
        if (!sword.bMove && !dartsOut(sword, place, random, step.dt)) return;
        sword.longUpTime += step.dt;
        if (expires(step, self, sword.liveTime)) return;
        if (sword.longUpTime <= 0.1f)
            advance(sword, place, sword.speed * step.dt);
        else if (sword.longUpTime <= 1)
            curve(step, sword, place);
        else
            hunt(step, sword, place);
        // findTarget leaves out the entity recorded here, so its next search turns to another
        // monster.
        stab(step, sword, contacts, [&] { sword.lastTargetData = sword.targetData; });
        if (sword.bullet_damageTimes <= 0) step.next.destroy(self);
    });
}

// The last one in sight that lies ahead, within so many degrees.
static void lockOn(Step& step, SkillFeiJianSuperComponentData& sword, const Transform& place, float degrees) {
    const Vec3 ahead = place.rotation.right();
    const float least = cosine(degrees * degreesToRadians);
    step.world.each([&](const MonsterData& monster) {
        const Vec3 way = monster.pos - place.position;
        // Comparing with cosine times length spares a division and lets a monster on the very same
        // spot pass, 0 against 0. With ahead at (1, 0) and 30 degrees, a way of (3, 1) passes with
        // 3 against about 2.74, and (1, 1) fails with 1 against about 1.41 * 0.87 = 1.22.
        if (dot(ahead, way) >= least * length(way)) sword.targetData = Target::of(monster);
    });
}

static void aimAhead(Step& step, SkillFeiJianSuperComponentData& sword, Transform& place) {
    if (step.world.exists(sword.targetData.entity)) {
        sword.moveDir = turnTo(place, sword.targetData.pos, superTurning * step.dt);
        brake(sword, step.dt);
    } else {
        lockOn(step, sword, place, 30);
    }
    advance(sword, place, sword.cunSpeed * step.dt);
}

static void attack(Step& step, SkillFeiJianSuperComponentData& sword, Transform& place) {
    const float way = sword.speed * step.dt;
    // The cone is narrower than in aimAhead, 20 degrees to either side instead of 30, and this
    // step still flies straight; a monster locked now is steered at from the next one.
    if (!sword.targetData.look(step.world)) {
        advance(sword, place, way);
        return lockOn(step, sword, place, 20);
    }
    sword.moveDir = turnTo(place, sword.targetData.pos, superTurning * step.dt);
    if (distance(place.position, sword.targetData.pos) > 0.1f) advance(sword, place, way);
}

static void flySuperSwords(Step& step) {
    step.world.each(
        [&](Entity self, SkillFeiJianSuperComponentData& sword, Transform& place, const Triggers& contacts) {
            if (!sword.bMove) {
                if (!appears(sword, place, step.dt)) return;
                // The homeward and aiming phases move by cunSpeed, so it needs its start value
                // here; attack uses the full speed again.
                sword.cunSpeed = sword.speed;
            }
            sword.longUpTime += step.dt;
            if (expires(step, self, sword.liveTime)) return;
            if (sword.longUpTime <= 0.5f) {
                windOut(sword, place, 0, step.dt);
            } else if (sword.longUpTime <= 1) {
                sword.moveDir = turnTo(place, playerAttribute.pos, superTurning * step.dt);
                advance(sword, place, sword.cunSpeed * step.dt);
            } else if (sword.longUpTime <= 1.5f) {
                aimAhead(step, sword, place);
            } else {
                attack(step, sword, place);
            }
            eachEntered(step, contacts, [&](Entity other) {
                step.next.add(other, hitOf(sword, eSkillType::Feijian));
                // Only in the last phase does a hit drop the target, so that attack can look for
                // another one ahead; earlier contacts leave the lock from aimAhead alone.
                if (sword.longUpTime > 1.5f) sword.targetData = {};
            });
        });
}

void addFlyingSwords(Schedule& schedule) {
    addCaster<SkillFeiJianMo>(schedule, "CreateFeiJianSystem", cast);
    addBullets<SkillFeiJianComponentData>(schedule, "SkillFeiJianSystem", flySwords).needs<MainCameraData>();
    addBullets<SkillFeiJianSuperComponentData>(schedule, "SkillFeijianSuperSystem", flySuperSwords)
        .needs<MainCameraData>();
}
