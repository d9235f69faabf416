/*
 * Takes the opponent's pillars through three stages: cast places them, fall replaces a landed
 * pillar by a fire, and burn wounds the hero from that fire. Placing, falling and spreading are
 * shared with the hero's own skill, and only the hostile look and the way of wounding are added
 * here. Common and super pillars differ in type and template but leave the same kind of fire.
 */
#include "battle/skills/flame_pillars.h"

#include "battle/mirror/mirror.h"

// Pillars of fire fall on the hero and around it, and leave ground that burns it.

namespace {

// The radius travels with the pillar, because the skill it comes from is no longer at hand when
// the fire is made.
struct PvpSkillYHZComponentData : SkillYHZComponentData {
    float bullet_explodeRange = 0; // of its fire
};
struct PvpSkillYHZLV6ComponentData : PvpSkillYHZComponentData {};
struct PvpSkillTrapComponentData : SkillTrapComponentData {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    const auto& screen = step.world.one<MainCameraData>();
    eachMirrorCast<PvpSkillYanHuoZhuMo>(step, [&](const MirrorCast& cast, SkillSlot& slot) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            const PvpSkillYHZComponentData pillar{
                pillarOf(cast.bullet(i), slot, i, playerAttribute.pos, screen, cast.random),
                cast.skill.bullet_explodeRange};
            if (isSuper(cast.skill))
                cast.release(templates.YanHuoZhuLV6Entity, PvpSkillYHZLV6ComponentData{pillar});
            else
                cast.release(templates.YanHuoZhuEntity, pillar);
        }
    });
}

template<class Pillar> static void fall(Step& step, Entity fire, bool isSuper) {
    // Two arguments select the shared fall, not this one, which takes three. It calls back with
    // each pillar that has landed and the place for its fire.
    fall<Pillar>(step, [&](const Pillar& pillar, Vec3 place) {
        PvpSkillTrapComponentData burning{fireOf(pillar, isSuper)};
        // Replaces whatever range fireOf has set by the one the pillar brought from its skill.
        burning.explodeRange = pillar.bullet_explodeRange;
        makeHostile(step, fire, Transform{place, pillar.scale}, EffectDeletData{pillar.liveTime}, burning);
    });
}

static void fallCommon(Step& step) {
    fall<PvpSkillYHZComponentData>(step, step.world.one<EffectConfigData>().YanHuoZhuBoomEntity, false);
}
static void fallSuper(Step& step) {
    fall<PvpSkillYHZLV6ComponentData>(step, step.world.one<EffectConfigData>().YanHuoZhuBoomLv6Entity, true);
}

static void burn(Step& step) {
    step.world.each([&](Entity self, PvpSkillTrapComponentData& fire, Transform& place) {
        fire.spread(place, step.dt);
        expires(step, self, fire.liveTime);
        // The timer belongs to the fire, so fires that overlap burn the hero independently of each
        // other. The range is read after spread has run in this step.
        burnHero(step, fire.timer, fire.interval, place.position, fire.explodeRange, fire.damage);
    });
}

void addMirrorFlamePillars(Schedule& schedule) {
    addMirrorCaster<PvpSkillYanHuoZhuMo>(schedule, "CreatePvpYHZSystem", cast).needs<MainCameraData>();
    addBullets<PvpSkillYHZComponentData>(schedule, "PvpSkillYHZSystem", fallCommon);
    addBullets<PvpSkillYHZLV6ComponentData>(schedule, "PvpSkilYHZLV6System", fallSuper);
    addBullets<PvpSkillTrapComponentData>(schedule, "PvpSkillTrapSystem", burn);
}
