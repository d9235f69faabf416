#include "battle/mirror/mirror.h"

// A ring of fire stays around the opponent and burns the hero inside it. It is lit once; when the skill grows the ring
// grows with it, until a super ring takes its place.

struct PvpSkillSHZComponentData : PulsingBullet {
    float reach = 0;
};
struct PvpSkillSJSHZComponentData : PvpSkillSHZComponentData {};

static bool isCreated = false, isCreatedSupper = false;

static void start(Step&) { isCreated = isCreatedSupper = false; }

static PvpSkillSHZComponentData ringOf(const MirrorCast& cast, int index) {
    const EcsSkillMo& skill = cast.skill;
    return {{cast.bullet(index), 0, skill.hitBoxDelay}, isSuper(skill) ? skill.bullet_explodeRange : skill.bullet_size};
}

static void light(const MirrorCast& cast) {
    const bool isStrong = isSuper(cast.skill);
    if (isCreatedSupper || (isCreated && !isStrong)) return;
    (isStrong ? isCreatedSupper : isCreated) = true;
    const auto& templates = cast.step.world.one<SkillConfigData>();
    for (int i = 0; i < cast.skill.bullet_num; ++i) {
        const PvpSkillSHZComponentData ring = ringOf(cast, i);
        if (isStrong)
            cast.release(templates.ShiJueShenHuoZhaoEntity, PvpSkillSJSHZComponentData{ring});
        else
            cast.release(templates.ShenHuoZhaoEntity, ring);
    }
}

// A ring goes with the opponent, and learns what the skill has learnt.
static void refresh(const MirrorCast& cast, PvpSkillSHZComponentData& ring) {
    ring.createPos = cast.from;
    if (ring.scale == cast.skill.bullet_size) return;
    PvpSkillSHZComponentData grown = ringOf(cast, 0);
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
        if (!ring.bMove) {
            appears(ring, place, step.dt);
            return;
        }
        place = {ring.createPos, ring.scale};
        ring.liveTime -= step.dt;
        if (ring.liveTime <= 0) return step.next.destroy(self);
        burnHero(step, ring.timer, ring.interval, place.position, ring.reach, ring.damage);
    });
}

void addMirrorFireAura(Schedule& schedule) {
    addMirrorCaster<PvpSkillShenHuoZhaoMo>(schedule, "CreatePvpSHZSystem", cast).started(start);
    addBullets<PvpSkillSHZComponentData>(schedule, "PvpSkillSHZSystem", burn<PvpSkillSHZComponentData>);
    addBullets<PvpSkillSJSHZComponentData>(schedule, "PvpSkillSJSHZSystem", burn<PvpSkillSJSHZComponentData>);
}
