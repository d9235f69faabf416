/*
 * Turns each due slot into bullets of one of two kinds, chosen by whether the skill is super. A
 * brick gets a random drift and spin at the cast and is set in motion by dropBricks when it
 * appears; a seal gets a fixed direction and leaves flight and hits to flyAtHero. Both wound
 * through strikeHero, which also removes them.
 */
#include "battle/mirror/mirror.h"
#include "engine/log.h"

// Bricks are thrown up and tumble down; in their super form they are seals that spin away on all sides. Either breaks
// at its first hit.

namespace {

struct PvpQZComponentData : SkillBullet {
    float horizontalRandom = 0, angularRandom = 0; // units and radians a second
};
struct PvpSFKDYComponentData : SkillBullet {};

}

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpQingZhuanMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        const int count = cast.skill.bullet_num;
        for (int i = 0; i < count; ++i) {
            SkillBullet bullet = cast.bullet(isSuper(cast.skill) ? i : i + 1);
            // strikeHero counts down before it compares, so 0 becomes -1 and the first hit
            // destroys the bullet, whatever number the skill gives.
            bullet.bullet_damageTimes = 0;
            if (isSuper(cast.skill)) {
                bullet.aim(360 / float(count) * float(i));
                cast.release(templates.SiFangKongDongYinEntity, PvpSFKDYComponentData{bullet});
                logInfo("创建了四方空洞印");
                continue;
            }
            PvpQZComponentData brick{bullet};
            // Moves the draw to both sides of zero: a draw of 0 gives -3, a draw of 5 gives 2.
            brick.horizontalRandom = float(cast.random.below(6)) - 3;
            brick.angularRandom = float(cast.random.below(10)) - 5;
            // The empty Motion has to be there from the cast on, because dropBricks visits only
            // entities that have one.
            makeHostile(step, templates.QingZhuanEntity, parked(cast.from), brick, Motion{});
            logInfo("创建了青砖");
        }
    });
}

static void dropBricks(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().MoZhangBoomEntity;
    step.world.each([&](Entity self, PvpQZComponentData& brick, Transform& place, Motion& motion) {
        if (!brick.bMove) {
            // The throw is set once, in the step the brick appears. Later steps only check its
            // time and its distance to the hero.
            if (appears(brick, place, step.dt))
                motion = {{brick.horizontalRandom, brick.speed, 0}, brick.angularRandom, 3};
            return;
        }
        if (expires(step, self, brick.liveTime)) return;
        strikeHero(step, self, brick, place, effect);
    });
}

static void spinSeals(Step& step) {
    step.world.each([](PvpSFKDYComponentData& seal) {
        // A fixed amount for each step, so 36 steps make a full turn; moveDir is left alone.
        if (seal.bMove) seal.angle += 10;
    });
    flyAtHero<PvpSFKDYComponentData>(step, step.world.one<EffectConfigData>().MoZhangBoomEntity);
}

void addMirrorBricks(Schedule& schedule) {
    addMirrorCaster<PvpQingZhuanMo>(schedule, "CreatePvpQZSystem", cast);
    addBullets<PvpQZComponentData>(schedule, "PvpQZSystem", dropBricks);
    addBullets<PvpSFKDYComponentData>(schedule, "PvpSFKDYSystem", spinSeals);
}
