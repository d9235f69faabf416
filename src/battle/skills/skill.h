#pragma once

#include "battle/skills/slots.h"
#include "battle/world/battle_world.h"
#include "battle/world/helper.h"
#include "battle/world/hero.h"
#include "battle/world/hit.h"
#include "battle/world/static_tool.h"
#include "battle/world/templates.h"
#include "engine/world/schedule.h"

// What the families of the hero's skills have in common. A caster runs in the simulation group and makes bullets that
// wait unseen for their turn; a system of the physics group then moves them and marks whom they touch.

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

// A bullet from the hero's place, with its damage rolled. Those of one cast leave one after the other, by their index.
SkillBullet bulletOf(const EcsSkillMo& skill, int index, int playerId, Random& random);

// Counts down to the next cast. True when it has come. While the hero is dead its skills stand still.
bool isCastDue(SkillSlot& slot, float dt);

// Towards the nearest monster, in degrees; anywhere while there has been none.
float aimAtNearest(Random& random);

// Spreads the bullets of one cast, so many degrees apart. An even number of them leans to the right.
float fanAngle(int index, int count, float step);

// Where a bullet waits for its turn: behind the camera and without a size.
Transform parked(Vec3 place);

// Lets a bullet leave when its time has come, and moves one that has left. True while it flies and can hit.
bool fly(Step& step, Entity self, SkillBullet& bullet, Transform& place);

// Hits whom a bullet has newly touched. `onHit` is called after each hit; a bullet whose hits are used up goes.
template<class OnHit> void strike(Step& step, Entity self, SkillBullet& bullet, const Triggers& contacts,
    eSkillType skill, eEffectType effect, OnHit&& onHit) {
    for (const Contact& contact : contacts) {
        // Other skills carry a list of contacts too.
        if (contact.state == Contact::Stay || step.world.has<Triggers>(contact.other)) continue;
        if (contact.state == Contact::Enter) {
            step.next.add(contact.other,
                SkillHitData{.damageBuff = bullet.buffId,
                    .damageBuffPer = bullet.buffPer,
                    .skillDamageInfo = bullet.damageInfo,
                    .skillType = skill,
                    .effectType = effect,
                    .skillRepulseDistance = bullet.repulse_distance});
            --bullet.bullet_damageTimes;
            ++bullet.bullet_damageCount;
            onHit();
        }
        if (bullet.bullet_damageTimes < 1) return step.next.destroy(self);
    }
}

// Each family has a file and a function of its own; addSkills calls them all.
void addIceCones(Schedule& schedule);
