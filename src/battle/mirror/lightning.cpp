/*
 * Casts bolts at a fixed place and hands their landing to landBolts, which is shared with the
 * hero's skill. The wound does not come from here: PvpBoomComponentData is the explosion that
 * blast in mirror.cpp times and measures against the hero.
 */
#include "battle/skills/lightning.h"

#include "battle/mirror/mirror.h"

// Lightning strikes where the hero stood at the cast; who has moved on by then is spared.

namespace {

struct PvpSDComponentData : SkillBullet {};
struct PvpSDLV6ComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpShanDianMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            SkillBullet bolt = cast.bullet(i);
            // Replaces the opponent's place, which bullet has filled in. It is read once, so the
            // bolt does not follow the hero.
            bolt.createPos = playerAttribute.pos;
            if (isSuper(cast.skill))
                cast.release(templates.ShanDianLV6Entity, PvpSDLV6ComponentData{bolt});
            else
                cast.release(templates.ShanDianEntity, PvpSDComponentData{bolt});
        }
    });
}

// The explosion type makes this the opponent's lightning, as blast looks only at
// PvpBoomComponentData and wounds only the hero.
static void landCommonBolts(Step& step) {
    landBolts<PvpBoomComponentData, PvpSDComponentData>(step, step.world.one<EffectConfigData>().ShanDianBoomEntity, 1);
}
static void landSuperBolts(Step& step) {
    landBolts<PvpBoomComponentData, PvpSDLV6ComponentData>(
        step, step.world.one<EffectConfigData>().ShanDianLV6BoomEntity, 2);
}

void addMirrorLightning(Schedule& schedule) {
    addMirrorCaster<PvpShanDianMo>(schedule, "CreatePvpSDSystem", cast).needs<MonsterData>();
    addBullets<PvpSDComponentData>(schedule, "PvpSDSystem", landCommonBolts);
    addBullets<PvpSDLV6ComponentData>(schedule, "PvpSDLV6System", landSuperBolts);
}
