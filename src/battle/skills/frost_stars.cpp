/*
 * Releases stars in cast and gives four star types a landing of their own through the shared
 * dropFrostStars. Common stars and the hero's own become an explosion on their entity; super ones
 * strike through hitAndFollow, which hands over the bullets for the stars that follow. Places on
 * monsters are chosen in the landing callbacks, not at the cast, and written to both the transform
 * and createPos. meltingBurstOf also serves the demon fires.
 */
#include "battle/skills/frost_stars.h"

// Frost stars fall onto monsters, the first of a cast onto the nearest one. They burst when they land and, weaker, when
// they melt. Super stars send two more after the first they hit; the dragon prince, to whom they belong, adds his own.

namespace {

struct SDXXComponentData : FrostStar {};
struct SDXXSuperComponentData : FrostStar {};
// Derives from SkillBullet and so lacks extraHeroId: such a star cannot go through addOwnStars and
// multiply further.
struct SDXX99ComponentData : SkillBullet {};     // the dragon prince's own
struct SDXXSuper2ComponentData : SkillBullet {}; // sent after another

}

Vec3 placeOnAny(Step& step, const SkillBullet& star) {
    const MonsterData* monster = anyMonster(step.world, step.world.one<Random>());
    // With no monster to pick, the star falls where it was created.
    return monster ? monster->pos : star.createPos;
}

Vec3 placeFor(Step& step, const FrostStar& star) {
    return star.isMain ? playerAttribute.nearMonsterInfo.monsterData.pos : placeOnAny(step, star);
}

SkillBoomComponentData burstOf(const SkillBullet& star) {
    SkillBoomComponentData burst = blastOf(star, eSkillType::ShuangDongXinXing);
    burst.hitInterval = burst.hitIntervalTime = 0;
    return burst;
}

SkillBoomComponentData meltingBurstOf(const SkillBullet& star) {
    static constexpr float share = 0.4f;
    SkillBoomComponentData burst = burstOf(star);
    // A damage of 56 gives 22, as 22.4 is truncated; damageInfo is cut by the same share, so the
    // two stay in proportion.
    burst.damage = truncated(float(star.damage) * share);
    burst.damageInfo = shareOf(star.damageInfo, share);
    return burst;
}

Entity frostStarTemplate(Step& step, const EcsSkillMo& skill) {
    const auto& templates = step.world.one<SkillConfigData>();
    return isSuper(skill) ? templates.ShuangDongXinXing6Entity : templates.ShuangDongXinXingEntity;
}

static void cast(Step& step) {
    eachCast<SkillShuangDongXinXingMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        const Entity original = frostStarTemplate(step, skill);
        for (int i = 0; i < skill.bullet_num; ++i) {
            // Index 0 becomes the main star, for which placeFor takes the nearest monster; the
            // others get one from anyMonster.
            const FrostStar star{
                bulletOf(skill, i, slot.playerId, random), i == 0, skill.extraHeroId, skill.extraSkillId};
            if (isSuper(skill))
                release(step, original, SDXXSuperComponentData{star});
            else
                release(step, original, SDXXComponentData{star});
        }
    });
}

// More stars for each that lands.
static void addOwnStars(Step& step, const FrostStar& star) {
    // Runs for every landed star of a matching hero: two stars of a cast and a bullet_num of 3
    // release six. starLV serves as an index and must lie within extraSkillId; an id without an
    // entry adds nothing.
    if (playerAttribute.playerTypeID != star.extraHeroId) return;
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(star.extraSkillId[playerAttribute.starLV]);
    if (!skill) return;
    for (int i = 1; i <= skill->bullet_num; ++i)
        release(step, frostStarTemplate(step, *skill),
            SDXX99ComponentData{bulletOf(*skill, i, star.playerID, step.world.one<Random>())});
}

template<class Star, class Land> static void drop(Step& step, Land&& land) {
    dropFrostStars<SkillBoomComponentData, Star>(step, land);
}

static void dropStars(Step& step) {
    drop<SDXXComponentData>(step, [&](Entity self, FrostStar& star, Transform& place) {
        place.position = star.createPos = placeFor(step, star);
        step.next.add(self, burstOf(star));
        addOwnStars(step, star);
    });
}

static void dropOwnStars(Step& step) {
    drop<SDXX99ComponentData>(step, [&](Entity self, SkillBullet& star, Transform& place) {
        place.position = star.createPos = placeOnAny(step, star);
        step.next.add(self, burstOf(star));
    });
}

static void dropSuperStars(Step& step) {
    const Entity original = step.world.one<SkillConfigData>().ShuangDongXinXing6Entity;
    drop<SDXXSuperComponentData>(step, [&](Entity, FrostStar& star, Transform& place) {
        place.position = star.createPos = placeFor(step, star);
        hitAndFollow(step, star, [&](const SkillBullet& next) {
            // The new entity starts at scale 0 and already at its place, so dropNextStars doesn't
            // move it.
            step.next.make(
                original, Transform{next.createPos, 0}, SDXXSuper2ComponentData{next}, DebugName{"SDXXSuper2"});
        });
        addOwnStars(step, star);
    });
}

static void dropNextStars(Step& step) {
    // The callback is empty, so no further stars follow and the chain ends with these.
    drop<SDXXSuper2ComponentData>(
        step, [&](Entity, const SkillBullet& star, Transform&) { hitAround(step, star, [](const MonsterData&) {}); });
}

void addFrostStars(Schedule& schedule) {
    addCaster<SkillShuangDongXinXingMo>(schedule, "CreateShuangDongXinXingSystem", cast);
    addBullets<SDXXComponentData>(schedule, "SDXXSystem", dropStars);
    addBullets<SDXX99ComponentData>(schedule, "SDXX99System", dropOwnStars);
    addBullets<SDXXSuperComponentData>(schedule, "SDXXSuperSystem", dropSuperStars);
    addBullets<SDXXSuper2ComponentData>(schedule, "SDXXSuper2System", dropNextStars);
}
