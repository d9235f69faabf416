/*
 * Casts rings that wait out their delay, start from the hero and then bounce until their time is
 * up. cast fills a SkillQKQComponentData per ring, and flyRings does the rest: it moves the ring
 * within the screen, turns it away from monsters and queues the hits.
 */
#include "battle/skills/skill.h"

// Rings fly to and fro within the screen and bounce off all they hit.

namespace {

struct SkillQKQComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillQianKunQuanMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet ring = bulletOf(skill, i, slot.playerId, random);
            // Replaces the direction that bulletOf gave: every ring sets out to the right.
            ring.moveDir = {1, 0, 0};
            release(step, isSuper(skill) ? templates.QianKunQuanLV6Entity : templates.QianKunQuanEntity,
                SkillQKQComponentData{ring});
        }
    });
}

static void flyRings(Step& step) {
    const auto& screen = step.world.one<MainCameraData>();
    step.world.each([&](Entity self, SkillQKQComponentData& ring, Transform& place, const Triggers& contacts) {
        if (!ring.bMove) {
            // The hero's place is read when the wait ends, not at the cast, so a late ring starts
            // from where he has got to. It begins to fly in the next step.
            if (leaves(ring, step.dt)) place = {playerAttribute.pos};
            return;
        }
        flyWithinScreen(screen, ring, place, step.dt);
        face(ring, place);
        expires(step, self, ring.liveTime);
        eachEntered(step, contacts, [&](Entity other) {
            const MonsterData* monster = step.world.get<MonsterData>(other);
            // Contacts that are not monsters neither turn the ring nor take a hit.
            if (!monster) return;
            // Done on entering, so a ring that is still inside a monster isn't turned back and
            // forth in each step.
            bounceOff(ring, place.position, monster->pos);
            step.next.add(other, hitOf(ring, eSkillType::QianKunQuan));
        });
    });
}

void addBouncingRings(Schedule& schedule) {
    addCaster<SkillQianKunQuanMo>(schedule, "CreateSkilllQKQSystem", cast);
    addBullets<SkillQKQComponentData>(schedule, "SkilllQKQSystem", flyRings).needs<MainCameraData>();
}
