#include "battle/skills/skill.h"
#include "core/log_helper.h"

// Cudgels shoot out anywhere, turn and chase one monster after the other. When its time is over, a common one rises
// above its last victim and comes down: three blasts follow, each wider than the last. Super ones chase longer, but end
// when their hits are used up.

namespace {

struct SkillNewJGBSuperComponentData : StabbingBullet {};
struct SkillNewJGBComponentData : SkillNewJGBSuperComponentData {
    bool isMoveToTarget = false, isSmashPreparing = false;
    Vec3 offsetTargetPos, smashTargetPos;
};

struct SkillNewJGBBoomComponentData {
    SkillBoomComponentData blast;
    int LV = 1;
    float explodeElapsed = 0;
    bool hasStruck = false, hasSpread = false;
};

}

static constexpr float burstTime = 0.1f;                   // seconds of the first dash
static constexpr float turning = 1000, superTurning = 500; // degrees a second

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillNewJGBMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            const SkillNewJGBSuperComponentData cudgel{{{bulletOf(skill, i, slot.playerId, random)}}};
            if (isSuper(skill))
                release(step, templates.NewJinGuBangSuperEntity, cudgel);
            else
                release(step, templates.NewJinGuBangEntity, SkillNewJGBComponentData{cudgel});
        }
    });
}

static void follow(SkillBullet& cudgel, Transform& place, Vec3 point, float most, float way) {
    cudgel.moveDir = turnTo(place, point, most);
    if (distance(place.position, point) > 0.1f) advance(cudgel, place, way);
}

// Turns towards the remembered place of its target, or takes the one nearest to the hero. False when there is none.
static bool orbit(Step& step, SkillNewJGBSuperComponentData& cudgel, Transform& place, float most) {
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    if (step.world.exists(cudgel.targetData.entity)) {
        cudgel.moveDir = turnTo(place, cudgel.targetData.pos, most);
        brake(cudgel, step.dt);
        return true;
    }
    if (near.entity) cudgel.targetData = {near.entity, near.monsterData.pos};
    return bool(near.entity);
}

// The one on the screen that is nearest to the hero. It turns a little towards each that it considers.
static void findNewTarget(
    Step& step, SkillNewJGBSuperComponentData& cudgel, Transform& place, float most, Entity spared) {
    const auto& screen = step.world.one<MainCameraData>();
    float nearest = 1e30f;
    step.world.each([&](const MonsterData& monster) {
        const float away = distance(playerAttribute.pos, monster.pos);
        if (monster.monsterType == hiddenKind || monster.monsterEntity == spared || away >= nearest ||
            !screen.InScreen(monster.pos))
            return;
        nearest = away;
        cudgel.targetData = Target::of(monster);
        cudgel.moveDir = turnTo(place, monster.pos, most);
    });
}

// A hit without a target, as the second of one tick, does not make it forget whom it will come down on.
static void stabTouched(Step& step, SkillNewJGBComponentData& cudgel, const Triggers& contacts) {
    stab(step, cudgel, contacts, [&] {
        if (cudgel.targetData.entity) cudgel.lastTargetData = cudgel.targetData;
    });
}

static void chaseSuper(Step& step, SkillNewJGBSuperComponentData& cudgel, Transform& place) {
    const float way = cudgel.speed * step.dt;
    if (cudgel.targetData.look(step.world)) return follow(cudgel, place, cudgel.targetData.pos, 360, way);
    findNewTarget(step, cudgel, place, 360, cudgel.lastTargetData.entity);
    advance(cudgel, place, way);
}

static void flySuperCudgels(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each(
        [&](Entity self, SkillNewJGBSuperComponentData& cudgel, Transform& place, const Triggers& contacts) {
            if (!cudgel.bMove) {
                dartsOut(cudgel, place, random, step.dt);
                return;
            }
            cudgel.longUpTime += step.dt;
            if (expires(step, self, cudgel.liveTime)) return;
            if (cudgel.longUpTime <= burstTime) {
                advance(cudgel, place, cudgel.speed * step.dt);
            } else if (cudgel.longUpTime <= 1) {
                orbit(step, cudgel, place, superTurning * step.dt);
                advance(cudgel, place, cudgel.cunSpeed * step.dt);
            } else {
                chaseSuper(step, cudgel, place);
            }
            chaseSuper(step, cudgel, place); // it chases all the time, and in the end twice as fast
            stab(step, cudgel, contacts, [&] { cudgel.lastTargetData = cudgel.targetData; });
            if (cudgel.bullet_damageTimes <= 0) step.next.destroy(self);
        });
}

static void chase(Step& step, SkillNewJGBComponentData& cudgel, Transform& place, Random& random) {
    const float way = cudgel.speed * step.dt, most = turning * step.dt;
    if (cudgel.targetData.look(step.world)) return follow(cudgel, place, cudgel.targetData.pos, most, way);
    findNewTarget(step, cudgel, place, most, {});
    if (cudgel.targetData.entity) {
        cudgel.moveDir = turnTo(place, cudgel.targetData.pos, most);
    } else {
        const Vec3 home = playerAttribute.pos - place.position;
        cudgel.aim(length(home) < 0.01f ? anyAngle(random) : angleOf(home));
        place.rotation = aboutZ(cudgel.angle);
    }
    advance(cudgel, place, way);
}

static void hunt(
    Step& step, SkillNewJGBComponentData& cudgel, Transform& place, const Triggers& contacts, Random& random) {
    if (cudgel.longUpTime <= burstTime) return advance(cudgel, place, cudgel.speed * step.dt);
    if (cudgel.longUpTime <= 0.2f) {
        if (!orbit(step, cudgel, place, turning * step.dt)) {
            cudgel.aim(anyAngle(random));
            if (cudgel.cunSpeed < 0.5f) cudgel.cunSpeed = 0.5f;
        }
        return advance(cudgel, place, cudgel.cunSpeed * step.dt);
    }
    chase(step, cudgel, place, random);
    stabTouched(step, cudgel, contacts);
}

static void approach(Step& step, SkillNewJGBComponentData& cudgel, Transform& place, float near) {
    cudgel.moveDir = turnTo(place, cudgel.smashTargetPos, turning * step.dt);
    advance(cudgel, place, cudgel.speed * step.dt);
    cudgel.isMoveToTarget = distance(place.position, cudgel.smashTargetPos) >= near;
    cudgel.isSmashPreparing = !cudgel.isMoveToTarget;
    cudgel.offsetTargetPos = cudgel.smashTargetPos + Vec3{0, 5, 0};
}

static void explode(Step& step, const SkillNewJGBBoomComponentData& boom, Vec3 place) {
    const auto& templates = step.world.one<SkillConfigData>();
    const Entity originals[] = {
        templates.NewJinGuBang2Entity, templates.NewJinGuBang3Entity, templates.NewJinGuBang4Entity};
    static constexpr float ranges[] = {2, 3, 6};
    SkillNewJGBBoomComponentData next = boom;
    next.blast.explodeRange = ranges[boom.LV - 1];
    step.next.make(originals[boom.LV - 1], Transform{place}, EffectDeletData{10}, next);
}

// Rises and stands upright above its victim; then it comes down.
static void smash(
    Step& step, Entity self, SkillNewJGBComponentData& cudgel, Transform& place, const Triggers& contacts) {
    place.rotation = turned(place.rotation, aboutZ(90), turning * step.dt);
    place.position += (cudgel.offsetTargetPos - place.position) * 0.2f;
    stabTouched(step, cudgel, contacts);
    const float leaning = signedAngle(place.rotation.right(), {0, 1, 0});
    if (leaning >= 1 || leaning <= -1 || distance(place.position, cudgel.offsetTargetPos) >= 0.05f) return;
    SkillBoomComponentData blast = blastOf(cudgel, eSkillType::NewJinGuBang);
    blast.repulse_distance = 5;
    explode(step, {blast}, cudgel.smashTargetPos);
    step.next.destroy(self);
}

// On its last victim. One that has hit nobody takes the nearest monster, or the ground below it.
static void chooseSmashPlace(World& world, SkillNewJGBComponentData& cudgel, Vec3 place) {
    if (!cudgel.lastTargetData.entity) {
        const MonsterData* nearest = nearestMonsters(world, place).first;
        cudgel.lastTargetData = nearest ? Target::of(*nearest) : Target{{}, place};
    }
    cudgel.smashTargetPos = cudgel.lastTargetData.pos;
}

static void flyCudgels(Step& step) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Entity self, SkillNewJGBComponentData& cudgel, Transform& place, const Triggers& contacts) {
        if (!cudgel.bMove) {
            dartsOut(cudgel, place, random, step.dt);
            return;
        }
        if (cudgel.isMoveToTarget) {
            if (cudgel.lastTargetData.look(step.world)) cudgel.smashTargetPos = cudgel.lastTargetData.pos;
            return approach(step, cudgel, place, 1);
        }
        cudgel.liveTime -= step.dt;
        cudgel.longUpTime += step.dt;
        if (cudgel.liveTime > 0) return hunt(step, cudgel, place, contacts, random);
        LogHelper::Log("金箍棒生命周期结束");
        if (cudgel.isSmashPreparing) return smash(step, self, cudgel, place, contacts);
        chooseSmashPlace(step.world, cudgel, place.position);
        approach(step, cudgel, place, 0.1f);
        stabTouched(step, cudgel, contacts);
    });
}

static void strikeAround(Step& step, const SkillNewJGBBoomComponentData& boom, Vec3 place) {
    static constexpr float shakes[] = {0.05f, 0.08f, 0.11f};
    ShakeCameraSystem::shakeCameraInfo.shakeAmount = shakes[boom.LV - 1];
    ShakeCameraSystem::shakeCameraInfo.shakeDuration = 0.3f;
    blastAround(step, boom.blast, place);
}

static void spread(Step& step) {
    if (!step.world.count<MonsterData>()) return;
    step.world.each([&](SkillNewJGBBoomComponentData& boom, const Transform& place) {
        boom.explodeElapsed += step.dt;
        if (boom.explodeElapsed > 0.3f && !boom.hasStruck) {
            boom.hasStruck = true;
            strikeAround(step, boom, place.position);
        }
        if (boom.explodeElapsed <= 2 || boom.hasSpread || boom.LV == 3) return;
        boom.hasSpread = true;
        explode(step, {boom.blast, boom.LV + 1}, place.position);
    });
}

void addPhasedCudgels(Schedule& schedule) {
    addCaster<SkillNewJGBMo>(schedule, "CreateSkillNewJGBSystem", cast);
    addBullets<SkillNewJGBComponentData>(schedule, "SkillNewJGBSystem", flyCudgels).needs<MainCameraData>();
    addBullets<SkillNewJGBSuperComponentData>(schedule, "SkillNewJGBSuperSystem", flySuperCudgels)
        .needs<MainCameraData>();
    schedule.add(Schedule::Simulation, "SkillNewJGBBoomSystem", spread)
        .needs<SkillNewJGBBoomComponentData, PlayerData>();
}
