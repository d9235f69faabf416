/*
 * A chain is cast as one waiting bolt. When its delay ends, strikeChains has linksOf choose all
 * victims at once, makes the chain itself the first bolt and queues an SDL2ComponentData leap for
 * each further link. leap strikes those victims one after the other. A bolt that has struck does
 * no more harm: stretch redraws it between its two ends until its time is up, while followAll
 * keeps the lights in place.
 */
#include "battle/skills/skill.h"

// Lightning leaps from the hero to the nearest monster, and on to the next one that it has not struck yet; super chains
// leap twice as often. Each bolt holds on to both its ends while it is to be seen.

namespace {

struct SDLComponentData : SkillBullet {
    bool isMain = false; // it begins at the hero
    // The origin has no say while isMain is set, since stretch then starts the bolt at the hero.
    Target originMonsterData, targetMonsterData;
};
// The same fields under another type, so that super chains get their own system and templates
// while stretch and hit serve both.
struct SDLSuperComponentData : SDLComponentData {};
struct SDL2ComponentData : SDLComponentData {}; // a leap

// A light that stays with the hero or a monster.
struct FollowComponentData {
    int followType = 1; // 1 the hero, 2 the monster
    Target followMonsterData;
    float liveTime = 0;
};

}

static constexpr float leapTime = 0.03f; // seconds
// Also the reach of a leap: a monster 999 or more units away is not chosen.
static constexpr float farthest = 999;

static void cast(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    eachCast<SkillShanDianLianMo>(step, [&](const SkillSlot& slot, Random& random) {
        // Nothing is thrown unless a monster is near at the cast. strikeChains looks again, as the
        // field may have emptied during the delay.
        if (!playerAttribute.nearMonsterInfo.entity) return;
        const EcsSkillMo& skill = slot.skillData;
        for (int i = 0; i < skill.bullet_num; ++i) {
            const SDLComponentData chain{bulletOf(skill, i, slot.playerId, random)};
            if (isSuper(skill))
                release(step, templates.ShanDianLianSuperEntity, SDLSuperComponentData{chain});
            else
                release(step, templates.ShanDianLianEntity, chain);
        }
    });
}

// Whom a chain strikes, one after the other: always the nearest one that is left.
static Copies<Target> linksOf(World& world, int times) {
    // At least one link, and the test comes before the conversion because a negative number would
    // turn into a huge unsigned one.
    const unsigned most = times > 1 ? unsigned(times) : 1;
    Copies<Target> links(most);
    // Moves on to each victim in turn. With the hero at 0 and monsters at 2, 5 and -3 on a line,
    // the order is 2, 5, -3: seen from 2, the one at 5 is 3 away and the one at -3 is 5 away.
    Vec3 from = playerAttribute.pos;
    while (links.size() < most) {
        Target next;
        float nearest = farthest;
        world.each([&](const MonsterData& monster) {
            const float away = distance(from, monster.pos);
            // Of two monsters equally far away, the one visited first stays chosen.
            if (away >= nearest) return;
            for (const Target& link : links)
                if (link.entity == monster.monsterEntity) return;
            nearest = away;
            next = Target::of(monster);
        });
        // Fewer monsters than links make a shorter chain; nobody is struck twice.
        if (!next.entity) break;
        links.add(next);
        from = next.pos;
    }
    return links;
}

static void light(Step& step, Entity original, const FollowComponentData& follow) {
    const DebugName name{follow.followType == 1 ? "ShanDianLianEmitEntity" : "ShanDianLianHitEntity"};
    // Scale 0 hides the light until followAll has given it its place.
    step.next.make(original, Transform{{}, 0}, follow, name);
}

static void hit(Step& step, const SDLComponentData& bolt) {
    step.next.add(bolt.targetMonsterData.entity, hitOf(bolt, eSkillType::ShanDianLian));
}

// The dead hold a bolt where they fell.
static void follow(World& world, Target& target) {
    const MonsterData* monster = world.get<MonsterData>(target.entity);
    if (monster && !monster->isDie) target.pos = monster->pos;
}

// Both ends are brought up to date first, since direction and length come from them. A bolt from
// (1, 1) to (4, 5) gets the direction (3, 4) and the length 5. The scale of 1 brings out leaps,
// which are made at scale 0. Without a Look, just the length is left out.
static void stretch(Step& step, Entity self, SDLComponentData& bolt, Transform& place, Look* look) {
    follow(step.world, bolt.originMonsterData);
    follow(step.world, bolt.targetMonsterData);
    bolt.createPos = bolt.isMain ? playerAttribute.pos : bolt.originMonsterData.pos;
    bolt.moveDir = bolt.targetMonsterData.pos - bolt.createPos;
    face(bolt, place);
    place.position = bolt.createPos;
    place.scale = 1;
    if (look) look->length = length(bolt.moveDir);
    expires(step, self, bolt.liveTime);
}

namespace {

struct ChainTemplates {
    Entity bolt, emit, hit;
};

}

template<class Chain> static void strikeChains(Step& step, const ChainTemplates& templates, int timesAsOften) {
    step.world.each([&](Entity self, Chain& chain, Transform& place, Look* look) {
        if (chain.bMove) return stretch(step, self, chain, place, look);
        if (!leaves(chain, step.dt)) return;
        // Runs once per chain, in the step in which its delay ends: a super chain with 3 becomes
        // one with 6 links. Chains that have struck return above, or the number would grow in each
        // step.
        chain.bullet_damageTimes *= timesAsOften;
        const Copies<Target> links = linksOf(step.world, chain.bullet_damageTimes);
        if (links.empty()) return step.next.destroy(self);
        chain.isMain = true;
        chain.targetMonsterData = links[0];
        light(step, templates.emit, {.liveTime = chain.liveTime});
        light(step, templates.hit, {2, links[0], chain.liveTime});
        for (unsigned i = 1; i < links.size(); ++i) {
            // Copies the chain after its wait, so the state of a bolt under way comes along.
            // Unless bMove is cleared, leap would go straight to stretch and the victim would not
            // be hit.
            SDL2ComponentData leap{chain};
            leap.bMove = leap.isMain = false;
            // Replaces the chain's own delay, which is over: the first leap waits 0.03 seconds,
            // the third 0.09.
            leap.delayTime = float(i) * leapTime;
            leap.originMonsterData = links[i - 1];
            leap.targetMonsterData = links[i];
            step.next.make(templates.bolt, Transform{{}, 0}, leap);
        }
        // Strikes links[0] alone; the other victims are hit by their leaps.
        hit(step, chain);
    });
}

static void strikeCommonChains(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    strikeChains<SDLComponentData>(
        step, {templates.ShanDianLianEntity, templates.ShanDianLianEmitEntity, templates.ShanDianLianHitEntity}, 1);
}

static void strikeSuperChains(Step& step) {
    const auto& templates = step.world.one<SkillConfigData>();
    strikeChains<SDLSuperComponentData>(step,
        {templates.ShanDianLianSuperEntity, templates.ShanDianLianSuperEmitEntity,
            templates.ShanDianLianSuperHitEntity},
        2);
}

static void leap(Step& step) {
    // Leaps of common and super chains share this light, as both kinds end up as
    // SDL2ComponentData.
    const Entity lit = step.world.one<SkillConfigData>().ShanDianLianHitEntity;
    step.world.each([&](Entity self, SDL2ComponentData& bolt, Transform& place, Look* look) {
        if (bolt.bMove) return stretch(step, self, bolt, place, look);
        if (!leaves(bolt, step.dt)) return;
        // The victim was chosen when the chain struck. If no monster is left by now, the leap goes
        // without light or hit.
        if (!step.world.count<MonsterData>()) return step.next.destroy(self);
        light(step, lit, {2, bolt.targetMonsterData, bolt.liveTime});
        hit(step, bolt);
    });
}

static void followAll(Step& step) {
    // Without monsters the lights neither move nor age.
    if (!step.world.count<MonsterData>()) return;
    step.world.each([&](Entity self, FollowComponentData& light, Transform& place) {
        follow(step.world, light.followMonsterData);
        // Replaces the whole Transform, and with it the scale of 0 from light.
        place = {light.followType == 1 ? playerAttribute.pos : light.followMonsterData.pos};
        expires(step, self, light.liveTime);
    });
}

void addChainLightning(Schedule& schedule) {
    addCaster<SkillShanDianLianMo>(schedule, "CreateSDLSystem", cast);
    addBullets<SDLComponentData>(schedule, "SDLSystem", strikeCommonChains);
    addBullets<SDLSuperComponentData>(schedule, "SDLSuperSystem", strikeSuperChains);
    addBullets<SDL2ComponentData>(schedule, "SDL2System", leap);
    addBullets<FollowComponentData>(schedule, "FollowSystem", followAll);
}
