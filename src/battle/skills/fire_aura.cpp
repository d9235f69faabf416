/*
 * Keeps a lasting set of rings at the hero's position instead of sending out new bullets at every
 * cast. light copies the skill into sharedSkillMo and creates rings when the flags allow it;
 * refresh then rebuilds existing rings from that copy. cast runs them in this order, so that rings
 * compare themselves with the newest skill, while burn moves and pulses them.
 */
#include "battle/skills/skill.h"

// A ring of fire stays around the hero: it burns who comes in, and again and again who stays. It is lit once; when the
// skill grows the ring grows with it, until a super ring takes its place.

namespace {

struct SkillSHZComponentData : PulsingBullet {};
struct SkillSJSHZComponentData : SkillSHZComponentData {};

}

static EcsSkillMo sharedSkillMo; // what the rings are made of
static bool isCreated = false, isCreatedSupper = false;

// The flags are static and outlive a run; left set, they would keep light from making a ring the
// next time.
static void start(Step&) { isCreated = isCreatedSupper = false; }

static SkillSHZComponentData ringOf(const EcsSkillMo& skill, int index, int playerId, Random& random) {
    return {{bulletOf(skill, index, playerId, random), 0, skill.hitBoxDelay}};
}

static void light(Step& step, const SkillSlot& slot, Random& random) {
    const EcsSkillMo& skill = slot.skillData;
    // Comes before the early return, so a skill that grows while its ring burns still reaches
    // refresh.
    if (skill.damage != sharedSkillMo.damage || skill.bullet_size != sharedSkillMo.bullet_size) sharedSkillMo = skill;
    // A common ring doesn't block a super one: with isCreated set, a super skill gets through
    // once, and isCreatedSupper shuts the way afterwards.
    if (isCreatedSupper || (isCreated && !isSuper(skill))) return;
    (isSuper(skill) ? isCreatedSupper : isCreated) = true;
    const auto& templates = step.world.one<SkillConfigData>();
    for (int i = 0; i < skill.bullet_num; ++i) {
        const SkillSHZComponentData ring = ringOf(skill, i, slot.playerId, random);
        if (isSuper(skill))
            release(step, templates.ShiJueShenHuoZhaoEntity, SkillSJSHZComponentData{ring});
        else
            release(step, templates.ShenHuoZhaoEntity, ring);
    }
    soundOfCast(step, slot);
}

static void refresh(SkillSHZComponentData& ring, Random& random) {
    if (ring.scale == sharedSkillMo.bullet_size) return;
    SkillSHZComponentData grown = ringOf(sharedSkillMo, 0, ring.playerID, random);
    // Without these three copies the grown ring would wait again and its timer would begin anew.
    grown.bMove = ring.bMove;
    grown.delayTime = ring.delayTime;
    grown.timer = ring.timer;
    ring = grown;
}

static void cast(Step& step) {
    if (playerAttribute.HP < 1) return;
    Random& random = step.world.one<Random>();
    step.world.each([&](const SkillShenHuoZhaoMo& slot) { light(step, slot, random); });
    step.world.each([&](Entity self, SkillSHZComponentData& ring) {
        if (isCreatedSupper)
            step.next.destroy(self);
        else
            refresh(ring, random);
    });
    // A super ring can pass as its base type because the derived struct adds no field that the
    // assignment in refresh could miss.
    step.world.each([&](SkillSJSHZComponentData& ring) { refresh(ring, random); });
}

template<class Ring> static void burn(Step& step) {
    step.world.each([&](Entity self, Ring& ring, Transform& place, const Triggers& contacts) {
        if (!ring.bMove && !leaves(ring, step.dt)) return;
        place = {playerAttribute.pos, ring.scale};
        if (expires(step, self, ring.liveTime)) return;
        ring.timer += step.dt;
        pulse(step, ring, contacts, eSkillType::ShenHuoZhao);
    });
}

void addFireAura(Schedule& schedule) {
    addCaster<SkillShenHuoZhaoMo>(schedule, "CreateSHZSystem", cast).started(start);
    addBullets<SkillSHZComponentData>(schedule, "SkillSHZSystem", burn<SkillSHZComponentData>);
    addBullets<SkillSJSHZComponentData>(schedule, "SkillSJSHZSystem", burn<SkillSJSHZComponentData>);
}
