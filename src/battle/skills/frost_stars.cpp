#include "battle/skills/skill.h"

// Frost stars fall onto monsters, the first of a cast onto the nearest one. They burst when they land and, weaker, when
// they melt. Super stars send two more after the first they hit; the dragon prince, to whom they belong, adds his own.

struct SDXXComponentData : SkillBullet {
    bool isMain = false; // the first of its cast
    int extraHeroId = 0;
    Int6 extraSkillId;
};
struct SDXXSuperComponentData : SDXXComponentData {
    int childNub = 0; // stars sent after
};
struct SDXX99ComponentData : SkillBullet {};     // the dragon prince's own
struct SDXXSuper2ComponentData : SkillBullet {}; // sent after another

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillShuangDongXinXingMo>(step, [&](const SkillSlot& slot, Random& random) {
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            const SDXXComponentData star{
                bulletOf(skill, i, slot.playerId, random), i == 0, skill.extraHeroId, skill.extraSkillId};
            if (isSuper(skill))
                release(step, templates.ShuangDongXinXing6Entity, SDXXSuperComponentData{star});
            else
                release(step, templates.ShuangDongXinXingEntity, star);
        }
    });
}

static Vec3 placeOnAny(Step& step, const SkillBullet& star) {
    const MonsterData* monster = anyMonster(step.world, step.world.one<Random>());
    return monster ? monster->pos : star.createPos;
}

static Vec3 placeFor(Step& step, const SDXXComponentData& star) {
    return star.isMain ? playerAttribute.nearMonsterInfo.monsterData.pos : placeOnAny(step, star);
}

static SkillBoomComponentData burstOf(const SkillBullet& star) {
    SkillBoomComponentData burst = blastOf(star, eSkillType::ShuangDongXinXing);
    burst.hitInterval = burst.hitIntervalTime = 0;
    return burst;
}

static void melt(Step& step, const SkillBullet& star, Vec3 place) {
    SkillBoomComponentData burst = burstOf(star);
    burst.damage = truncated(float(star.damage) * 0.4f);
    burst.damageInfo = shareOf(star.damageInfo, 0.4f);
    step.next.make(step.world.one<EffectConfigData>().ShuangDongXinXingBoomEntity, Transform{place, star.scale},
        EffectDeletData{5}, burst);
}

// Lets stars land where `choose` says, and melt when their time is over.
template<class Star, class Choose, class OnLanded> static void drop(Step& step, Choose&& choose, OnLanded&& onLanded) {
    step.world.each([&](Entity self, Star& star, Transform& place) {
        if (!star.bMove) {
            if (!leaves(star, step.dt)) return;
            star.createPos = choose(star);
            place = {star.createPos, star.scale};
            return onLanded(self, star);
        }
        star.liveTime -= step.dt;
        if (star.liveTime > 0) return;
        melt(step, star, place.position);
        step.next.destroy(self);
    });
}

// One more star for each that lands.
static void addOwnStars(Step& step, const SDXXComponentData& star) {
    if (playerAttribute.playerTypeID != star.extraHeroId) return;
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(star.extraSkillId[playerAttribute.starLV]);
    if (!skill) return;
    const auto& templates = step.world.one<SkillConfigData>();
    const Entity original = isSuper(*skill) ? templates.ShuangDongXinXing6Entity : templates.ShuangDongXinXingEntity;
    for (int i = 1; i <= skill->bullet_num; ++i)
        release(step, original, SDXX99ComponentData{bulletOf(*skill, i, star.playerID, step.world.one<Random>())});
}

static void dropStars(Step& step) {
    drop<SDXXComponentData>(
        step, [&](const SDXXComponentData& star) { return placeFor(step, star); },
        [&](Entity self, const SDXXComponentData& star) {
            step.next.add(self, burstOf(star));
            addOwnStars(step, star);
        });
}

static void dropOwnStars(Step& step) {
    drop<SDXX99ComponentData>(
        step, [&](const SkillBullet& star) { return placeOnAny(step, star); },
        [&](Entity self, const SkillBullet& star) { step.next.add(self, burstOf(star)); });
}

template<class OnHit> static void hitAround(Step& step, const SkillBullet& star, OnHit&& onHit) {
    step.world.each([&](const MonsterData& monster) {
        if (distance(star.createPos, monster.pos) > star.scale) return;
        step.next.add(monster.monsterEntity, hitOf(star, eSkillType::ShuangDongXinXing));
        onHit(monster);
    });
}

static void sendAfter(Step& step, SDXXSuperComponentData& star, const MonsterData& monster) {
    if (++star.childNub > 2) return;
    SDXXSuper2ComponentData next{star};
    next.bMove = next.leavesHero = false;
    next.createPos = monster.pos;
    next.delayTime = float(star.childNub) * 0.05f;
    step.next.make(step.world.one<SkillConfigData>().ShuangDongXinXing6Entity, Transform{monster.pos, 0}, next);
}

static void dropSuperStars(Step& step) {
    drop<SDXXSuperComponentData>(
        step, [&](const SDXXComponentData& star) { return placeFor(step, star); },
        [&](Entity, SDXXSuperComponentData& star) {
            hitAround(step, star, [&](const MonsterData& monster) { sendAfter(step, star, monster); });
            addOwnStars(step, star);
        });
}

static void dropNextStars(Step& step) {
    drop<SDXXSuper2ComponentData>(
        step, [](const SkillBullet& star) { return star.createPos; },
        [&](Entity, const SkillBullet& star) { hitAround(step, star, [](const MonsterData&) {}); });
}

void addFrostStars(Schedule& schedule) {
    addCaster<SkillShuangDongXinXingMo>(schedule, "CreateShuangDongXinXingSystem", cast);
    addBullets<SDXXComponentData>(schedule, "SDXXSystem", dropStars);
    addBullets<SDXX99ComponentData>(schedule, "SDXX99System", dropOwnStars);
    addBullets<SDXXSuperComponentData>(schedule, "SDXXSuperSystem", dropSuperStars);
    addBullets<SDXXSuper2ComponentData>(schedule, "SDXXSuper2System", dropNextStars);
}
