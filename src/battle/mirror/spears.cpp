/*
 * Casts fans of spears and leaves their flight to flyAtHero. cast picks one of two record types by
 * isSuper, and each type has its own system, though both fly by the same template and burst with
 * the same effect.
 */
#include "battle/mirror/mirror.h"

// Fire spears fly straight, fanned out around the hero; the fan of super ones is twice as wide.

namespace {

struct PvpHJQComponentData : SkillBullet {};
struct PvpHJQLV6ComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpSkillHuoJianQiangMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        const bool isStrong = isSuper(cast.skill);
        const float aim = angleOf(playerAttribute.pos - cast.from);
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            SkillBullet spear = cast.bullet(i);
            // The angle to the hero is taken once for the whole cast, so the spears differ by
            // their index alone. This replaces whatever aim the bullet came with. Strong spears
            // pass 10 to fanAngle, the others 5.
            spear.aim(aim + fanAngle(i, cast.skill.bullet_num, isStrong ? 10 : 5));
            if (isStrong)
                cast.release(templates.HuoJianQiangLV6Entity, PvpHJQLV6ComponentData{spear});
            else
                cast.release(templates.HuoJianQiangEntity, PvpHJQComponentData{spear});
        }
    });
}

template<class Spear> static void flySpears(Step& step) {
    flyAtHero<Spear>(step, step.world.one<EffectConfigData>().HuoJianQiangBoomEntity);
}

void addMirrorSpears(Schedule& schedule) {
    addMirrorCaster<PvpSkillHuoJianQiangMo>(schedule, "CreatePvpHuoJianQiangSystem", cast);
    addBullets<PvpHJQComponentData>(schedule, "PvpHKQSystem", flySpears<PvpHJQComponentData>);
    addBullets<PvpHJQLV6ComponentData>(schedule, "PvpHJQLV6System", flySpears<PvpHJQLV6ComponentData>);
}
