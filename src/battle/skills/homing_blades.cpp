#include "battle/skills/skill.h"

// Blades leave the hero on all sides and turn back to their victim again and again, until their last second. Super ones
// wind outwards, faster and faster.

namespace {

struct SkillXZLJComponentData : SkillBullet {
    Hunt hunt;
};
struct SkillZLJLV6ComponentData : SkillBullet {};

}

static constexpr float turning = 300;    // degrees a second
static constexpr float straightTime = 1; // the last seconds, without a turn

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillZhanLongJueMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet blade = bulletOf(skill, i, slot.playerId, random);
            blade.aim(360 / float(skill.bullet_num) * float(i));
            if (isSuper(skill))
                release(step, templates.ZhanLongJueLV6Entity, SkillZLJLV6ComponentData{blade});
            else
                release(step, templates.ZhanLongJueEntity, SkillXZLJComponentData{blade});
        }
    });
}

static void home(Step& step, SkillXZLJComponentData& blade, Transform& place) {
    if (const MonsterData* monster = step.world.get<MonsterData>(blade.hunt.target)) {
        blade.moveDir = turnTo(place, monster->pos, turning * step.dt);
    } else {
        blade.hunt.target = {};
        blade.hunt.findTarget(step.world);
    }
    if (flyWithinScreen(step.world.one<MainCameraData>(), blade, place, step.dt)) face(blade, place);
}

static void flyBlades(Step& step) {
    step.world.each([&](Entity self, SkillXZLJComponentData& blade, Transform& place, const Triggers& contacts) {
        if (!blade.bMove) {
            if (!appears(blade, place, step.dt)) return;
            place.rotation = aboutZ(90);
        }
        if (blade.liveTime <= straightTime)
            place.position += blade.moveDir * (blade.speed * step.dt);
        else
            home(step, blade, place);
        if (expires(step, self, blade.liveTime)) return;
        pierce(step, blade, contacts, eSkillType::ZhanLongJue, eEffectType::ZhanLongJue);
    });
}

static void flySuperBlades(Step& step) {
    step.world.each([&](Entity self, SkillZLJLV6ComponentData& blade, Transform& place, const Triggers& contacts) {
        if (blade.bMove) {
            windOut(blade, place, 90, step.dt);
            expires(step, self, blade.liveTime);
        } else {
            if (!appears(blade, place, step.dt)) return;
            place.rotation = aboutZ(blade.angle + 90);
        }
        pierce(step, blade, contacts, eSkillType::ZhanLongJue);
    });
}

void addHomingBlades(Schedule& schedule) {
    addCaster<SkillZhanLongJueMo>(schedule, "CreateZLJSystem", cast);
    addBullets<SkillXZLJComponentData>(schedule, "SkillXZLJSystem", flyBlades);
    addBullets<SkillZLJLV6ComponentData>(schedule, "SkillZLJLV6System", flySuperBlades).needs<MainCameraData>();
}
