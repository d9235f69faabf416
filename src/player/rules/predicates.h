#pragma once

#include "config/rows/buffs.h"
#include "player/rules/modifiers.h"

#include <vector>

// Affixes of equipment, gems, treasures, evolution and heroes.
using Predicates = std::vector<const sm_predicate*>;

// An affix that answers to what happens in a battle: it counts events and how often it has taken effect.
struct PredicateIns {
    int uid = 0, tid = 0, innerCounter = 0, effectedTimes = 0;

    const sm_predicate* Mo() const { return sm_predicate::byId(tid); }
    static PredicateIns From_sm(const sm_predicate& predicate);
};

namespace PredicateAndBuffExtensions {

// Adds what an affix changes all the time; others leave the set as it is.
ECSAttrBuffInfo& AddBuffEffect(const sm_predicate& predicate, ECSAttrBuffInfo& set);
ECSAttrBuffInfo Buffs(const Predicates& predicates);
// The experience that pick-ups have earned so far.
ECSAttrBuffInfo Buffs(const std::vector<PredicateIns>& predicates);
// Those of the affixes that answer to events.
std::vector<PredicateIns> Inss(const Predicates& predicates);

}
