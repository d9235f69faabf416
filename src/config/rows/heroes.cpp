/*
 * Resolves a hero's special affixes through predicatesIn and looks heroes up by id, overwriting mo
 * even on a miss.
 */
#include "config/rows/heroes.h"

#include "config/rows/buffs.h"
#include "config/store.h"

std::vector<const sm_predicate*> sm_hero::SpecialPredicates() const { return predicatesIn(special_predicate); }
std::string sm_hero::derived() const { return ", SpecialPredicates = " + special_predicate; }

bool sm_hero::TryGetMo(int id, const sm_hero*& mo) {
    mo = GameConfigData::Ins().Hero().find(id);
    return mo;
}
