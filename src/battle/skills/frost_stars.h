#pragma once

#include "battle/skills/skill.h"

// What the frost stars of the hero and those of a duel's opponent have in common.

struct FrostStar : SkillBullet {
    bool isMain = false; // the first of its cast
    int extraHeroId = 0;
    Int6 extraSkillId;
    int childNub = 0; // monsters that a super one has hit
};

// On a monster that is drawn; without any, where it was cast.
Vec3 placeOnAny(Step& step, const SkillBullet& star);
// The first of a cast on the monster nearest to the hero, the others on any.
Vec3 placeFor(Step& step, const FrostStar& star);

// The burst of a star that lands, and the weaker one of a star that melts.
SkillBoomComponentData burstOf(const SkillBullet& star);
SkillBoomComponentData meltingBurstOf(const SkillBullet& star);

// Lets stars land when their turn has come, which `land` does, and melt when their time is over.
template<class Blast, class Star, class Land> void dropFrostStars(Step& step, Land&& land) {
    const Entity melting = step.world.one<EffectConfigData>().ShuangDongXinXingBoomEntity;
    step.world.each([&](Entity self, Star& star, Transform& place) {
        if (!star.bMove) {
            if (!leaves(star, step.dt)) return;
            place.scale = star.scale;
            return land(self, star, place);
        }
        star.liveTime -= step.dt;
        if (star.liveTime > 0) return;
        step.next.make(melting, Transform{place.position, star.scale}, EffectDeletData{5}, Blast{meltingBurstOf(star)},
            DebugName{"ShuangDongXinXingBoom"});
        step.next.destroy(self);
    });
}

// Hits all monsters within a star's size of where it has landed.
template<class OnHit> void hitAround(Step& step, const SkillBullet& star, OnHit&& onHit) {
    step.world.each([&](const MonsterData& monster) {
        if (distance(star.createPos, monster.pos) > star.scale) return;
        step.next.add(monster.monsterEntity, hitOf(star, eSkillType::ShuangDongXinXing));
        onHit(monster);
    });
}

// As `hitAround`, for a super star: `send` is called with a star that is to follow onto each of the first two.
template<class Send> void hitAndFollow(Step& step, FrostStar& star, Send&& send) {
    hitAround(step, star, [&](const MonsterData& monster) {
        if (++star.childNub > 2) return;
        SkillBullet next = star;
        next.bMove = next.leavesHero = false;
        next.createPos = monster.pos;
        next.delayTime = float(star.childNub) * 0.05f;
        next.playerID = 0;
        send(next);
    });
}

Entity frostStarTemplate(Step& step, const EcsSkillMo& skill);
