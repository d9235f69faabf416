#include "battle/world/battle_world.h"
#include "battle/world/field/traps.h"
#include "battle/world/field/view.h"
#include "battle/world/helper.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/requests.h"
#include "engine/world/schedule.h"

#include <algorithm>

// The parts of traps: the ring that shows the charge, flames that turn and burn, and the light of a used portal.

static void fillRings(Step& step) {
    step.world.each([&](Entity self, JiGuanProgressData& ring, Look& look) {
        look.progress = ring.progress;
        if (!ring.bOpen) return;
        ring.deleteTime -= step.dt;
        if (ring.deleteTime <= 0) step.next.destroy(self);
    });
}

static void turnFlames(Step& step) {
    step.world.each([&](Entity self, Transform& place, JiGuanRotationData& holder, JiGuanOpenData& open) {
        if (!holder.bOpen) {
            holder.bOpen = true;
            const Family* family = step.world.get<Family>(self);
            for (Entity flame = family->firstChild; flame; flame = step.world.get<Family>(flame)->next)
                step.next.add(flame, open);
            return;
        }
        place.rotation = place.rotation * aboutZ(holder.rotationSpeed * step.dt * radiansToDegrees);
        open.deleteTime -= step.dt;
        if (open.deleteTime <= 0) step.next.destroy(self);
    });
}

// Ten times the hero's attack, every 0.3 seconds.
static SkillHitData burn() {
    const int damage = GeneralHelper::cappedDamage(std::max(playerAttribute.damage * 10.0, 0.0));
    return {
        .skillDamageInfo = {eDamageType::Common, eDamageType::Common, damage, damage},
        .skillType = eSkillType::YaoHuYiHuo,
    };
}

static void burnMonsters(Step& step) {
    step.world.each(
        [&](Entity self, Transform& place, PenHuoJiGuanData& flame, JiGuanOpenData& open, const Triggers& contacts) {
            open.deleteTime -= step.dt;
            if (open.deleteTime <= 0) return step.next.destroy(self);
            if (!flame.bOpen) {
                flame.bOpen = true;
                place.position = {};
                return;
            }
            flame.cdTime -= step.dt;
            if (flame.cdTime > 0) return;
            flame.cdTime = 0.3f;
            for (const Contact& contact : contacts)
                if (contact.state == Contact::Stay) step.next.add(contact.other, burn());
        });
}

static void endPortalLight(Step& step) {
    step.world.each([&](Entity self, const JiGuanEffectData& light) {
        if (!light.bDelete) return;
        step.afterSimulation.send(EffectCreateRequest{light.pos, eEffectType::shibeiDelete, 1, 1});
        step.afterSimulation.destroy(self);
    });
}

void addTrapParts(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "JiGuanProgressSystem", fillRings).needs<JiGuanProgressData, PlayerData>();
    schedule.add(Schedule::Simulation, "JiGuanRotationSystem", turnFlames)
        .needs<JiGuanRotationData, JiGuanOpenData, PlayerData>();
    schedule.add(Schedule::Physics, "PenHuoJiGuanSystem", burnMonsters)
        .needs<PenHuoJiGuanData, JiGuanOpenData, PlayerData>();
    schedule.add(Schedule::Simulation, "JiGuanEffectDeleteSystem", endPortalLight).needs<JiGuanEffectData>();
}
