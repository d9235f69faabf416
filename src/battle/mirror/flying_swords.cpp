/*
 * Casts homing swords and flies them through phases that longUpTime, counted from the moment they
 * appear, selects. The common and the super kind have a system each, but share turnToHero for the
 * curved part of the way, where cunSpeed is the current speed and speed the full one. Every step
 * of flight ends in strikeHero, unless the sword has expired just before.
 */
#include "battle/mirror/mirror.h"

// Flying swords dart out anywhere, turn to the hero while they slow down, and then strike. Super ones leave as a ring
// that winds outwards, swing round to the hero and break at their first hit.

namespace {

struct PvpFeiJianComponentData : DartingBullet {};
struct PvpFeiJianSuperComponentData : PvpFeiJianComponentData {};

}

static constexpr float turning = 500, superTurning = 300; // degrees a second

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpFeiJianMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            PvpFeiJianComponentData sword{{cast.rolledBullet(i)}};
            if (!isSuper(cast.skill)) {
                sword.moveDir = cast.aim(); // it takes any way when it leaves, but an aim may move the chance on
                cast.release(templates.FeiJianEntity, sword);
                continue;
            }
            sword.aim(360 / float(cast.skill.bullet_num) * float(i));
            // Makes the first hit the last: strikeHero lowers this to -1 and destroys the sword.
            sword.bullet_damageTimes = 0;
            cast.release(templates.FeiJianSuperEntity, PvpFeiJianSuperComponentData{sword});
        }
    });
}

// The order matters: the new heading and the lowered speed both count for the advance of this same
// step. `most` is in degrees a second, so 500 allows 10 degrees in a step of 0.02 s.
static void turnToHero(PvpFeiJianComponentData& sword, Transform& place, float most, bool brakes, float dt) {
    sword.moveDir = turnTo(place, playerAttribute.pos, most * dt);
    if (brakes) brake(sword, dt);
    advance(sword, place, sword.cunSpeed * dt);
}

static void flySwords(Step& step) {
    Random& random = step.world.one<Random>();
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    step.world.each([&](Entity self, PvpFeiJianComponentData& sword, Transform& place) {
        if (!sword.bMove && !dartsOut(sword, place, random, step.dt)) return;
        sword.longUpTime += step.dt;
        if (expires(step, self, sword.liveTime)) return;
        // Straight on at full speed for the first tenth of a second, then a braked curve until a
        // full second has passed, then straight at the hero.
        if (sword.longUpTime <= 0.1f) {
            advance(sword, place, sword.speed * step.dt);
        } else if (sword.longUpTime <= 1) {
            turnToHero(sword, place, turning, true, step.dt);
        } else {
            // Without a limit the sword faces the hero at once, however far it had still to turn.
            sword.moveDir = turnTo(place, playerAttribute.pos);
            // A sword that has several hits left stays on the hero; without this stop it would
            // shoot past and turn back in every step.
            if (!isNearHero(place.position, 0.1f)) advance(sword, place, sword.speed * step.dt);
        }
        strikeHero(step, self, sword, place, effect);
    });
}

static void flySuperSwords(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().MoZhangBoomEntity;
    step.world.each([&](Entity self, PvpFeiJianSuperComponentData& sword, Transform& place) {
        if (!sword.bMove) {
            if (!appears(sword, place, step.dt)) return;
            // The curve flies at cunSpeed, so it has to start from the full speed.
            sword.cunSpeed = sword.speed;
        }
        sword.longUpTime += step.dt;
        if (expires(step, self, sword.liveTime)) return;
        if (sword.longUpTime <= 0.5f) {
            windOut(sword, place, 0, step.dt);
        } else {
            // Undoes the braking of the half second before, so that the last approach is at full
            // speed again.
            if (sword.longUpTime > 1.5f) sword.cunSpeed = sword.speed;
            // Brakes only between 1 and 1.5 seconds. From 0.5 to 1 the sword already turns to the
            // hero, but keeps its speed.
            turnToHero(sword, place, superTurning, sword.longUpTime > 1 && sword.longUpTime <= 1.5f, step.dt);
        }
        strikeHero(step, self, sword, place, effect);
    });
}

void addMirrorFlyingSwords(Schedule& schedule) {
    addMirrorCaster<PvpFeiJianMo>(schedule, "CreatePvpFeiJianSystem", cast);
    addBullets<PvpFeiJianComponentData>(schedule, "PvpFeiJianSystem", flySwords);
    addBullets<PvpFeiJianSuperComponentData>(schedule, "PvpFeijianSuperSystem", flySuperSwords);
}
