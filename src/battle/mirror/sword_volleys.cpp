/*
 * Casts volleys of swords and follows each one to its end. eachSword works out angle and delay of
 * a shot and whether it is a second one, and cast turns that into a bullet. flySwords moves them,
 * hands those in flight to stabHero and logs why the others ended.
 */
#include "battle/mirror/sword_volleys.h"

#include "battle/skills/sword_volleys.h"
#include "engine/log.h"

// Volleys of swords at the hero; their bursts form a cross about the line between the two.

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpNewQingYunJianMo>(step, [&](const MirrorCast& cast, PvpNewQingYunJianMo& slot) {
        const Vec3 way = playerAttribute.pos - cast.from;
        // The second angle points from the hero back to the caster, straight against the first.
        eachSword(slot, angleOf(way), angleOf(way * -1), [&](const SwordShot& shot) {
            SkillBullet sword = cast.rolledBullet(shot.index);
            sword.aim(shot.degrees);
            sword.delayTime = shot.delay;
            cast.release(shot.isSecond ? templates.NewQingYunJianLV6Entity : templates.NewQingYunJianEntity,
                PvpNewQYJComponentData{sword});
        });
    });
}

void stabHero(Step& step, Entity self, SkillBullet& sword, const Transform& place) {
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    if (strikeHero(step, self, sword, place, effect) && sword.bullet_damageTimes < 1)
        logInfo("子弹伤害次数用尽，销毁子弹实体");
}

static void flySwords(Step& step) {
    step.world.each([&](Entity self, PvpNewQYJComponentData& sword, Transform& place) {
        // Noted before flySword can change it. That call also returns false for a sword still
        // waiting or just leaving, and neither of them has ended, so they must not be logged.
        const bool hadLeft = sword.bMove;
        if (flySword(step, self, sword, place)) return stabHero(step, self, sword, place);
        if (!hadLeft) return;
        const bool isTooFar = isOutOfRange(sword, place.position);
        logInfo(isTooFar ? "子弹超出范围，销毁子弹实体" : "子弹生存时间用尽，销毁子弹实体");
    });
}

void addMirrorSwordVolleys(Schedule& schedule) {
    addMirrorCaster<PvpNewQingYunJianMo>(schedule, "CreatePvpNewQYJSystem", cast);
    addBullets<PvpNewQYJComponentData>(schedule, "PvpNewQYJSystem", flySwords);
}
