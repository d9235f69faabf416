/*
 * Casts storms, moves them from monster to monster and turns their contacts into hits. `cast`
 * makes each one as a parked bullet, plain or super; `isOut` later lets it appear with a first
 * target, and from the next tick on `chase` moves it and `wearDown` queues its hits. The four data
 * types share one layout, and the type decides which system runs a bullet. What a storm leaves
 * behind is a changed copy of its data, which goes through `isOut` again like a new bullet.
 */
#include "battle/skills/skill.h"

// Sandstorms run to where a monster stood, then to the next, and wear down all whom they pass. Strong ones split off a
// small storm with their first hit; super ones leave sand on the ground when they are spent.

namespace {

struct LSMTComponentData : SkillBullet {
    Target targetMonsterData; // where it stood when it was chosen
    // Seconds since the last pulse, and how long `wearDown` waits between two pulses.
    float timer = 0, hitBoxDelay = 0;
};
// These types add no fields. They only keep the kinds apart for their systems, so a copy must have
// the right type before it is made into an entity.
struct LSMTXiaoComponentData : LSMTComponentData {}; // a small one
struct LSMTSuperComponentData : LSMTComponentData {};
struct LSMTSuper2ComponentData : LSMTComponentData {}; // sand on the ground

}

static constexpr int splitsFrom = 4; // stars
static constexpr float sandTime = 6; // seconds

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillLiuShaManTianMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            LSMTComponentData storm{bulletOf(skill, i, slot.playerId, random)};
            storm.hitBoxDelay = skill.hitBoxDelay;
            // `release` stores the bullet under its static type, so the two branches lead to
            // different systems.
            if (isSuper(skill))
                release(step, templates.LiuShaManTianSuperEntity, LSMTSuperComponentData{storm});
            else
                release(step, templates.LiuShaManTianEntity, storm);
        }
    });
}

// True while it is there; in the tick in which it comes it does nothing else.
static bool isOut(Step& step, LSMTComponentData& storm, Transform& place) {
    if (storm.bMove) return true;
    if (!appears(storm, place, step.dt)) return false;
    // Used while no monster is near: `chase` steers only towards a target with an entity, so
    // without one the storm runs to the right.
    storm.moveDir = {1, 0, 0};
    const sNearPositionInfo& near = playerAttribute.nearMonsterInfo;
    storm.targetMonsterData = {near.entity, near.monsterData.pos};
    return false;
}

static void headFor(LSMTComponentData& storm, Vec3 place) {
    const Vec3 way = unit(storm.targetMonsterData.pos - place);
    // Exactly on the spot there is no direction to take; the old one is kept so that the storm
    // does not stand still.
    if (way != Vec3{}) storm.moveDir = way;
}

static void chase(Step& step, LSMTComponentData& storm, Transform& place) {
    Target& target = storm.targetMonsterData;
    if (target.entity) headFor(storm, place.position);
    place.position += storm.moveDir * (storm.speed * step.dt);
    if (distance(place.position, target.pos) > 0.2f || step.world.count<MonsterData>() < 2) return;
    // At least two monsters were counted above, so the draw does not give null.
    const MonsterData* next = anyMonster(step.world, step.world.one<Random>());
    if (next->monsterEntity == target.entity || !step.world.one<MainCameraData>().InScreen(next->pos)) return;
    target = Target::of(*next);
    headFor(storm, place.position);
}

// What a storm leaves goes on from where it is.
static void leave(Step& step, Entity original, const auto& storm, Vec3 place) {
    auto left = storm;
    // Sends the copy through `isOut` again, and makes `appears` put it at `createPos` instead of
    // at the hero. Its delay has already run out, so it appears in the first tick in which its
    // system runs it.
    left.bMove = left.leavesHero = false;
    left.createPos = place;
    left.timer = 0;
    left.bullet_damageCount = 0;
    step.next.make(original, Transform{place, 0}, left);
}

static void split(Step& step, const LSMTComponentData& storm, Vec3 place) {
    LSMTXiaoComponentData small{storm};
    small.damage = 0;
    // Hits take their damage from `damageInfo`, so this share is what the small storm deals.
    small.damageInfo = shareOf(storm.damageInfo, 0.3f);
    // Half of the time left, not of the whole life: with 4 seconds to go, the small one gets 2.
    small.liveTime *= 0.5f;
    leave(step, step.world.one<SkillConfigData>().LiuShaManTianXiaoEntity, small, place);
}

// Hits who comes in, and from time to time all who are inside. Attractions pull towards the storm.
static void wearDown(Step& step, Entity self, LSMTComponentData& storm, const Triggers& contacts, auto&& onEntered) {
    storm.timer += step.dt;
    const bool isPulse = storm.timer >= storm.hitBoxDelay;
    // The surplus is dropped. With a delay of 0.5 and ticks of 0.2 seconds, pulses come every 0.6
    // seconds.
    if (isPulse) storm.timer = 0;
    SkillHitData hit = hitOf(storm, eSkillType::LiuShaManTian);
    hit.skillEntity = self;
    hit.buffScale = storm.scale;
    for (const Contact& contact : contacts) {
        const bool isNew = contact.state == Contact::Enter;
        if (!isNew && !(isPulse && contact.state == Contact::Stay)) continue;
        // Skipped before the count, so touching another skill does not use up the first hit.
        if (step.world.has<Triggers>(contact.other)) continue;
        ++storm.bullet_damageCount;
        step.next.add(contact.other, hit);
        if (isNew) onEntered();
    }
}

static void wearDownAndSplit(
    Step& step, Entity self, LSMTComponentData& storm, const Transform& place, const Triggers& contacts) {
    wearDown(step, self, storm, contacts, [&] {
        // The hit is already counted here. When two monsters enter in the same tick, the second
        // makes the count 2, so there is one split at most.
        if (storm.bullet_damageCount == 1 && storm.skillLV >= splitsFrom) split(step, storm, place.position);
    });
}

static void runStorms(Step& step) {
    step.world.each([&](Entity self, LSMTComponentData& storm, Transform& place, const Triggers& contacts) {
        if (!isOut(step, storm, place)) return;
        chase(step, storm, place);
        // In its last tick a storm still moves but no longer hits.
        if (!expires(step, self, storm.liveTime)) wearDownAndSplit(step, self, storm, place, contacts);
    });
}

static void runSmallStorms(Step& step) {
    step.world.each([&](Entity self, LSMTXiaoComponentData& storm, Transform& place, const Triggers& contacts) {
        if (!isOut(step, storm, place)) return;
        chase(step, storm, place);
        if (!expires(step, self, storm.liveTime)) wearDown(step, self, storm, contacts, [] {});
    });
}

static void runSuperStorms(Step& step) {
    const Entity sand = step.world.one<SkillConfigData>().LiuShaManTianSuper2Entity;
    step.world.each([&](Entity self, LSMTSuperComponentData& storm, Transform& place, const Triggers& contacts) {
        if (!isOut(step, storm, place)) return;
        // Checked before the move, so the sand lies where the storm stood after its previous tick.
        if (expires(step, self, storm.liveTime)) {
            LSMTSuper2ComponentData left{storm};
            // The copied life is used up; without a new one the sand would go as soon as it had
            // appeared.
            left.liveTime = sandTime;
            return leave(step, sand, left, place.position);
        }
        chase(step, storm, place);
        wearDownAndSplit(step, self, storm, place, contacts);
    });
}

static void layInWait(Step& step) {
    step.world.each([&](Entity self, LSMTSuper2ComponentData& sand, Transform& place, const Triggers& contacts) {
        if (!isOut(step, sand, place)) return;
        // The result is not used: the sand still hits in its last tick. It is not passed to
        // `chase` either, so it stays where it was left.
        expires(step, self, sand.liveTime);
        wearDown(step, self, sand, contacts, [] {});
    });
}

void addSandstorms(Schedule& schedule) {
    addCaster<SkillLiuShaManTianMo>(schedule, "CreateLiuShaManTianSystem", cast);
    addBullets<LSMTComponentData>(schedule, "LiuShaManTianSystem", runStorms);
    addBullets<LSMTXiaoComponentData>(schedule, "LiuShaManTianXiaoSystem", runSmallStorms);
    addBullets<LSMTSuperComponentData>(schedule, "LiuShaManTianSuperSystem", runSuperStorms);
    addBullets<LSMTSuper2ComponentData>(schedule, "LiuShaManTianSuper2System", layInWait);
}
