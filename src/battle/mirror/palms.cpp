#include "battle/mirror/mirror.h"

// Demon palms reach for where the hero stands when they leave. Those that have not left go with a dead hero.

struct PvPMoZhangData : SkillBullet {};

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvPSkillMoZhangMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i)
            cast.release(isSuper(cast.skill) ? templates.MoZhangLV6Entity : templates.MoZhangEntity,
                PvPMoZhangData{cast.bullet(i)});
    });
}

static void flyPalms(Step& step) {
    step.world.each([&](Entity self, PvPMoZhangData& palm, const Transform&) {
        if (palm.bMove) return;
        if (playerAttribute.HP <= 0) step.next.destroy(self);
        palm.aim(angleOf(playerAttribute.pos - palm.createPos));
    });
    flyAtHero<PvPMoZhangData>(step, step.world.one<EffectConfigData>().MoZhangBoomEntity);
}

void addMirrorPalms(Schedule& schedule) {
    addMirrorCaster<PvPSkillMoZhangMo>(schedule, "CreatePvPMoZhangSystem", cast);
    addBullets<PvPMoZhangData>(schedule, "PvPMoZhangSystem", flyPalms);
}
