#include "battle/skills/fire_spears.h"

// Fire spears fly straight through the crowd, fanned out around the nearest monster. They break after some hits; super
// ones go through everyone, in a fan twice as wide.

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillHuoJianQiangMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        float middle = 0;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet spear = bulletOf(skill, i, slot.playerId, random);
            if (i == 0) middle = aimAtNearest(random);
            spear.aim(middle + fanAngle(i, skill.bullet_num, isSuper(skill) ? 10 : 5));
            if (isSuper(skill))
                release(step, templates.HuoJianQiangLV6Entity, HJQLV6ComponentData{spear});
            else
                release(step, templates.HuoJianQiangEntity, HJQComponentData{spear});
        }
    });
}

// All whom it enters together with its last victim are hit too.
static void flySpears(Step& step) {
    step.world.each([&](Entity self, HJQComponentData& spear, Transform& place, const Triggers& contacts) {
        if (!fly(step, self, spear, place)) return;
        eachEntered(step, contacts, [&](Entity other) {
            step.next.add(other, hitOf(spear, eSkillType::HuoJianQiang, eEffectType::HuoJianQiang));
            if (--spear.bullet_damageTimes <= 0) step.next.destroy(self);
        });
    });
}

static void flySuperSpears(Step& step) {
    step.world.each([&](Entity self, HJQLV6ComponentData& spear, Transform& place, const Triggers& contacts) {
        if (fly(step, self, spear, place)) pierce(step, spear, contacts, eSkillType::HuoJianQiang);
    });
}

void addFireSpears(Schedule& schedule) {
    addCaster<SkillHuoJianQiangMo>(schedule, "CreateHuoJianQiangSystem", cast);
    addBullets<HJQComponentData>(schedule, "HKQSystem", flySpears);
    addBullets<HJQLV6ComponentData>(schedule, "HJQLV6System", flySuperSpears);
}
