#include "battle/skills/skill.h"

// Cudgels swing around the hero and strike whoever is near in that moment. The monkey, to whom they belong, brings a
// giant one down on the nearest monster after so many swings.

namespace {

struct SkillJGBComponentData : SkillBullet {
    float elapsedTime = 0; // since it was drawn
};
struct SkillJGB99ComponentData : SkillBullet {
    float bombDelayTime = 0; // since it came down
    bool isBomb = false;
};

}

static constexpr float strikingTime = 0.05f, fuse = 0.21f; // seconds

// The skill of the giant cudgel when its time has come. The swings count on while the cudgel is not yet super.
static const EcsSkillMo* giantSkill(SkillSlot& slot) {
    const int star = playerAttribute.starLV;
    if (playerAttribute.playerTypeID != slot.skillData.extraHeroId || star < 1 || star > 5) return nullptr;
    if (slot.skillCount < slot.skillData.emit_number[star] || !isSuper(slot.skillData)) return nullptr;
    slot.skillCount = 0;
    return SharedStaticTool::skillInfo.find(slot.skillData.extraSkillId[star]);
}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillJGBMo>(step, [&](SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        slot.skillCount += skill.bullet_num;
        if (const EcsSkillMo* giant = giantSkill(slot))
            for (int i = 0; i < giant->bullet_num; ++i)
                release(step, templates.JinGuBang99Entity,
                    SkillJGB99ComponentData{bulletOf(*giant, i, slot.playerId, random)});
        const Entity original = isSuper(skill) ? templates.RuYiJinGuBangEntity : templates.JinGuBangEntity;
        for (int i = 0; i < skill.bullet_num; ++i)
            release(step, original, SkillJGBComponentData{bulletOf(skill, 0, slot.playerId, random)});
    });
}

static void swing(Step& step) {
    step.world.each([&](Entity self, SkillJGBComponentData& cudgel, Transform& place, const Triggers& contacts) {
        if (!cudgel.bMove) {
            const Vec3 way = playerAttribute.lastInputDir;
            cudgel.angle = way == Vec3{} ? 90 : angleOf(way);
            appears(cudgel, place, step.dt);
            return;
        }
        expires(step, self, cudgel.liveTime);
        place.position = playerAttribute.pos;
        cudgel.elapsedTime += step.dt;
        if (cudgel.elapsedTime > strikingTime) return;
        pierce(step, cudgel, contacts, eSkillType::JinGuBang, eEffectType::JinGuBang);
    });
}

static void comeDown(Step& step) {
    const Entity blast = step.world.one<EffectConfigData>().JinGuBang99BoomEntity;
    step.world.each([&](Entity self, SkillJGB99ComponentData& cudgel, Transform& place) {
        if (!cudgel.bMove) {
            if (leaves(cudgel, step.dt)) place = {playerAttribute.nearMonsterInfo.monsterData.pos, cudgel.scale};
            return;
        }
        cudgel.bombDelayTime += step.dt;
        if (cudgel.bombDelayTime >= fuse && !cudgel.isBomb) {
            cudgel.isBomb = true;
            step.next.make(blast, Transform{place.position, cudgel.scale}, EffectDeletData{cudgel.liveTime},
                blastOf(cudgel, eSkillType::ShanDian));
        }
        expires(step, self, cudgel.liveTime);
    });
}

void addGoldenCudgels(Schedule& schedule) {
    addCaster<SkillJGBMo>(schedule, "CreateSkillJGBSystem", cast);
    addBullets<SkillJGBComponentData>(schedule, "SkillJGBSystem", swing);
    addBullets<SkillJGB99ComponentData>(schedule, "SkillJGB99System", comeDown);
}
