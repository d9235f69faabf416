#include "battle/mirror/mirror.h"

// Flying swords dart out anywhere, turn to the hero while they slow down, and then strike. Super ones leave as a ring
// that winds outwards, swing round to the hero and break at their first hit.

namespace {

struct PvpFeiJianComponentData : SkillBullet {
    float longUpTime = 0; // seconds since it left
    float cunSpeed = 0;   // while it turns
};
struct PvpFeiJianSuperComponentData : PvpFeiJianComponentData {};

}

static constexpr float braking = 3;                       // a second, while they turn
static constexpr float turning = 500, superTurning = 300; // degrees a second

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpFeiJianMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            PvpFeiJianComponentData sword{cast.rolledBullet(i)};
            if (!isSuper(cast.skill)) {
                sword.moveDir = cast.aim(); // it takes any way when it leaves, but an aim may move the chance on
                cast.release(templates.FeiJianEntity, sword);
                continue;
            }
            sword.aim(360 / float(cast.skill.bullet_num) * float(i));
            sword.bullet_damageTimes = 0;
            cast.release(templates.FeiJianSuperEntity, PvpFeiJianSuperComponentData{sword});
        }
    });
}

static void advance(const SkillBullet& sword, Transform& place, float way) { place.position += sword.moveDir * way; }

static void turnToHero(PvpFeiJianComponentData& sword, Transform& place, float most, bool brakes, float dt) {
    sword.moveDir = turnTo(place, playerAttribute.pos, most * dt);
    if (brakes) sword.cunSpeed *= clamped(1 - braking * dt, 0.0f, 1.0f);
    advance(sword, place, sword.cunSpeed * dt);
}

// False when its time is over.
static bool ages(Step& step, Entity self, PvpFeiJianComponentData& sword) {
    sword.longUpTime += step.dt;
    sword.liveTime -= step.dt;
    if (sword.liveTime > 0) return true;
    step.next.destroy(self);
    return false;
}

static void flySwords(Step& step) {
    Random& random = step.world.one<Random>();
    const Entity effect = step.world.one<EffectConfigData>().TongaYongEntity;
    step.world.each([&](Entity self, PvpFeiJianComponentData& sword, Transform& place) {
        if (!sword.bMove) {
            if (!leaves(sword, step.dt)) return;
            sword.aim(anyAngle(random));
            place = {sword.createPos, sword.scale, aboutZ(sword.angle)};
            sword.cunSpeed = sword.speed * 0.5f;
        }
        if (!ages(step, self, sword)) return;
        if (sword.longUpTime <= 0.1f) {
            advance(sword, place, sword.speed * step.dt);
        } else if (sword.longUpTime <= 1) {
            turnToHero(sword, place, turning, true, step.dt);
        } else {
            sword.moveDir = turnTo(place, playerAttribute.pos);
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
            sword.cunSpeed = sword.speed;
        }
        if (!ages(step, self, sword)) return;
        if (sword.longUpTime <= 0.5f) {
            windOut(sword, place, 0, step.dt);
        } else {
            if (sword.longUpTime > 1.5f) sword.cunSpeed = sword.speed;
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
