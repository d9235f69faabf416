#include "battle/skills/sword_volleys.h"

#include "battle/mirror/mirror.h"

// Volleys of swords at the hero; their bursts form a cross about the line between the two.

struct PvpNewQYJComponentData : SkillBullet {};

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpNewQingYunJianMo>(step, [&](const MirrorCast& cast, PvpNewQingYunJianMo& slot) {
        const Vec3 way = playerAttribute.pos - cast.from;
        eachSword(slot, angleOf(way), angleOf(way * -1), [&](const SwordShot& shot) {
            SkillBullet sword = cast.rolledBullet(shot.index);
            sword.aim(shot.degrees);
            sword.delayTime = shot.delay;
            cast.release(shot.isSecond ? templates.NewQingYunJianLV6Entity : templates.NewQingYunJianEntity,
                PvpNewQYJComponentData{sword});
        });
    });
}

static void flySwords(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    step.world.each([&](Entity self, PvpNewQYJComponentData& sword, Transform& place) {
        if (flySword(step, self, sword, place)) strikeHero(step, self, sword, place, effect);
    });
}

void addMirrorSwordVolleys(Schedule& schedule) {
    addMirrorCaster<PvpNewQingYunJianMo>(schedule, "CreatePvpNewQYJSystem", cast);
    addBullets<PvpNewQYJComponentData>(schedule, "PvpNewQYJSystem", flySwords);
}
