/*
 * Moves four kinds of storm that share one base record and wear the hero down. cast releases plain
 * or super ones, and each system first asks isOut, which handles the wait and sets the first
 * heading. From then on runStorms goes from one noted place of the hero to the next, while runOn
 * serves the small and the super ones. Small storms and sand are not cast: leave makes them from a
 * copy of the storm they come from.
 */
#include "battle/mirror/mirror.h"

// Sandstorms run to where the hero stood, then to where it stands now. Strong ones split off a small storm with their
// first hit; super ones run straight on and leave sand on the ground when they are spent.

namespace {

struct PvpLSMTComponentData : PacedBullet {
    // Read by runStorms alone; the other kinds carry it along without using it.
    Vec3 targetPoint;
};
// The derived kinds add no fields. Being types of their own lets each system pick out its own
// storms, and the common base lets one be made from another's values.
struct PvpLSMTXiaoComponentData : PvpLSMTComponentData {}; // a small one
struct PvpLSMTSuperComponentData : PvpLSMTComponentData {};
struct PvpLSMTSuper2ComponentData : PvpLSMTComponentData {}; // sand on the ground

}

static constexpr int splitsFrom = 4; // stars
static constexpr float sandTime = 6; // seconds

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpSkillLiuShaManTianMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            // The inner braces fill the bullet part; targetPoint stays at zero until isOut sets
            // it.
            const PvpLSMTComponentData storm{{cast.bullet(i)}};
            if (isSuper(cast.skill))
                cast.release(templates.LiuShaManTianSuperEntity, PvpLSMTSuperComponentData{storm});
            else
                cast.release(templates.LiuShaManTianEntity, storm);
        }
    });
}

// A storm that stands on the hero keeps its way.
static void headForHero(SkillBullet& storm, Vec3 place) {
    const Vec3 way = unit(playerAttribute.pos - place);
    if (way != Vec3{}) storm.moveDir = way;
}

// True while it is there; in the tick in which it comes it does nothing else.
static bool isOut(PvpLSMTComponentData& storm, Transform& place, float dt) {
    if (storm.bMove) return true;
    if (!appears(storm, place, dt)) return false;
    // A way to go in case the storm comes out exactly on the hero, where headForHero leaves
    // moveDir as it is.
    storm.moveDir = {1, 0, 0};
    // Its own starting point stands in as the first target. runStorms puts the hero's place there
    // once it finds the storm within touch of it.
    storm.targetPoint = storm.createPos;
    headForHero(storm, place.position);
    return false;
}

// What a storm leaves goes on from where it is.
template<class Storm> static void leave(Step& step, Entity original, Storm left, Vec3 place) {
    // The copy still holds the state of a storm in full run. Clearing bMove sends it through isOut
    // again, and clearing the count lets its own hits be counted from the start. It is passed by
    // value, so the storm it came from is unchanged.
    left.bMove = false;
    left.createPos = place;
    left.lastExplodeTime = 0;
    left.bullet_damageCount = 0;
    makeHostile(step, original, Transform{place, 0}, left);
}

static void split(Step& step, const PvpLSMTComponentData& storm, Vec3 place) {
    PvpLSMTXiaoComponentData small{storm};
    // The fraction is cut off: a damage of 101 gives 30. The time is half of what the storm has
    // left at the moment of the hit, not half of its full time.
    small.damage = truncated(float(storm.damage) * 0.3f);
    small.liveTime *= 0.5f;
    leave(step, step.world.one<SkillConfigData>().LiuShaManTianXiaoEntity, small, place);
}

static void runStorms(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().ZhanLongJueBoomEntity;
    step.world.each([&](Entity self, PvpLSMTComponentData& storm, Transform& place) {
        if (!isOut(storm, place, step.dt)) return;
        advance(storm, place, storm.speed * step.dt);
        // The heading changes just on arrival, so between two targets the storm runs straight and
        // the hero can step aside. Heading and target are set together from the same place of the
        // hero, so that the one leads to the other.
        if (distance(place.position, storm.targetPoint) <= touch) {
            headForHero(storm, place.position);
            storm.targetPoint = playerAttribute.pos;
        }
        if (expires(step, self, storm.liveTime)) return;
        // The count is 1 just after the first hit, so later hits split nothing off. A storm of
        // level 3 does not split, one of level 4 does.
        if (wearHeroDown(step, storm, place, effect) && storm.bullet_damageCount == 1 && storm.skillLV >= splitsFrom)
            split(step, storm, place.position);
    });
}

static void runOn(SkillBullet& storm, Transform& place, float dt) {
    advance(storm, place, storm.speed * dt);
    // Unlike a plain storm it has no target: it turns to the hero while it is near him and
    // otherwise keeps straight on.
    if (isNearHero(place.position, 0.2f)) headForHero(storm, place.position);
}

static void runSmallStorms(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().ZhanLongJueBoomEntity;
    step.world.each([&](Entity self, PvpLSMTXiaoComponentData& storm, Transform& place) {
        if (!isOut(storm, place, step.dt)) return;
        runOn(storm, place, step.dt);
        if (!expires(step, self, storm.liveTime)) wearHeroDown(step, storm, place, effect);
    });
}

static void runSuperStorms(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    step.world.each([&](Entity self, PvpLSMTSuperComponentData& storm, Transform& place) {
        if (!isOut(storm, place, step.dt)) return;
        // Asked before the storm moves, so the sand lies where the last tick left it and the spent
        // storm strikes no more. The sand keeps the storm's damage but needs a time of its own, as
        // the copied one has run out.
        if (expires(step, self, storm.liveTime)) {
            PvpLSMTSuper2ComponentData sand{storm};
            sand.liveTime = sandTime;
            return leave(step, step.world.one<SkillConfigData>().LiuShaManTianSuper2Entity, sand, place.position);
        }
        runOn(storm, place, step.dt);
        wearHeroDown(step, storm, place, effect);
    });
}

static void layInWait(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    step.world.each([&](Entity self, PvpLSMTSuper2ComponentData& sand, Transform& place) {
        if (!isOut(sand, place, step.dt)) return;
        // The result is not asked for, so sand can still wound in its last tick, which the storms
        // do not. It is not advanced either and lies where it was left.
        expires(step, self, sand.liveTime);
        wearHeroDown(step, sand, place, effect);
    });
}

void addMirrorSandstorms(Schedule& schedule) {
    addMirrorCaster<PvpSkillLiuShaManTianMo>(schedule, "CreatePvpLiuShaManTianSystem", cast);
    addBullets<PvpLSMTComponentData>(schedule, "PvpLiuShaManTianSystem", runStorms);
    addBullets<PvpLSMTXiaoComponentData>(schedule, "PvpLiuShaManTianXiaoSystem", runSmallStorms);
    addBullets<PvpLSMTSuperComponentData>(schedule, "PvpLiuShaManTianSuperSystem", runSuperStorms);
    addBullets<PvpLSMTSuper2ComponentData>(schedule, "PvpLiuShaManTianSuper2System", layInWait);
}
