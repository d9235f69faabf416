/*
 * Turns a hero's special_predicate into predicate rows and appends its text when printing.
 */
#include "config/heroes.h"

#include "config/buffs.h"

std::vector<const sm_predicate*> sm_hero::SpecialPredicates() const { return predicatesIn(special_predicate); }
std::string sm_hero::derived() const { return ", SpecialPredicates = " + special_predicate; }
