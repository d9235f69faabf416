#pragma once

#include "battle/skills/skill.h"

// The bullets of pets. They leave from where the pet is then, and their damage is never rolled.
struct PetSkillTSLHData : SkillBullet {};    // a lotus that bounces about the screen
struct PetSkillBingCiData : SkillBullet {};  // an icicle at somebody in sight
struct PetSkillPaoXiaoData : SkillBullet {}; // a growl, in a narrow fan
struct PetSkillXuanFengData : SkillBullet {};
struct PetSkillHouJiaoData : SkillBullet {}; // a roar, in a wide fan
struct PetSkillXianTaoData : SkillBullet {   // a peach that bursts
    float bullet_explodeRange = 0;
};
struct PetSkillHeiDongData : PulsingBullet {}; // a hole that stays with the pet
struct PetSkillDuYeData : SkillBullet {        // venom that lands somewhere around the pet
    float interval = 0;                        // seconds between two pulses of its puddle
    float explodeRange = 0, moveDistance = 0;
};
struct PetSkillLYCJData : SkillBullet {};
struct PetSkillFGJSData : SkillBullet { // a seal that comes down around the pet
    float explodeRange = 0;
};
struct PetSkillNQCJData : SkillBullet {}; // a row that rises from below the screen
struct PetSkillCXBYData : SkillBullet {}; // stays where it woke
struct FeiDaoData : SkillBullet {};       // a knife

// Throws knives from the pet, to try a skill's values with: no family of skills does. Aims are in degrees.
void CreateTestSkill(Step& step, const EcsPetSkill& skill, float aim);
