#pragma once

#include "battle/skills/areas.h"
#include "battle/skills/slots.h"
#include "battle/world/battle_world.h"
#include "battle/world/field/view.h"
#include "battle/world/helper.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/monsters/monster_skills.h"
#include "battle/world/requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// What the families of the hero's skills have in common. A caster runs in the simulation group and makes bullets that
// wait unseen for their turn; a system of the physics group then moves them and marks whom they touch. All drawings
// point to the right.

// What most bullets carry. A family's own type derives from it, so that its system finds its bullets alone.
struct SkillBullet {
    bool bMove = false;      // it has left
    bool leavesHero = false; // from where the hero is then; others leave from createPos
    float scale = 1;
    float speed = 0; // units a second
    Vec3 moveDir;
    float angle = 0;                   // degrees
    float liveTime = 0, delayTime = 0; // seconds of flight, and until it leaves
    Vec3 createPos;
    int damage = 0;
    float repulse_distance = 0;
    sEcsSkillDamageInfo damageInfo; // rolled once for all that it hits
    int bullet_damageTimes = 0;     // hits left
    int bullet_damageCount = 0;     // hits made
    int skillLV = 0;
    Int4 buffId, buffPer;
    int playerID = 0;

    void aim(Vec3 way);
    void aim(float degrees);
};

// A monster that a bullet follows, and where it was last seen.
struct Target {
    Entity entity;
    Vec3 pos;

    static Target of(const MonsterData& monster) { return {monster.monsterEntity, monster.pos}; }
    // Looks where the monster is now. False when there is none.
    bool look(World& world);
};

// Homing bullets never choose these.
constexpr int hiddenKind = 8;

// From some star on, a skill is cast in its super form.
inline bool isSuper(const EcsSkillMo& skill) { return skill.starLv >= skill.supperLv; }

void soundOfCast(Step& step, const SkillSlot& slot);

// Counts down to the next cast. True when it has come. While the hero is dead all skills stand still.
bool countDown(SkillSlot& slot, float dt);
// As `countDown`, and lets the cast be heard.
bool isCastDue(Step& step, SkillSlot& slot);

// Calls `cast` with each slot of a family whose time has come.
template<class Slot, class Cast> void eachCast(Step& step, Cast&& cast) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Slot& slot) {
        if (isCastDue(step, slot)) cast(slot, random);
    });
}

// A bullet without a place to leave from, its damage not rolled. Those of one cast leave one after the other, by their
// index.
SkillBullet plainBulletOf(const EcsSkillMo& skill, int index, int playerId);
// A bullet of the hero, with its damage rolled.
SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random);

// The same roll, worth only a share.
sEcsSkillDamageInfo shareOf(sEcsSkillDamageInfo damage, float share);

// Where a bullet waits for its turn: behind the camera and without a size.
Transform parked(Vec3 place);

// Puts a bullet into the world, to leave when its turn has come.
template<class Bullet> void release(Step& step, Entity original, const Bullet& bullet) {
    step.next.make(original, parked(playerAttribute.pos), bullet);
}

// Any direction, in degrees.
float anyAngle(Random& random);
// Towards the nearest monster, in degrees; anywhere while there has been none.
float aimAtNearest(Random& random);

// Spreads the bullets of one cast, so many degrees apart. An even number of them leans to the right.
float fanAngle(int index, int count, float step);

// Turns what stands there towards a point by at most so many degrees, and gives its way then.
Vec3 turnTo(Transform& place, Vec3 point, float mostDegrees = 360);

// What bullets know that fly from one monster on the screen to the next.
struct Hunt {
    Entity target, lastTarget;
    int findCount = 0; // searches in vain

    // Takes the first monster on the screen, but its last one again only when there is no other.
    void findTarget(World& world, int sparedKind = 0);
};

// One of all monsters, drawn. Without any there is no draw.
const MonsterData* anyMonster(World& world, Random& random);

// The two monsters nearest to a point, dying ones too.
struct NearestMonsters {
    const MonsterData *first = nullptr, *second = nullptr;
};
NearestMonsters nearestMonsters(World& world, Vec3 from);

// Counts a life down. True when it is over: then whoever has lived it goes.
bool expires(Step& step, Entity self, float& liveTime);
// Counts down to a bullet's turn. True when it leaves.
bool leaves(SkillBullet& bullet, float dt);
// As `leaves`, and puts it there at its size.
bool appears(SkillBullet& bullet, Transform& place, float dt);

// Lets a bullet leave when its time has come, and moves one that has left. True while it flies and can hit.
bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place);
// As `fly`, for bullets that still hit in the tick in which their time ends.
bool flyToLastTick(Step& step, Entity self, SkillBullet& bullet, Transform& place);

// Moves on by its speed, back from the edges of the screen. True when it has bounced off one.
bool flyWithinScreen(const MainCameraData& screen, SkillBullet& bullet, Transform& place, float dt);
// Turns a bullet the way it flies.
void face(SkillBullet& bullet, Transform& place);

// Circles a point, by its speed in degrees a second.
void circle(SkillBullet& bullet, Transform& place, Vec3 center, float radius, float dt);
// Winds outwards, faster and faster; it flies so many degrees aside from its angle.
void windOut(SkillBullet& bullet, Transform& place, float aside, float dt);
// Grows to its size within a quarter of a second.
void grow(const SkillBullet& bullet, Transform& place, float dt);
// Grows while it lives, then shrinks away; false when it has gone.
bool lasts(SkillBullet& bullet, Transform& place, float dt);

SkillHitData hitOf(const SkillBullet& bullet, eSkillType skill, eEffectType effect = eEffectType::Common);

// Those whom a bullet has newly touched. Other skills do not count: they carry a list of contacts too.
template<class Visit> void eachEntered(Step& step, const Triggers& contacts, Visit&& visit) {
    for (const Contact& contact : contacts)
        if (contact.state == Contact::Enter && !step.world.has<Triggers>(contact.other)) visit(contact.other);
}

// Hits whom a bullet has newly touched, however many.
void pierce(Step& step, const SkillBullet& bullet, const Triggers& contacts, eSkillType skill,
    eEffectType effect = eEffectType::Common);

// Hits the monsters that a bullet has newly touched, after `beforeHit`, and breaks such bullets of theirs as can break.
template<class BeforeHit> void hitAndBreak(Step& step, const SkillBullet& bullet, const Triggers& contacts,
    eSkillType skill, eEffectType effect, BeforeHit&& beforeHit) {
    eachEntered(step, contacts, [&](Entity other) {
        if (const auto* shot = step.world.get<MonsterBulletData>(other)) {
            if (shot->ecsMonsterSkill.bullet_destructible == 1) step.next.destroy(other);
        } else if (step.world.has<MonsterData>(other)) {
            beforeHit();
            step.next.add(other, hitOf(bullet, skill, effect));
        }
    });
}

// Hits whom a bullet has newly touched. `onHit` is called after each hit; a bullet whose hits are used up goes,
// but all whom it enters together with its last victim are hit too.
template<class OnHit> void strike(Step& step, Entity self, SkillBullet& bullet, const Triggers& contacts,
    eSkillType skill, eEffectType effect, OnHit&& onHit) {
    for (const Contact& contact : contacts) {
        if (contact.state == Contact::Stay || step.world.has<Triggers>(contact.other)) continue;
        if (contact.state == Contact::Enter) {
            step.next.add(contact.other, hitOf(bullet, skill, effect));
            --bullet.bullet_damageTimes;
            ++bullet.bullet_damageCount;
            onHit();
        }
        if (bullet.bullet_damageTimes < 1) step.next.destroy(self);
    }
}

// Darts out anywhere, and turns slower and slower onto its target.
struct DartingBullet : SkillBullet {
    float longUpTime = 0; // seconds since it left
    float cunSpeed = 0;   // while it turns
};
// Lets one leave when its time has come. True when it does.
bool dartsOut(DartingBullet& bullet, Transform& place, Random& random, float dt);
void brake(DartingBullet& bullet, float dt);
void advance(const SkillBullet& bullet, Transform& place, float way);

// Goes from one monster to the next, and stabs whom it meets.
struct StabbingBullet : DartingBullet {
    Target targetData, lastTargetData; // whom it chases, and whom it chased at its last hit
    float hitTime = 0;                 // spent inside monsters since the last hit
};
// `onHit` is called after each hit, before the bullet lets its target go.
template<class OnHit> void stab(Step& step, StabbingBullet& bullet, const Triggers& contacts, OnHit&& onHit) {
    for (const Contact& contact : contacts) {
        if (contact.state == Contact::Exit) continue;
        if (contact.state == Contact::Stay) {
            bullet.hitTime += step.dt;
            if (bullet.hitTime <= 0.5f) continue;
            bullet.hitTime = 0;
        }
        --bullet.bullet_damageTimes;
        step.next.add(contact.other, hitOf(bullet, eSkillType::Feijian));
        onHit();
        bullet.targetData = {};
    }
}

// Hits who comes in, and those inside again and again.
struct PulsingBullet : SkillBullet {
    float timer = 0, interval = 0; // seconds since those inside were hit, and between two times
};
// Their time begins anew with the last contact; when that one is not hit, it goes on.
void pulse(Step& step, PulsingBullet& bullet, const Triggers& contacts, eSkillType skill);

// Turns a bullet away from what it has touched.
void bounceOff(SkillBullet& bullet, Vec3 place, Vec3 touched);

// An explosion with a bullet's damage, as wide as the bullet is large: one blow in its first tick.
SkillBoomComponentData blastOf(const SkillBullet& bullet, eSkillType skill);
// One blow of an explosion.
void blastAround(Step& step, const SkillBoomComponentData& boom, Vec3 place);

// When a skill belongs to the hero in play, its hits burst with the damage of an extra skill, by the hero's stars.
// Without such a skill the burst is only to be seen.
void burstForHero(Step& step, const SkillBullet& bullet, int extraHeroId, const Int6& extraSkillId, Vec3 place);

template<class Slot> System addCaster(Schedule& schedule, const char* name, SystemFunction cast) {
    return schedule.add(Schedule::Simulation, name, cast)
        .after("PlayerCreateSystem")
        .template needs<SkillConfigData, PlayerData, Slot>();
}
template<class Bullet> System addBullets(Schedule& schedule, const char* name, SystemFunction move) {
    return schedule.add(Schedule::Physics, name, move).template needs<Bullet, PlayerData>();
}

// Each family has a file and a function of its own; addSkills calls them all.
void addAreas(Schedule& schedule);
void addIceCones(Schedule& schedule);
void addFlyingSwords(Schedule& schedule);
void addBurstStorm(Schedule& schedule);
void addFirecrackers(Schedule& schedule);
void addGoldenCudgels(Schedule& schedule);
void addPhasedCudgels(Schedule& schedule);
void addWindFireWheels(Schedule& schedule);
void addBouncingRings(Schedule& schedule);
void addDemonFires(Schedule& schedule);
void addLightning(Schedule& schedule);
void addChainLightning(Schedule& schedule);
void addFireAura(Schedule& schedule);
void addFlamePillars(Schedule& schedule);
void addFireSpears(Schedule& schedule);
void addSandstorms(Schedule& schedule);
void addFrostStars(Schedule& schedule);
void addWatermelonBombs(Schedule& schedule);
void addBricks(Schedule& schedule);
void addSwordVolleys(Schedule& schedule);
void addSpareSwords(Schedule& schedule);
void addHomingBlades(Schedule& schedule);
void addSlowingBlades(Schedule& schedule);
void addNails(Schedule& schedule);
void addCrescents(Schedule& schedule);
void addDemonPalms(Schedule& schedule);
