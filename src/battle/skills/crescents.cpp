/*
 * Common and super crescents share one flight, flyAll, which lets them appear, moves them, ages
 * them and has them pierce. What sets the super ones apart hangs on its onMoved callback, where
 * flySuperCrescents counts the time and calls scatter. The small ones get a type and a system of
 * their own and fly by flyToLastTick instead of flyWithinScreen.
 */
#include "battle/skills/skill.h"

// Crescents bounce to and fro within the screen and cut through everyone. Super ones scatter small ones from time to
// time. Each cast asks the camera to shake.

namespace {

struct SkillXYFWComponentData : SkillBullet {};
struct SkillXYFWSuperComponentData : SkillBullet {
    float bandTime = 0; // since it last scattered
};
struct SkillXYFWSonComponentData : SkillBullet {};

}

static constexpr float scatterTime = 2, sonTime = 5; // seconds

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillXinYueFeiWuMo>(step, [&](const SkillSlot& slot, Random& random) {
        // Stands outside the loop, so a cast shakes the camera once however many crescents it
        // throws.
        step.next.add(step.world.one<MainCameraData>().entity, ShakeData{.Duration = 0.5f, .Intensity = 1});
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet crescent = bulletOf(skill, i, slot.playerId, random);
            crescent.moveDir = {0.5f, 0.5f, 0};
            if (isSuper(skill))
                release(step, templates.XinYueFeiWuSuperEntity, SkillXYFWSuperComponentData{crescent});
            else
                release(step, templates.XinYueFeiWuEntity, SkillXYFWComponentData{crescent});
        }
    });
}

static void scatter(Step& step, const SkillBullet& crescent, Vec3 place) {
    // Eight times 45 degrees closes the circle: 0, 45, 90 and so on up to 315.
    for (int i = 0; i < 8; ++i) {
        // Takes over the SkillBullet part of the crescent, with its damage and buffs; bandTime
        // stays behind.
        SkillXYFWSonComponentData son{crescent};
        // The crescent is in flight, so its bMove is set and has to be cleared for the son to
        // begin anew. With leavesHero off and createPos set below, it starts at the crescent and
        // not at the hero.
        son.bMove = son.leavesHero = false;
        son.aim(45 * float(i));
        son.createPos = place;
        son.liveTime = sonTime;
        step.next.make(step.world.one<SkillConfigData>().XinYueFeiWuSonEntity, parked(place), son);
    }
}

// onMoved gets the crescent and its place after the move, once per step of flight and not while it
// waits.
template<class Crescent, class OnMoved> static void flyAll(Step& step, OnMoved&& onMoved) {
    const auto& screen = step.world.one<MainCameraData>();
    step.world.each([&](Entity self, Crescent& crescent, Transform& place, const Triggers& contacts) {
        if (!crescent.bMove) {
            appears(crescent, place, step.dt);
            return;
        }
        flyWithinScreen(screen, crescent, place, step.dt);
        face(crescent, place);
        // The answer is not used, so in its last step a crescent still calls onMoved and pierces.
        expires(step, self, crescent.liveTime);
        onMoved(crescent, place.position);
        pierce(step, crescent, contacts, eSkillType::XinYueFeiWu);
    });
}

static void flyCrescents(Step& step) {
    flyAll<SkillXYFWComponentData>(step, [](const SkillBullet&, Vec3) {});
}

static void flySuperCrescents(Step& step) {
    flyAll<SkillXYFWSuperComponentData>(step, [&](SkillXYFWSuperComponentData& crescent, Vec3 place) {
        // Counts flying time, as flyAll returns before this while the crescent waits.
        crescent.bandTime += step.dt;
        if (crescent.bandTime < scatterTime) return;
        // Starts again from zero, dropping what ran over. A crescent that flies for 7 seconds
        // scatters at about 2, 4 and 6, which makes 24 small ones.
        crescent.bandTime = 0;
        scatter(step, crescent, place);
    });
}

static void flySons(Step& step) {
    step.world.each([&](Entity self, SkillXYFWSonComponentData& son, Transform& place, const Triggers& contacts) {
        // The sons strike in those steps for which flyToLastTick returns true.
        if (flyToLastTick(step, self, son, place)) pierce(step, son, contacts, eSkillType::XinYueFeiWu);
    });
}

void addCrescents(Schedule& schedule) {
    addCaster<SkillXinYueFeiWuMo>(schedule, "CreateXYFWSystem", cast).needs<MainCameraData>();
    addBullets<SkillXYFWComponentData>(schedule, "SkillXYFWSystem", flyCrescents).needs<MainCameraData>();
    addBullets<SkillXYFWSuperComponentData>(schedule, "SkillXYFWSuperSystem", flySuperCrescents)
        .needs<MainCameraData>();
    addBullets<SkillXYFWSonComponentData>(schedule, "SkillXYFWSonSystem", flySons).needs<MainCameraData>();
}
