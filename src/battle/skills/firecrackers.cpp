/*
 * Moves two kinds of bullets and turns them into explosions on their own entity through burst. The
 * common kind bursts where it touches a monster; the super kind first checks the distance to its
 * stored point, then leaves contacts to pierce. flyToLastTick comes first in both loops, and when
 * it returns false the bullet does nothing more in that step.
 */
#include "battle/skills/firecrackers.h"

// The flight of firecrackers, which nothing casts yet.

// The firecracker becomes its own explosion, which strikes once and takes it away.
static void burst(Step& step, Entity self, const SkillBZComponentData& cracker, Vec3 shownAt) {
    // shownAt places only the effect; the explosion is added to the cracker's entity and gets no
    // position here.
    step.next.send(EffectCreateRequest{shownAt, eEffectType::BaoZhu});
    SkillBoomComponentData boom = blastOf(cracker, eSkillType::BaoZhu);
    boom.explodeRange = cracker.explodeRange;
    boom.isDestroy = true;
    boom.hitInterval = boom.hitIntervalTime = 0;
    step.next.add(self, boom);
}

static void flyFirecrackers(Step& step) {
    step.world.each([&](Entity self, SkillBZComponentData& cracker, Transform& place, const Triggers& contacts) {
        if (!flyToLastTick(step, self, cracker, place)) return;
        eachEntered(step, contacts, [&](Entity) { burst(step, self, cracker, place.position); });
    });
}

static void flySuperFirecrackers(Step& step) {
    step.world.each([&](Entity self, SkillBZLV6ComponentData& cracker, Transform& place, const Triggers& contacts) {
        if (!flyToLastTick(step, self, cracker, place)) return;
        // A position that advances in steps seldom equals the point exactly, hence the margin of
        // 0.1.
        if (distance(place.position, cracker.tangetPos) <= 0.1f) burst(step, self, cracker, cracker.tangetPos);
        pierce(step, cracker, contacts, eSkillType::BaoZhu);
    });
}

void addFirecrackers(Schedule& schedule) {
    addBullets<SkillBZComponentData>(schedule, "SkillBZSystem", flyFirecrackers).needs<MainCameraData>();
    addBullets<SkillBZLV6ComponentData>(schedule, "SkillBZLV6System", flySuperFirecrackers).needs<MainCameraData>();
}
