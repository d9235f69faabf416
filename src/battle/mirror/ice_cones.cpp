/*
 * Casts two sorts of cones and handles what their hits leave behind. The slot counts casts, and
 * when the count is full castFrostCones adds a band from a second skill before the usual fan.
 * Cones that can break fly through flyCones, which adds shards and an extra cost to the hit that
 * strikeHero has already booked; shards and unbreakable cones take the plain flight of flyOn.
 */
#include "battle/skills/ice_cones.h"

#include "battle/mirror/mirror.h"

// Ice cones in a fan, and every few casts a band of frost cones. The first hit of a risen cone breaks it into shards.

namespace {

struct PvpBZComponentData : SkillBullet {};  // a cone
struct PvpBZ2ComponentData : SkillBullet {}; // a shard
struct PvpBZ3ComponentData : SkillBullet {}; // a cone that does not break
struct PvpBFBComponentData : SkillBullet {}; // a frost cone

}

static void castCones(const MirrorCast& cast) {
    const EcsSkillMo& skill = cast.skill;
    const auto& templates = cast.step.world.one<SkillConfigData>();
    // The look changes one star before the behaviour: at starLv 4 a cone has the new template but
    // still breaks, and from 5 on it is a PvpBZ3ComponentData.
    const Entity original = skill.starLv > 3 || isSuper(skill) ? templates.BingZhui3Entity : templates.BingZhuiEntity;
    for (int i = 0; i < skill.bullet_num; ++i) {
        SkillBullet cone = cast.bullet(i);
        // The aim is taken anew for each cone, so when the hero stands on the opponent each one
        // gets a random direction of its own.
        cone.aim(angleOf(cast.aim()) + fanAngle(i, skill.bullet_num, 5));
        if (skill.starLv >= 5)
            cast.release(original, PvpBZ3ComponentData{cone});
        else
            cast.release(original, PvpBZComponentData{cone});
    }
}

static void castFrostCones(const MirrorCast& cones) {
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(mirrored(cones.skill.extraSkillId[1]));
    if (!skill) return;
    // A cast of its own, so that bullet takes its values from the frost skill and not from that of
    // the cones.
    const MirrorCast cast{cones.step, *skill, 0, cones.from, cones.random};
    for (int i = 0; i < skill->bullet_num; ++i) {
        SkillBullet cone = cast.bullet(i);
        cone.aim(cast.aim());
        // All cones of the band have the same course as long as the hero is not on the opponent;
        // only their starting points are moved sideways.
        cone.createPos += asideInBand(cone.moveDir, i, skill->bullet_num, cast.random);
        cast.release(cast.step.world.one<SkillConfigData>().BingFengBaoEntity, PvpBFBComponentData{cone});
    }
}

static void cast(Step& step) {
    eachMirrorCast<PvpBingZhuiMo>(step, [](const MirrorCast& cast, SkillSlot& slot) {
        // With an emit_number of 3 at this index the count goes 1, 2, 3, and the third cast brings
        // the band and starts again from 0. A value of 1 or less brings it with every cast.
        if (++slot.skillCount >= slot.skillData.emit_number[1]) {
            slot.skillCount = 0;
            castFrostCones(cast);
        }
        castCones(cast);
    });
}

// Each hit costs a cone that can break two of its hits.
template<class Cone> static void flyCones(Step& step, Entity effect, int breaksFrom) {
    flyAtHero<Cone>(step, effect, [&](Entity self, SkillBullet& cone, Vec3 place) {
        // strikeHero has raised the count before this runs, so 1 means the first hit, and later
        // hits make no more shards.
        if (cone.bullet_damageCount == 1 && cone.skillLV >= breaksFrom)
            for (int i = 0; i < 3; ++i)
                makeHostile(step, step.world.one<SkillConfigData>().BingZhui2Entity, parked(place),
                    PvpBZ2ComponentData{shardOf(cone, place, i, 2)});
        // The second of the two hits: a cone with bullet_damageTimes 4 falls to 2 at the first
        // wound and to 0 at the next, where it goes.
        if (--cone.bullet_damageTimes < 1) step.next.destroy(self);
    });
}

static void flyCommonCones(Step& step) {
    flyCones<PvpBZComponentData>(step, step.world.one<EffectConfigData>().BingZhuiBoomEntity, 2);
}
static void flyFrostCones(Step& step) {
    flyCones<PvpBFBComponentData>(step, step.world.one<EffectConfigData>().MoZhangBoomEntity, 0);
}
template<class Bullet> static void flyOn(Step& step) {
    flyAtHero<Bullet>(step, step.world.one<EffectConfigData>().MoZhangBoomEntity);
}

void addMirrorIceCones(Schedule& schedule) {
    addMirrorCaster<PvpBingZhuiMo>(schedule, "CreatePvpBingZhuiSystem", cast);
    addBullets<PvpBZComponentData>(schedule, "PvpBZSystem", flyCommonCones);
    addBullets<PvpBZ2ComponentData>(schedule, "PvpBZ2System", flyOn<PvpBZ2ComponentData>);
    addBullets<PvpBZ3ComponentData>(schedule, "PvpBZ3System", flyOn<PvpBZ3ComponentData>);
    addBullets<PvpBFBComponentData>(schedule, "PvpBingFengBaoSystem", flyFrostCones);
}
