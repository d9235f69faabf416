/*
 * Sends out bullets that pick a monster once, on appearing, and turn at a limited rate towards the
 * position noted then. chooseTarget decides both the target and whether steer may correct the
 * course at all; without that lock a palm keeps its first direction. Contacts use up
 * bullet_damageTimes, and the palm goes when they or its time run out.
 */
#include "battle/skills/skill.h"

// Demon palms reach for the monster nearest to them. Those of the monk, to whom they belong, burst at every hit.

namespace {

struct MoZhangData : SkillBullet {
    Target targetMonsterData; // where it stood when the palm left
    bool isLockTarget = false;
    int extraHeroId = 0;
    Int6 extraSkillId;
};

}

static constexpr float turning = 50; // degrees a second

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillMoZhangMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            MoZhangData palm{bulletOf(skill, i, slot.playerId, random)};
            palm.extraHeroId = skill.extraHeroId;
            palm.extraSkillId = skill.extraSkillId;
            release(step, isSuper(skill) ? templates.MoZhangLV6Entity : templates.MoZhangEntity, palm);
        }
    });
}

// It steers only towards one that it has preferred to another.
static void chooseTarget(Step& step, MoZhangData& palm, Vec3 place) {
    // With monsters met at distances 5, 3 and 4, the second replaces the first and sets the lock.
    // Met as 3, 5 and 4, the first stays and isLockTarget remains false.
    step.world.each([&](const MonsterData& monster) {
        Target& target = palm.targetMonsterData;
        if (!target.entity) {
            target = Target::of(monster);
        } else if (distance(place, monster.pos) < distance(place, target.pos)) {
            target = Target::of(monster);
            palm.isLockTarget = true;
        }
    });
}

static void steer(MoZhangData& palm, Transform& place, float dt) {
    if (!palm.isLockTarget) return;
    // Within one unit the lock is given up for good, as chooseTarget doesn't run again, and the
    // palm flies straight on.
    if (distance(place.position, palm.targetMonsterData.pos) < 1)
        palm.isLockTarget = false;
    else
        palm.moveDir = turnTo(place, palm.targetMonsterData.pos, turning * dt);
}

static void flyPalms(Step& step) {
    step.world.each([&](Entity self, MoZhangData& palm, Transform& place, const Triggers& contacts) {
        if (!palm.bMove) {
            // A waiting palm is removed as soon as there is no monster, so chooseTarget below
            // finds at least one for turnTo.
            if (!step.world.count<MonsterData>()) return step.next.destroy(self);
            if (!appears(palm, place, step.dt)) return;
            chooseTarget(step, palm, place.position);
            palm.moveDir = turnTo(place, palm.targetMonsterData.pos);
            return;
        }
        steer(palm, place, step.dt);
        place.position += palm.moveDir * (palm.speed * step.dt);
        if (expires(step, self, palm.liveTime)) return;
        eachEntered(step, contacts, [&](Entity other) {
            burstForHero(step, palm, palm.extraHeroId, palm.extraSkillId, place.position);
            step.next.add(other, hitOf(palm, eSkillType::MoZhang));
            // The count can fall below zero: with 1 left and three monsters entering in one step,
            // all three are hit and it ends at -2.
            if (--palm.bullet_damageTimes <= 0) step.next.destroy(self);
        });
    });
}

void addDemonPalms(Schedule& schedule) {
    addCaster<SkillMoZhangMo>(schedule, "CreateMoZhangSystem", cast);
    addBullets<MoZhangData>(schedule, "MoZhangSystem", flyPalms).needs<SkillMoZhangMo>();
}
