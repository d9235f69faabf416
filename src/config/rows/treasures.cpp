/*
 * Finds treasures and pet skills in their tables and resolves a treasure's skillIds into
 * predicates.
 */
#include "config/rows/treasures.h"

#include "config/rows/buffs.h"
#include "config/store.h"

std::vector<const sm_predicate*> sm_fabao::skillPredicates() const { return predicatesIn(skillIds); }

const sm_fabao* sm_fabao::getFaBaoMoByTypeId(int id) {
    for (const sm_fabao& treasure : GameConfigData::Ins().Fabao())
        if (treasure.typeId == id) return &treasure;
    return nullptr;
}

bool sm_pet_skills::TryGetMo(int skillId, const sm_pet_skills*& mo) {
    // mo is set before the test, so after false it may be null or a row whose id is not positive.
    mo = byId(skillId);
    return mo && mo->skillId > 0;
}
