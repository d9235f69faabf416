#include "battle/mirror/mirror.h"

// A ring of fire stays where the opponent has lit it and burns the hero inside it. It is lit once; when the skill grows
// the ring grows with it, until a super ring takes its place.

namespace {

struct PvpSkillSHZComponentData : PulsingBullet {
    float reach = 0;
};
struct PvpSkillSJSHZComponentData : PvpSkillSHZComponentData {};

}

static bool isCreated = false, isCreatedSupper = false;

static void start(Step&) { isCreated = isCreatedSupper = false; }

static PvpSkillSHZComponentData ringOf(const SkillBullet& bullet, const EcsSkillMo& skill) {
    return {{bullet, 0, skill.hitBoxDelay}, isSuper(skill) ? skill.bullet_explodeRange : skill.bullet_size * 0.5f};
}

static void light(const MirrorCast& cast) {
    const bool isStrong = isSuper(cast.skill);
    if (isCreatedSupper || (isCreated && !isStrong)) return;
    (isStrong ? isCreatedSupper : isCreated) = true;
    const auto& templates = cast.step.world.one<SkillConfigData>();
    for (int i = 0; i < cast.skill.bullet_num; ++i) {
        const PvpSkillSHZComponentData ring = ringOf(cast.bullet(i), cast.skill);
        if (isStrong)
            cast.release(templates.ShiJueShenHuoZhaoEntity, PvpSkillSJSHZComponentData{ring});
        else
            cast.release(templates.ShenHuoZhaoEntity, ring);
    }
}

// A ring learns what the skill has learnt, but only when that changes its size.
static void refresh(const MirrorCast& cast, PvpSkillSHZComponentData& ring) {
    if (ring.scale == cast.skill.bullet_size) return;
    PvpSkillSHZComponentData grown = ringOf(cast.rolledBullet(0), cast.skill);
    grown.createPos = ring.createPos;
    grown.bMove = ring.bMove;
    grown.delayTime = ring.delayTime;
    grown.timer = ring.timer;
    ring = grown;
}

static void cast(Step& step) {
    if (playerAttribute.HP < 1) return;
    Random& random = step.world.one<Random>();
    step.world.each([&](const PvpSkillShenHuoZhaoMo& slot, const MirrorTag&, const Transform& place) {
        const MirrorCast cast{step, slot.skillData, slot.playerId, place.position, random};
        light(cast);
        step.world.each([&](Entity self, PvpSkillSHZComponentData& ring) {
            isCreatedSupper ? step.next.destroy(self) : refresh(cast, ring);
        });
        step.world.each([&](PvpSkillSJSHZComponentData& ring) { refresh(cast, ring); });
    });
}

template<class Ring> static void burn(Step& step) {
    step.world.each([&](Entity self, Ring& ring, Transform& place) {
        const bool wasLit = ring.bMove;
        if (!wasLit && !leaves(ring, step.dt)) return;
        place = {ring.createPos, ring.reach}; // at scale 1 its drawing reaches 1
        if (!wasLit) return;
        if (expires(step, self, ring.liveTime)) return;
        burnHero(step, ring.timer, ring.interval, place.position, ring.reach, ring.damage);
    });
}

void addMirrorFireAura(Schedule& schedule) {
    addMirrorCaster<PvpSkillShenHuoZhaoMo>(schedule, "CreatePvpSHZSystem", cast).started(start);
    addBullets<PvpSkillSHZComponentData>(schedule, "PvpSkillSHZSystem", burn<PvpSkillSHZComponentData>);
    addBullets<PvpSkillSJSHZComponentData>(schedule, "PvpSkillSJSHZSystem", burn<PvpSkillSJSHZComponentData>);
}
