/*
 * Carries one skill of the duel opponent from cast to wound. Each slot that is due becomes a ring
 * of bullets in one of two component types, and the type decides which system moves them:
 * flyBlades steers at the hero, flySuperBlades follows a spiral. Both end in wearHeroDown, which
 * spaces the wounds out and never uses a blade up, so a blade goes only when its liveTime has run
 * out.
 */
#include "battle/mirror/mirror.h"

// Blades leave on all sides and turn to the hero, back from the edges of the screen, until their last second. Super
// ones wind outwards, faster and faster.

namespace {

struct PvpSkillXZLJComponentData : PacedBullet {};
struct PvpSkillZLJLV6ComponentData : PacedBullet {};

}

static constexpr float turning = 300;    // degrees a second
static constexpr float straightTime = 1; // the last seconds, without a turn

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpSkillZhanLongJueMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        for (int i = 0; i < cast.skill.bullet_num; ++i) {
            SkillBullet blade = cast.bullet(i);
            // Spreads the blades evenly over the circle: with a bullet_num of 6 they leave at 0,
            // 60, 120 and so on up to 300 degrees.
            blade.aim(360 / float(cast.skill.bullet_num) * float(i));
            if (isSuper(cast.skill))
                cast.release(templates.ZhanLongJueLV6Entity, PvpSkillZLJLV6ComponentData{{blade}});
            else
                cast.release(templates.ZhanLongJueEntity, PvpSkillXZLJComponentData{{blade}});
        }
    });
}

static void flyBlades(Step& step) {
    const auto& screen = step.world.one<MainCameraData>();
    const Entity effect = step.world.one<EffectConfigData>().ZhanLongJueBoomEntity;
    step.world.each([&](Entity self, PvpSkillXZLJComponentData& blade, Transform& place) {
        if (!blade.bMove && !appears(blade, place, step.dt)) return;
        if (blade.liveTime > straightTime) {
            // The turn is capped for each step, at 6 degrees when dt is 0.02, so a blade curves
            // round instead of snapping to the hero.
            blade.moveDir = turnTo(place, playerAttribute.pos, turning * step.dt);
            if (flyWithinScreen(screen, blade, place, step.dt)) face(blade, place);
        } else {
            // Keeps the heading of the last turn, and the edges of the screen no longer hold the
            // blade.
            place.position += blade.moveDir * (blade.speed * step.dt);
        }
        // Comes before the wound, so that a blade whose time is up does no more harm.
        if (expires(step, self, blade.liveTime)) return;
        wearHeroDown(step, blade, place, effect);
    });
}

static void flySuperBlades(Step& step) {
    const Entity effect = step.world.one<EffectConfigData>().ZhanLongJueBoomEntity;
    step.world.each([&](Entity self, PvpSkillZLJLV6ComponentData& blade, Transform& place) {
        if (blade.bMove) {
            windOut(blade, place, 90, step.dt);
            expires(step, self, blade.liveTime);
        } else if (!appears(blade, place, step.dt)) {
            return;
        }
        wearHeroDown(step, blade, place, effect);
    });
}

void addMirrorBlades(Schedule& schedule) {
    addMirrorCaster<PvpSkillZhanLongJueMo>(schedule, "CreatePvpZLJSystem", cast);
    addBullets<PvpSkillXZLJComponentData>(schedule, "PvpSkillXZLJSystem", flyBlades).needs<MainCameraData>();
    addBullets<PvpSkillZLJLV6ComponentData>(schedule, "PvpSkillZLJLV6System", flySuperBlades);
}
