/*
 * Finds a monster skill by id; a false result can still leave mo set.
 */
#include "config/rows/monsters.h"

bool sm_monster_Skill::TryGetMo(int skillId, const sm_monster_Skill*& mo) {
    mo = byId(skillId);
    return mo && mo->skillId > 0;
}
