#pragma once

#include "battle/skills/slots.h"
#include "battle/stage/gate_battling_info.h"
#include "battle/stage/gate_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/shared_data.h"
#include "engine/world/world.h"

#include <concepts>

// Brings a skill of a fighter into the battle. One that is there already keeps its counters, and its cool-down too,
// unless it has risen by a star or its bullets last the whole fight.
template<std::derived_from<ISkillDataMo> Slot> void updateSkill(const Slot& data, const GateBattlingInfo& fighter) {
    if (!GateManager::startFight() || (fighter.PlayerId() > 0 && !BattleSharedData::IsPvPMode())) return;
    World& world = battleWorld();
    const Entity carrier = fighter.skillEntities.get(fighter.PlayerId());
    if (!world.exists(carrier)) return;
    Slot* known = world.get<Slot>(carrier);
    if (!known) return world.add(carrier, data);
    const float life = data.skillData.bullet_sustainTime;
    if (life == 0 || life >= 999 || known->skillData.starLv < data.skillData.starLv) known->skillCD = 0;
    known->skillData = data.skillData;
}

// Chooses the slot by the skill's family. Some families have none: rewards, and parts of other skills.
void attachSkill(const EcsSkillMo& skill, const GateBattlingInfo& fighter);
// Whether the opponent of a duel has a use for this family.
bool opponentCanCast(int skillType);
