#pragma once

#include "battle/world/id_map.h"
#include "battle/world/records.h"
#include "engine/vec.h"

// What the stage tells all battle systems. Values last until they are overwritten, also from one battle to the next.
namespace BattleSharedData {

struct GateWaveMonsterRate {
    float atkRate = 0, hpRate = 0;
};

inline bool bBattle = false; // a battle scene is open
inline Vec3 joystickInput;
inline E_FightModel GameMode{};
inline bool isFightStarted = false;
inline GateBuff_Monster gateBuff_Monster; // only ever set in a main challenge
inline GateWaveMonsterRate gatewave_MonsterRate;
inline IdMap<int> skillReleaseCount; // casts by skill family
inline bool wudi = false;            // the debug window lets nothing hurt the hero

inline bool IsMainPlot() { return GameMode == E_FightModel::MainPlot; }
inline bool IsMainChallenge() { return GameMode == E_FightModel::MainChallenge; }
inline bool IsWorldBoss() { return GameMode == E_FightModel::WorldBoss; }
inline bool IsPvPMode() { return GameMode == E_FightModel::PvP; }
inline bool IsTowerMode() { return GameMode == E_FightModel::Tower; }

}
