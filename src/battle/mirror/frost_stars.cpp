#include "battle/mirror/mirror.h"
#include "battle/mirror/opponent.h"

// Frost stars fall where the hero stood at the cast. They burst when they land and, weaker, when they melt. A super
// star that lands on the hero sends another one after; the dragon prince, to whom they belong, adds his own.

struct PvpSDXXComponentData : SkillBullet {};
struct PvpSDXXSuperComponentData : SkillBullet {
    int extraHeroId = 0;
    Int6 extraSkillId;
};

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachMirrorCast<PvpSkillShuangDongXinXingMo>(step, [&](const MirrorCast& cast, SkillSlot&) {
        const EcsSkillMo& skill = cast.skill;
        for (int i = 0; i < skill.bullet_num; ++i) {
            SkillBullet star = cast.bullet(i);
            star.createPos = playerAttribute.pos;
            if (isSuper(skill))
                cast.release(templates.ShuangDongXinXing6Entity,
                    PvpSDXXSuperComponentData{star, skill.extraHeroId, skill.extraSkillId});
            else
                cast.release(templates.ShuangDongXinXingEntity, PvpSDXXComponentData{star});
        }
    });
}

static PvpBoomComponentData burstOf(const SkillBullet& star, float share) {
    PvpBoomComponentData burst{blastOf(star, eSkillType::ShuangDongXinXing)};
    burst.damage = truncated(float(star.damage) * share);
    burst.hitInterval = burst.hitIntervalTime = 0;
    return burst;
}

template<class Star, class OnLanded> static void drop(Step& step, OnLanded&& onLanded) {
    const Entity burst = step.world.one<EffectConfigData>().ShuangDongXinXingBoomEntity;
    step.world.each([&](Entity self, Star& star, Transform& place) {
        if (!star.bMove) {
            if (!leaves(star, step.dt)) return;
            place = {star.createPos, star.scale};
            step.next.add(self, burstOf(star, 1));
            return onLanded(star);
        }
        star.liveTime -= step.dt;
        if (star.liveTime > 0) return;
        step.next.make(burst, Transform{place.position, star.scale}, EffectDeletData{5}, burstOf(star, 0.4f));
        step.next.destroy(self);
    });
}

static void dropStars(Step& step) {
    drop<PvpSDXXComponentData>(step, [](const SkillBullet&) {});
}

static void addOwnStars(Step& step, const PvpSDXXSuperComponentData& star) {
    const OpponentData* opponent = step.world.find<OpponentData>();
    if (!opponent || opponent->typeID != star.extraHeroId) return;
    const EcsSkillMo* skill = SharedStaticTool::skillInfo.find(mirrored(star.extraSkillId[opponent->starLV]));
    if (!skill) return;
    const auto& templates = step.world.one<SkillConfigData>();
    const Entity original = isSuper(*skill) ? templates.ShuangDongXinXing6Entity : templates.ShuangDongXinXingEntity;
    for (int i = 1; i <= skill->bullet_num; ++i) {
        SkillBullet own = plainBulletOf(*skill, i, star.playerID);
        own.createPos = playerAttribute.pos;
        makeHostile(step, original, parked(own.createPos), PvpSDXXComponentData{own});
    }
}

static void dropSuperStars(Step& step) {
    drop<PvpSDXXSuperComponentData>(step, [&](const PvpSDXXSuperComponentData& star) {
        if (isNearHero(star.createPos, star.scale)) {
            PvpSDXXComponentData next{star};
            next.bMove = false;
            next.delayTime = 0.05f;
            next.createPos = playerAttribute.pos;
            makeHostile(step, step.world.one<SkillConfigData>().ShuangDongXinXing6Entity, parked(next.createPos), next);
        }
        addOwnStars(step, star);
    });
}

void addMirrorFrostStars(Schedule& schedule) {
    addMirrorCaster<PvpSkillShuangDongXinXingMo>(schedule, "CreatePvpShuangDongXinXingSystem", cast);
    addBullets<PvpSDXXComponentData>(schedule, "PvpSDXXSystem", dropStars);
    addBullets<PvpSDXXSuperComponentData>(schedule, "PvpSDXXSuperSystem", dropSuperStars);
}
