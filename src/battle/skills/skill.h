#pragma once

#include "battle/skills/areas.h"
#include "battle/skills/slots.h"
#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/hero.h"
#include "battle/world/hit.h"
#include "battle/world/requests.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "battle/world/view.h"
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
};

// From some star on, a skill is cast in its super form.
inline bool isSuper(const EcsSkillMo& skill) { return skill.starLv >= skill.supperLv; }

// Casting

// Counts down to the next cast. True when it has come. While the hero is dead its skills stand still.
bool isCastDue(Step& step, SkillSlot& slot);

// Calls `cast` with each slot of a family whose time has come.
template<class Slot, class Cast> void eachCast(Step& step, Cast&& cast) {
    Random& random = step.world.one<Random>();
    step.world.each([&](Slot& slot) {
        if (isCastDue(step, slot)) cast(slot, random);
    });
}

// A bullet of the hero, with its damage rolled. Those of one cast leave one after the other, by their index.
SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random);

// Where a bullet waits for its turn: behind the camera and without a size.
Transform parked(Vec3 place);

// Puts a bullet into the world, to leave when its turn has come.
template<class Bullet> void release(Step& step, Entity original, const Bullet& bullet) {
    step.next.make(original, parked(playerAttribute.pos), bullet);
}

// The extra skill of the hero to whom a skill belongs, by the hero's stars; none for others.
const EcsSkillMo* extraSkillOf(int extraHeroId, const Int6& extraSkillId);

// Aiming

// Any direction, in degrees.
float anyAngle(Random& random);
// Towards the nearest monster, in degrees; anywhere while there has been none.
float aimAtNearest(Random& random);

// Spreads the bullets of one cast, so many degrees apart. An even number of them leans to the right.
float fanAngle(int index, int count, float step);

// Turns what stands there towards a point by at most so many degrees, and gives its way then.
Vec3 turnTo(Transform& place, Vec3 point, float mostDegrees = 360);

// The two monsters nearest to a point, dying ones too.
struct NearestMonsters {
    const MonsterData *first = nullptr, *second = nullptr;
};
NearestMonsters nearestMonsters(World& world, Vec3 from);

// Flying

// Counts down to a bullet's turn. True when it leaves.
bool leaves(SkillBullet& bullet, float dt);
// As `leaves`, and puts it there at its size.
bool appears(SkillBullet& bullet, Transform& place, float dt);

// Lets a bullet leave when its time has come, and moves one that has left. True while it flies and can hit.
bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place);

// Moves by a way and a distance, back from the edges of the screen.
void flyWithinScreen(const MainCameraData& screen, SkillBullet& bullet, Transform& place, float way);

// Hitting

SkillHitData hitOf(const SkillBullet& bullet, eSkillType skill, eEffectType effect = eEffectType::Common);

// Those whom a bullet has newly touched. Other skills do not count: they carry a list of contacts too.
template<class Visit> void eachEntered(Step& step, const Triggers& contacts, Visit&& visit) {
    for (const Contact& contact : contacts)
        if (contact.state == Contact::Enter && !step.world.has<Triggers>(contact.other)) visit(contact.other);
}

// Hits whom a bullet has newly touched, however many.
void pierce(Step& step, const SkillBullet& bullet, const Triggers& contacts, eSkillType skill,
    eEffectType effect = eEffectType::Common);

// Hits whom a bullet has newly touched. `onHit` is called after each hit; a bullet whose hits are used up goes.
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
        if (bullet.bullet_damageTimes < 1) return step.next.destroy(self);
    }
}

// An explosion with a bullet's damage, as wide as the bullet is large: one blow in its first tick.
SkillBoomComponentData blastOf(const SkillBullet& bullet, eSkillType skill);

// The families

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
void addLightning(Schedule& schedule);
void addFireSpears(Schedule& schedule);
