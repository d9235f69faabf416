#include "battle/skills/skill.h"

// Pillars of fire fall from above the screen and leave burning ground. Few of them fall on the nearest monster and
// beside the hero, many all around it, each cast where the last one has ended. Super fires grow and follow the hero.

struct SkillYHZComponentData : SkillBullet {
    Vec3 tangetPos;
    bool isToTarget = false; // a place on the map; otherwise one beside the hero
    float moveDistance = 0;
    float hitBoxDelay = 0;
};
struct SkillYHZLV6ComponentData : SkillYHZComponentData {};

static constexpr int places = 12; // around the hero

static Vec3 besideHero(int place) { return direction(float(place) * 360 / places) * 3; }

static void aim(SkillYHZComponentData& pillar, SkillSlot& slot, int index, Random& random) {
    if (slot.skillData.bullet_num >= 4) {
        slot.skillCount = (slot.skillCount + 1) % places;
        pillar.tangetPos = besideHero(slot.skillCount);
    } else if (index > 0) {
        pillar.tangetPos = besideHero(index);
    } else {
        pillar.tangetPos = playerAttribute.nearMonsterInfo.monsterData.pos;
        pillar.isToTarget = true;
        random.fraction(); // one draw that decides nothing
    }
}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    const auto& screen = step.world.one<MainCameraData>();
    eachCast<SkillYanHuoZhuMo>(step, [&](SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillYHZComponentData pillar{bulletOf(skill, i, slot.playerId, random)};
            aim(pillar, slot, i, random);
            const float aside = (screen.screenRight - screen.screenLeft) * random.fraction();
            pillar.createPos = {screen.screenLeft + aside, screen.screenTop + 1, 0};
            pillar.hitBoxDelay = skill.hitBoxDelay;
            if (isSuper(skill))
                release(step, templates.YanHuoZhuLV6Entity, SkillYHZLV6ComponentData{pillar});
            else
                release(step, templates.YanHuoZhuEntity, pillar);
        }
    });
}

static SkillTrapComponentData fireOf(const SkillYHZComponentData& pillar, bool isSuper) {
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

template<class Pillar> static void fall(Step& step, Entity fire, bool isSuper) {
    step.world.each([&](Entity self, Pillar& pillar, Transform& place) {
        if (!pillar.bMove) {
            if (!leaves(pillar, step.dt)) return;
            place = {pillar.createPos};
            if (!pillar.isToTarget) pillar.tangetPos += playerAttribute.pos;
            pillar.moveDistance = distance(pillar.createPos, pillar.tangetPos);
            pillar.moveDir = unit(pillar.tangetPos - pillar.createPos);
            return;
        }
        place.position += pillar.moveDir * (pillar.speed * step.dt);
        if (distance(pillar.createPos, place.position) < pillar.moveDistance) return;
        step.next.destroy(self);
        step.next.make(
            fire, Transform{place.position, pillar.scale}, EffectDeletData{pillar.liveTime}, fireOf(pillar, isSuper));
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
