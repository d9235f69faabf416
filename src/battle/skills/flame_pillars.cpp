/*
 * Turns a cast into bullets that drop from a random point above the screen and, on landing, into
 * lasting fire. pillarOf sets start and goal at the cast, but a goal beside the hero is stored as
 * an offset, to which the shared fall adds his position when the pillar leaves. On landing, fall
 * calls back into the code here, which makes an effect entity carrying the trap from fireOf.
 */
#include "battle/skills/flame_pillars.h"

// Pillars of fire fall from above the screen, the first on the nearest monster, and leave burning ground.

namespace {

struct SkillYHZLV6ComponentData : SkillYHZComponentData {};

}

static constexpr int places = 12; // around the hero

// An offset, not a map position: the places lie 30 degrees apart and 3 units out, so place 3 is at
// 90 degrees.
static Vec3 besideHero(int place) { return direction(float(place) * 360 / places) * 3; }

SkillYHZComponentData pillarOf(
    const SkillBullet& bullet, SkillSlot& slot, int index, Vec3 target, const MainCameraData& screen, Random& random) {
    SkillYHZComponentData pillar{bullet};
    if (slot.skillData.bullet_num >= 4) {
        // The counter lives in the slot and goes on from cast to cast: with five pillars and a
        // count of 0, the casts take places 1 to 5, 6 to 10, then 11, 0, 1, 2 and 3.
        slot.skillCount = (slot.skillCount + 1) % places;
        pillar.tangetPos = besideHero(slot.skillCount);
    } else if (index > 0) {
        pillar.tangetPos = besideHero(index);
    } else {
        pillar.tangetPos = target;
        pillar.isToTarget = true;
        // Removing it would shift every number this generator yields afterwards, beginning with
        // the start point below.
        random.fraction(); // one draw that decides nothing
    }
    // With edges at -5 and 5 and a draw of 0.25, aside is 2.5 and the pillar starts at x -2.5.
    const float aside = (screen.screenRight - screen.screenLeft) * random.fraction();
    pillar.createPos = {screen.screenLeft + aside, screen.screenTop + 1, 0};
    pillar.hitBoxDelay = slot.skillData.hitBoxDelay;
    return pillar;
}

SkillTrapComponentData fireOf(const SkillYHZComponentData& pillar, bool isSuper) {
    return {.liveTime = pillar.liveTime,
        .damage = pillar.damage,
        .damageInfo = pillar.damageInfo,
        .timer = pillar.hitBoxDelay,
        .interval = pillar.hitBoxDelay,
        .scale = pillar.scale,
        .speed = isSuper ? pillar.speed : 0,
        .isBig = isSuper,
        .isFollowPlay = isSuper,
        .repulse_distance = pillar.repulse_distance,
        .buffId = pillar.buffId,
        .buffPer = pillar.buffPer,
        .skillType = eSkillType::YanHuoZhu};
}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    const auto& screen = step.world.one<MainCameraData>();
    eachCast<SkillYanHuoZhuMo>(step, [&](SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            const SkillYHZComponentData pillar = pillarOf(bulletOf(skill, i, slot.playerId, random), slot, i,
                playerAttribute.nearMonsterInfo.monsterData.pos, screen, random);
            if (isSuper(skill))
                release(step, templates.YanHuoZhuLV6Entity, SkillYHZLV6ComponentData{pillar});
            else
                release(step, templates.YanHuoZhuEntity, pillar);
        }
    });
}

template<class Pillar> static void fall(Step& step, Entity fire, bool isSuper) {
    // Two arguments select the template from the header, so this is no recursion.
    fall<Pillar>(step, [&](const Pillar& pillar, Vec3 place) {
        step.next.make(fire, Transform{place, pillar.scale}, EffectDeletData{pillar.liveTime}, fireOf(pillar, isSuper));
    });
}

static void fallCommon(Step& step) {
    fall<SkillYHZComponentData>(step, step.world.one<EffectConfigData>().YanHuoZhuBoomEntity, false);
}
static void fallSuper(Step& step) {
    fall<SkillYHZLV6ComponentData>(step, step.world.one<EffectConfigData>().YanHuoZhuBoomLv6Entity, true);
}

void addFlamePillars(Schedule& schedule) {
    addCaster<SkillYanHuoZhuMo>(schedule, "CreateYHZSystem", cast);
    addBullets<SkillYHZComponentData>(schedule, "SkillYHZSystem", fallCommon);
    addBullets<SkillYHZLV6ComponentData>(schedule, "SkilYHZLV6System", fallSuper);
}
