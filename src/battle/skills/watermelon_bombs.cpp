/*
 * Throws bombs on computed arcs. The caster fixes the target point, fly() gives the bomb its
 * velocity when it appears and then moves it under gravity, and on arrival burst() makes the blast
 * while bounce() picks the next target or lets the bomb end. The bomb itself looks at no contacts;
 * what harm it does comes from the blast. Plain and super bombs share this code and differ in type
 * and template.
 */
#include "battle/skills/skill.h"

// Watermelons are lobbed at the nearest monster, burst where it stood and bounce on to the next.

namespace {

struct XGZDComponentData : SkillBullet {
    Vec3 targetPoint, velocity;
};
// A type of its own, so that each of the two systems made from fly() has a component to ask for.
struct XGZDSuperComponentData : XGZDComponentData {};

}

static constexpr float gravity = 19.8f;
static constexpr float height = 2; // of an arc above its higher end

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillXiGuaZhaDanMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            XGZDComponentData bomb{bulletOf(skill, i, slot.playerId, random)};
            // The place is taken at the cast and does not follow the monster, which may have
            // walked on by the time the bomb lands.
            bomb.targetPoint = playerAttribute.nearMonsterInfo.monsterData.pos;
            if (isSuper(skill))
                release(step, templates.XiGuaZhaDanSuperEntity, XGZDSuperComponentData{bomb});
            else
                release(step, templates.XiGuaZhaDanEntity, bomb);
        }
    });
}

// The speed at which a throw from one point lands on the other. Rise and fall are timed apart,
// since the ends may differ in height, and the level way is spread over both. On even ground each
// takes about 0.45 seconds, so a target 9 away needs about 10 a second sideways and 8.9 upwards.
// As the top is above both ends, the time is not zero even when they are the same point.
static Vec3 arc(Vec3 from, Vec3 to) {
    const float top = (from.y > to.y ? from.y : to.y) + height;
    const float rise = root(2 * (top - from.y) / gravity), fall = root(2 * (top - to.y) / gravity);
    const Vec3 way = (to - from) / (rise + fall);
    return {way.x, gravity * rise, way.z};
}

static void burst(Step& step, const XGZDComponentData& bomb, Vec3 place) {
    SkillBoomComponentData boom = blastOf(bomb, eSkillType::XiGuaZhaDan);
    boom.explosionDecay = true;
    step.next.make(step.world.one<EffectConfigData>().XiGuaBoomEntity, Transform{place, bomb.scale},
        EffectDeletData{bomb.liveTime}, boom);
}

// False when it does not go on.
static bool bounce(Step& step, XGZDComponentData& bomb, Vec3 place) {
    // Counted from 0, a limit of 2 allows two bounces and so three bursts; a limit of 0 allows one
    // burst and no bounce.
    if (++bomb.bullet_damageCount > bomb.bullet_damageTimes || !bomb.bullet_damageTimes) return false;
    const NearestMonsters nearest = nearestMonsters(step.world, place);
    if (!nearest.first) return false;
    // The second nearest is preferred, as the nearest may well be the monster that the bomb has
    // just burst at. With only one about, the bomb goes for that one again.
    bomb.targetPoint = (nearest.second ? nearest.second : nearest.first)->pos;
    bomb.velocity = arc(place, bomb.targetPoint);
    return true;
}

template<class Bomb> static void fly(Step& step) {
    step.world.each([&](Entity self, Bomb& bomb, Transform& place) {
        if (!bomb.bMove) {
            // The arc can be worked out only now, when the bomb has its starting place. It begins
            // to move on the next tick.
            if (appears(bomb, place, step.dt)) bomb.velocity = arc(place.position, bomb.targetPoint);
            return;
        }
        bomb.velocity.y -= gravity * step.dt;
        place.position += bomb.velocity * step.dt;
        if (distance(place.position, bomb.targetPoint) <= 0.2f) {
            burst(step, bomb, place.position);
            if (!bounce(step, bomb, place.position)) step.next.destroy(self);
        }
        expires(step, self, bomb.liveTime);
    });
}

void addWatermelonBombs(Schedule& schedule) {
    addCaster<SkillXiGuaZhaDanMo>(schedule, "CreateXiGuaZhaDanSystem", cast);
    addBullets<XGZDComponentData>(schedule, "XiGuaZhaDanSystem", fly<XGZDComponentData>);
    addBullets<XGZDSuperComponentData>(schedule, "XiGuaZhaDanSuperSystem", fly<XGZDSuperComponentData>);
}
