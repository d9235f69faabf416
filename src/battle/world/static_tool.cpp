/*
 * Copies rows of the config tables into maps keyed by id, so that the battle can look up monsters,
 * skills, buffs and items without going back to the tables. Build must run first. StartFight then
 * resets the kill counts and works out the gate's changes to monsters, and UpdateWaveDropList
 * picks the drops of the wave named by waveId and gateId. Dispose empties the monster and item
 * maps, and lookups made after it get fallbacks until Build runs again.
 */
#include "battle/world/static_tool.h"

#include "battle/world/shared_data.h"
#include "config/rows/battle_items.h"
#include "config/rows/buffs.h"
#include "config/rows/gates.h"
#include "config/rows/monsters.h"
#include "config/rows/skills.h"
#include "config/rows/waves.h"
#include "config/store.h"
#include "core/formats/json.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"

static IdMap<MonsterComponent> monsters;
static IdMap<EcsMonsterSkill> monsterSkills;
static IdMap<BattleItemComp> battleItems;

void SharedStaticTool::Build() {
    LogHelper::LogWarning("初始化 ShareStaticTool");
    const GameConfigData& tables = GameConfigData::Ins();
    waveId = gateId = 0;
    waveDropList.clear();
    for (auto* map : {&killMonsterBySkill, &BattleSharedData::skillReleaseCount}) map->clear();
    Dispose();
    // Dispose leaves these two maps alone, so a rebuild has to empty them itself or rows gone from
    // the tables would linger.
    skillInfo.clear();
    buffInfo.clear();

    for (const sm_battleItem& row : tables.Battleitem()) battleItems[row.typeId] = {row.typeId, row.extends};
    for (const sm_monster& row : tables.Monster()) monsters[row.id] = MonsterComponent::of(row);
    for (const sm_monster_Skill& row : tables.Monster_Skill()) monsterSkills[row.skillId] = EcsMonsterSkill::of(row);
    for (const sm_skills& row : tables.Skills()) {
        // Rows with the same typeId share one counter. Entering the zero here gives each family
        // its key, and StartFight later resets the values without touching the keys.
        killMonsterBySkill[row.typeId] = BattleSharedData::skillReleaseCount[row.typeId] = 0;
        skillInfo[row.skillId] = EcsSkillMo::of(row);
    }
    for (const sm_buff& row : tables.Buff()) buffInfo[row.id] = EcsBuff::of(row);
}

void SharedStaticTool::Dispose() {
    MonsterCfg::Dispose();
    BattleItemCfg::Dispose();
}

void SharedStaticTool::OnReload() {
    LogHelper::LogWarning("OnReload .. sharedStatictool");
    Dispose();
}

// Folds the predicates of a tier into one set of changes, beginning with the defaults of
// GateBuff_Monster. Most kinds add up: two speed predicates of 0.2 raise MulMonsterSpeed by 0.4.
// Kinds not listed are passed over.
static GateBuff_Monster buffOf(const std::vector<const sm_predicate*>& predicates) {
    using enum E_PredicateActionType;
    GateBuff_Monster buff;
    for (const sm_predicate* predicate : predicates) {
        switch (predicate->PredicateActionType()) {
        case gateBuff_MulMonsterSpeed:
            buff.MulMonsterSpeed += predicate->P1_As_float();
            break;
        case gateBuff_MulMonsterHpAtk:
            buff.MulMonsterAtk += predicate->P1_As_float();
            buff.MulMonsterHp += predicate->P2_As_float();
            break;
        case gateBuff_addMonsterShields:
            // The fraction is cut off for each predicate before adding, so 1.5 and 1.5 add 2, not
            // 3.
            buff.AddMonsterShields += int(predicate->P1_As_float());
            break;
        case gateBuff_MulMonsterSize:
            buff.MulMonsterSize += predicate->P1_As_float();
            break;
        case gateBuff_MulMonsterNum:
            // These two are a range, not a sum: the last such predicate replaces the earlier ones.
            buff.MulMonsterNum_min = predicate->P1_As_float();
            buff.MulMonsterNum_max = predicate->P2_As_float();
            break;
        default:
            break;
        }
    }
    return buff;
}

void SharedStaticTool::StartFight(const FightGate_StartInfo& fightInfo) {
    for (auto& kills : killMonsterBySkill) kills.value = 0;
    const sm_gate* gate = GameConfigData::GetgateMo(fightInfo.gateId);
    GateBuff_Monster& buff = BattleSharedData::gateBuff_Monster;
    // Must come before the return below, or a fight of another model would inherit the changes of
    // the previous main challenge.
    buff = {};
    if (fightInfo.model != E_FightModel::MainChallenge) return;
    if (gate) buff = buffOf(gate->tierPredicates(fightInfo.difficaultIndex));
    LogHelper::Log("关卡buff:" +
        Json(JsonObject{
                 {"AddMonsterShields", buff.AddMonsterShields},
                 {"MulMonsterAtk", buff.MulMonsterAtk},
                 {"MulMonsterHp", buff.MulMonsterHp},
                 {"MulMonsterSpeed", buff.MulMonsterSpeed},
                 {"MulMonsterSize", buff.MulMonsterSize},
                 {"MulMonsterNum_min", buff.MulMonsterNum_min},
                 {"MulMonsterNum_max", buff.MulMonsterNum_max},
             })
            .text());
}

void SharedStaticTool::UpdateWaveDropList() {
    // Without a gate the former list stays. With one, the list is emptied first, so a wave that
    // isn't found leaves it empty.
    if (gateId < 1) return;
    waveDropList.clear();
    for (const sm_waves& wave : GameConfigData::GetwavesMo(gateId)) {
        if (wave.waveId != waveId) continue;
        // "101:30,102:70" becomes two entries, id 101 with 30 and id 102 with 70. Only the first
        // row with this waveId is read.
        for (const auto& [id, percent] : StrParser::Parser(wave.droplist).ColonIntTuplesSeperatedWithComma())
            waveDropList.add({id, percent});
        return;
    }
}

// Hands out a reference into the map, so don't hold it across Dispose or Build, which empty that
// map.
const MonsterComponent& MonsterCfg::GetMoById(int id) {
    if (const MonsterComponent* monster = monsters.find(id)) return *monster;
    LogHelper::LogError("缺失怪物数据:" + std::to_string(id));
    // Static, because a reference to it is returned when the map is empty.
    static const MonsterComponent none;
    return monsters.size() ? monsters.begin()->value : none;
}

EcsMonsterSkill MonsterCfg::GetSkillMo(int id) {
    const EcsMonsterSkill* skill = monsterSkills.find(id);
    return skill ? *skill : EcsMonsterSkill{};
}

void MonsterCfg::Dispose() {
    monsters.clear();
    monsterSkills.clear();
}

BattleBoxComp BattleBoxComp::of(const sm_battleBox& row) { return {row.typeId}; }

void BattleItemCfg::Dispose() { battleItems.clear(); }

BattleItemComp BattleItemCfg::GetItemById(int id) {
    const BattleItemComp* item = battleItems.find(id);
    return item ? *item : BattleItemComp{};
}
