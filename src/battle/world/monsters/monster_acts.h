#pragma once

#include "battle/world/hero/hero.h"
#include "battle/world/monsters/monster_skills.h"
#include "engine/world/schedule.h"

// What monsters do in more than one system: they walk, and what they cast comes down to a few things.

// One step on its way. It looks where it goes, and who stands lower stands in front.
void walk(Transform& place, MonsterData& monster, Vec3 way, float dt);

// Where it stops when it would run through the fence of a boss.
Vec3 insideFence(Vec3 pos);

// What a skill does: skillType in the table.
struct SkillKind {
    enum : int {
        BulletFan = 1,
        Charge,
        JumpAttack,
        DelayedBullets = 5,
        Shock,     // only as the end of a thrown bomb
        Lightning, // at the end of a jump or a thrown bomb: a blast
        LightningRain,
    };
};

// Headings are degrees from "up": 0 up, 90 left, 270 right.
float heading(Vec3 from, Vec3 to);
Vec3 upTurned(float degrees);

// A share of the caster's attack; fractions are cut off.
std::int64_t strength(float atkRate, std::int64_t damage);

struct Fan {
    Vec3 pos;
    float angle = 0; // of the bullet in the middle
    std::int64_t damage = 0;
    bool goesWithBoss = true; // is cleared when a boss dies
};
// An odd number of bullets, one after the other from the right edge of the fan to its left one: 2 and 3 fire three.
void fireFan(Commands& next, const EcsMonsterSkill& skill, const Fan& fan);

struct Blast {
    int bullet_res = 0;
    Vec3 pos;
    float range = 0;
    std::int64_t damage = 0;
    int attackCount = 0;
    float liveTime = 0.5f, hurtDelayTime = 0;
};
// An area that hurts at once, stays where it is and soon fades.
Entity blast(Commands& next, const Blast& blast);

// A circle that warns of lightning, at first unseen.
Entity lightningMark(Step& step, const EcsMonsterSkill& skill, Vec3 pos, std::int64_t damage, float delayTime);
// Lightning around the hero, or on it when the skill tracks. What comes with a charge or a jump and not as a skill of
// its own hurts at once and outlives a boss.
void lightningRain(Step& step, EcsMonsterSkill skill, std::int64_t damage, bool isVolley);
// What a charge fires on its way and a jump where it lands: a fan at this angle, or lightning. It outlives a boss.
void fireSubSkill(Step& step, const EcsMonsterSkill& skill, Vec3 pos, float angle, std::int64_t damage);
