#include "battle/skills/skill.h"

// A storm bursts out of the hero and hurls back all whom it reaches. However strong the blow, it looks like any other.

namespace {

struct SkillZJFBComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const Entity original = step.world.one<SkillConfigData>().ZhongJiFengBao;
    eachCast<SkillZhongJiFengBaoCreate>(step, [&](const SkillSlot& slot, Random& random) {
        SkillBullet storm = bulletOf(slot.skillData, 0, slot.playerId, random);
        storm.damageInfo.damageType = storm.damageInfo.bossDamageType = eDamageType::Common;
        const Vec3 place{playerAttribute.pos.x, playerAttribute.pos.y, 0};
        step.next.make(original, Transform{place, storm.scale * 2}, SkillZJFBComponentData{storm});
    });
}

static void rage(Step& step) {
    step.world.each([&](Entity self, SkillZJFBComponentData& storm, const Triggers& contacts) {
        if (expires(step, self, storm.liveTime)) return;
        pierce(step, storm, contacts, eSkillType::QiangLiChongjibo);
    });
}

void addBurstStorm(Schedule& schedule) {
    addCaster<SkillZhongJiFengBaoCreate>(schedule, "CreateZJFBSystem", cast);
    addBullets<SkillZJFBComponentData>(schedule, "SkillZJFBSystem", rage);
}
