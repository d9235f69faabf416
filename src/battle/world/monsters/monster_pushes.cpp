/*
 * Applies two effects of a hit to a monster's place. A push slides it for repelTime, then keeps
 * its component until repelInterval has run out. A shake moves it by a random offset on each step
 * while Duration lasts.
 */
#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/shared_data.h"
#include "engine/world/schedule.h"

// What hits do to the place of a monster.

// It slides away from the hero, or towards it, and cannot be pushed again for a while.
static void push(Step& step) {
    if (BattleSharedData::IsPvPMode()) return;
    const auto& border = step.world.one<MapBorderData>();
    step.world.each([&](Entity self, Transform& place, MonsterRepelData& push, MonsterData& monster) {
        push.repelTime -= step.dt;
        if (push.repelTime <= 0) {
            monster.unmoveTime = 0;
            monster.unMove = false;
            monster.repelInterval -= step.dt;
            if (monster.repelInterval <= 0) step.next.remove<MonsterRepelData>(self);
            return;
        }
        const Vec3 away = unit(place.position - playerAttribute.pos);
        // The sign picks the direction: speed 5, sign -1 and a step of 0.02 give -0.1, which is
        // 0.1 towards the hero.
        const float far = push.repelSpeed * float(push.repelSign) * step.dt;
        place.position = GeneralHelper::GetSceenInPos(place.position + away * far, border, 0);
        monster.pos = place.position;
        monster.unMove = true;
        // Renewed on each step of the slide, because waitsToBeFree may count it down and would let
        // the monster walk at zero.
        monster.unmoveTime = 1;
    });
}

static void shake(Step& step) {
    auto& random = step.world.one<Random>();
    step.world.each([&](Transform& place, MonsterHitData& hit, const RoleAnimationData&, const MonsterData&) {
        if (hit.Duration <= 0) return;
        // Saved before the first offset, otherwise it would hold a place already shaken.
        if (!hit.bInitHit) hit.OriginalPosition = place.position;
        hit.bInitHit = true;
        const float angle = random.fraction() * pi * 2;
        place.position += Vec3{cosine(angle), sine(angle), 0} * hit.Intensity;
        hit.Duration -= step.dt;
    });
}

void addMonsterPushes(Schedule& schedule) {
    schedule.add(Schedule::Simulation, "MonsterRepelSystem", push)
        .after("SkillHitSystem")
        .needs<MonsterRepelData, PlayerData, MapBorderData>();
    schedule.add(Schedule::Simulation, "MonsterHitSystem", shake).needs<MonsterHitData, PlayerData>();
}
