#pragma once

#include "battle/world/id_map.h"
#include "battle/world/records.h"

struct sm_battleBox;

// A fight to play. The tier, 1 to 3, belongs to main challenges.
struct FightGate_StartInfo {
    int gateId = 0, waveId = 0;
    E_FightModel model{};
    unsigned char difficaultIndex = 0;
};

// The game's tables as the battle reads them, with a little of what the running fight adds.
namespace SharedStaticTool {

inline int waveId = 0, gateId = 0;
inline IdMap<EcsSkillMo> skillInfo; // picked skills overwrite their rows, and those of their extra skills
inline IdMap<EcsBuff> buffInfo;
inline IdMap<int> killMonsterBySkill; // by skill family
inline Buffer<DropChance> waveDropList;

// Once, when the tables have been loaded.
void Build();
void StartFight(const FightGate_StartInfo& fightInfo);
// After waveId and gateId have been set.
void UpdateWaveDropList();
// Forget the monsters and the battle items, until the next `Build`.
void Dispose();
void OnReload();

}

namespace MonsterCfg {
// An unknown monster is the table's first one, with a word in the log.
const MonsterComponent& GetMoById(int id);
EcsMonsterSkill GetSkillMo(int id); // all zeros without such a skill
void Dispose();
}

struct BattleItemComp {
    int typeId = 0, extends = 0;
};

// Nothing uses it yet.
struct BattleBoxComp {
    int typeId = 0;

    static BattleBoxComp of(const sm_battleBox& row);
};

namespace BattleItemCfg {
constexpr bool IsBox(int id) { return id > 100; }
BattleItemComp GetItemById(int id); // all zeros without such an item
void Dispose();
}
