#include "battle/skills/frost_stars.h"

#include "battle/mirror/mirror.h"

// Frost stars fall where the hero stood at the cast. They burst when they land and, weaker, when they melt. Super ones
// seek monsters as the hero's do, which in a duel is the opponent itself: they take no hit points from those, and only
// their melting wounds a hero who stands close by.

namespace {

struct PvpSDXXComponentData : FrostStar {};
struct PvpSDXXSuperComponentData : FrostStar {};
struct PvpSDXX99ComponentData : SkillBullet {};     // comes with a super one when the hero is the dragon prince
struct PvpSDXXSuper2ComponentData : SkillBullet {}; // sent after a super one

}

static void cast(Step& step) {
    eachMirrorCast<PvpSkillShuangDongXinXingMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        const EcsSkillMo& skill = cast.skill;
        const Entity original = frostStarTemplate(step, skill);
        for (int i = 0; i < skill.bullet_num; ++i) {
            FrostStar star{cast.bullet(i), i == 0, skill.extraHeroId, skill.extraSkillId};
            star.createPos = playerAttribute.pos;
            if (isSuper(skill))
                makeHostile(step, original, parked(star.createPos), PvpSDXXSuperComponentData{star});
            else
                makeHostile(step, original, parked(star.createPos), PvpSDXXComponentData{star});
        }
    });
}

template<class Star, class Land> static void drop(Step& step, Land&& land) {
    dropFrostStars<PvpBoomComponentData, Star>(step, land);
}

static void dropStars(Step& step) {
    drop<PvpSDXXComponentData>(step, [&](Entity self, const SkillBullet& star, Transform& place) {
        place.position = star.createPos;
        step.next.add(self, PvpBoomComponentData{burstOf(star)});
    });
}

static void dropExtraStars(Step& step) {
    drop<PvpSDXX99ComponentData>(step, [&](Entity self, SkillBullet& star, Transform& place) {
        place.position = star.createPos = placeOnAny(step, star);
        step.next.add(self, PvpBoomComponentData{burstOf(star)});
    });
}

static void addExtraStars(Step& step, const FrostStar& star) {
    if (playerAttribute.playerTypeID != star.extraHeroId) return;
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(mirrored(star.extraSkillId[playerAttribute.starLV]));
    if (!skill) return;
    const MirrorCast cast{step, *skill, star.playerID, playerAttribute.pos, step.world.one<Random>()};
    for (int i = 1; i <= skill->bullet_num; ++i)
        cast.release(frostStarTemplate(step, *skill), PvpSDXX99ComponentData{cast.rolledBullet(i)});
}

// Only the first of a cast comes down to be seen. The others strike from where they waited, and melt there in vain.
static void dropSuperStars(Step& step) {
    const Entity original = step.world.one<SkillConfigData>().ShuangDongXinXing6Entity;
    drop<PvpSDXXSuperComponentData>(step, [&](Entity, FrostStar& star, Transform& place) {
        star.createPos = placeFor(step, star);
        if (star.isMain) place.position = star.createPos;
        hitAndFollow(step, star, [&](const SkillBullet& next) {
            makeHostile(step, original, Transform{next.createPos, 0}, PvpSDXXSuper2ComponentData{next},
                DebugName{"SDXXSuper2"});
        });
        addExtraStars(step, star);
    });
}

static void dropNextStars(Step& step) {
    drop<PvpSDXXSuper2ComponentData>(
        step, [&](Entity, const SkillBullet& star, Transform&) { hitAround(step, star, [](const MonsterData&) {}); });
}

void addMirrorFrostStars(Schedule& schedule) {
    addMirrorCaster<PvpSkillShuangDongXinXingMo>(schedule, "CreatePvpShuangDongXinXingSystem", cast);
    addBullets<PvpSDXXComponentData>(schedule, "PvpSDXXSystem", dropStars);
    addBullets<PvpSDXX99ComponentData>(schedule, "PvpSDXX99System", dropExtraStars);
    addBullets<PvpSDXXSuperComponentData>(schedule, "PvpSDXXSuperSystem", dropSuperStars);
    addBullets<PvpSDXXSuper2ComponentData>(schedule, "PvpSDXXSuper2System", dropNextStars);
}
