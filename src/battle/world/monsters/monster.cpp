/*
 * Draws a monster's next skill among its filled places and spaces its blows by a time set ahead.
 */
#include "battle/world/monsters/monster.h"

int MonsterData::GetRandomSkill(Random& random) {
    skillCount = 0;
    for (int id : skillIds) skillCount += id > 0;
    return GetSkillID(int(random.below(unsigned(skillCount))));
}

bool MonsterData::AttackCD(double now) {
    if (attackTime + attackCD >= now) return true;
    attackTime = now + attackCD;
    return false;
}
