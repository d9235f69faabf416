/*
 * Casts cudgels that face the hero and lets one of two systems time their blow. swing wounds
 * during a short window at the start and only within bullet_explodeRange, while comeDown waits for
 * a fuse and then wounds once at any distance. Neither counts hits, so a cudgel stays until its
 * liveTime is over.
 */
#include "battle/mirror/mirror.h"

// Cudgels swing where the opponent stands and strike the hero within their reach. Super ones come down, and the ground
// carries the blow to the hero wherever it is.

namespace {

struct PvpSkillJGBComponentData : SkillBullet {
    float elapsedTime = 0; // since it was drawn
    float bullet_explodeRange = 0;
};
struct PvpSkillJGB99ComponentData : SkillBullet {
    float bombDelayTime = 0; // since it was raised
    bool isBomb = false;
};

}

static constexpr float strikingTime = 0.05f, fuse = 0.21f; // seconds

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpSkillJGBMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            // Index 0 for every cudgel of the cast, so they do not differ from each other.
            SkillBullet cudgel = cast.bullet(0);
            // Fixed at the cast: the cudgel does not turn after a hero who moves on.
            cudgel.angle = angleOf(playerAttribute.pos - cast.from);
            if (isSuper(cast.skill))
                cast.release(templates.RuYiJinGuBangEntity, PvpSkillJGB99ComponentData{cudgel});
            else
                cast.release(
                    templates.JinGuBangEntity, PvpSkillJGBComponentData{cudgel, 0, cast.skill.bullet_explodeRange});
        }
    });
}

static void swing(Step& step) {
    step.world.each([&](Entity self, PvpSkillJGBComponentData& cudgel, Transform& place) {
        if (!cudgel.bMove) {
            appears(cudgel, place, step.dt);
            return;
        }
        expires(step, self, cudgel.liveTime);
        cudgel.elapsedTime += step.dt;
        // Each step inside the window wounds anew. With a dt of 0.02 the time reads 0.02, 0.04 and
        // 0.06, which gives two blows; a longer strikingTime therefore means more damage, not just
        // a later one.
        if (cudgel.elapsedTime <= strikingTime && isNearHero(place.position, cudgel.bullet_explodeRange))
            woundHero(step, cudgel.damage);
    });
}

static void comeDown(Step& step) {
    const Entity blast = step.world.one<EffectConfigData>().JinGuBang99BoomEntity;
    step.world.each([&](Entity self, PvpSkillJGB99ComponentData& cudgel, Transform& place) {
        if (!cudgel.bMove) {
            appears(cudgel, place, step.dt);
            return;
        }
        cudgel.bombDelayTime += step.dt;
        // isBomb keeps this to a single blow, since the time stays past the fuse in all later
        // steps. With a dt of 0.02 it falls in the eleventh step, at 0.22.
        if (cudgel.bombDelayTime >= fuse && !cudgel.isBomb) {
            cudgel.isBomb = true;
            woundHero(step, cudgel, place, blast);
        }
        // Comes after the blow, so a cudgel whose time ends in the very step that reaches the fuse
        // still strikes.
        expires(step, self, cudgel.liveTime);
    });
}

void addMirrorCudgels(Schedule& schedule) {
    addMirrorCaster<PvpSkillJGBMo>(schedule, "CreatePvpSkillJGBSystem", cast);
    addBullets<PvpSkillJGBComponentData>(schedule, "PvpSkillJGBSystem", swing);
    addBullets<PvpSkillJGB99ComponentData>(schedule, "PvpSkillJGB99System", comeDown);
}
