#include "battle/stage/gate_battling_info.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/world/battle_world.h"
#include "config/rows/buffs.h"
#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/world/world.h"
#include "player/records/signed_in.h"

using PredicateAndBuffExtensions::Inss;

GateBattlingInfo::GateBattlingInfo(int gateId) : GateId(gateId) {
    for (const int playerId : {0, 1}) skillEntities[playerId] = battleWorld().create(DebugName{"skills"});
}

void GateBattlingInfo::DestroyEntity() {
    for (const auto& [id, entity] : skillEntities) battleWorld().destroy(entity);
    skillEntities.clear();
}

void GateBattlingInfo::setHeroBase(Battle_HeroBase base) {
    hero = std::move(base);
    PredicateInss = Inss(owner ? owner->EquipedFabaoPredicates() : Predicates());
    for (const auto* more : {&hero.PredicateInss_Equip, &hero.PredicateInss_EnvovleR})
        PredicateInss.insert(PredicateInss.end(), more->begin(), more->end());
    Initialize(0);
}

void GateBattlingInfo::setPlayer(const Player& player) {
    owner = &player;
    setHeroBase(player.BattleHero());
    for (const sm_predicate* predicate : player.EquipedFabaoPredicates()) {
        if (predicate->PredicateActionType() != E_PredicateActionType::extraPrimeSkill) continue;
        const int skillId = StrParser::number<int>(predicate->actionParam1);
        if (GameConfigData::Ins().Skills().find(skillId)) GateBattlingSkill::SelectOneSkill(*this, skillId);
    }
}

int GateBattlingInfo::PlayerId() const { return owner == &SignedIn::player ? 0 : 1; }

ECSAttrBuffInfo GateBattlingInfo::dynamicBuffInfo() const {
    return skillsBuffInfo + PredicateAndBuffExtensions::Buffs(RunTimeExtraBuffs);
}

float GateBattlingInfo::hpMax() const {
    const ECSAttrBuffInfo more = dynamicBuffInfo();
    return float(hero.hp) * more.mulHp + float(hero.hp) + more.addHp;
}
float GateBattlingInfo::speed() const {
    const ECSAttrBuffInfo more = dynamicBuffInfo();
    return hero.speed + hero.speed * more.mulHeroSpeed + more.addHeroSpeed;
}
float GateBattlingInfo::collectRadius() const {
    const ECSAttrBuffInfo more = dynamicBuffInfo();
    return hero.collectRadius + hero.collectRadius * more.mulHeroCollectRadius + more.addHeroCollectRadius;
}
float GateBattlingInfo::mulSkillAtkRange() const {
    const sm_hero* row = hero.Mo();
    return (row ? row->mul_atk_range : 0) + fullBuff().mulAtkRange;
}
float GateBattlingInfo::instantKillMonsterRate() const {
    return hero.instantKillMonsterRate + dynamicBuffInfo().addInstantKillMonsterRate;
}

int GateBattlingInfo::killedBossNum() const {
    int sum = 0;
    for (const auto& [id, kills] : bossStat) sum += kills;
    return sum;
}

const sm_gate* GateBattlingInfo::GateMo() const { return GameConfigData::GetgateMo(GateId); }
bool GateBattlingInfo::IsTowerGate() const { return GateId == GateManager::TowerGateId(); }
bool GateBattlingInfo::IsWorldBoss() const {
    const sm_gate* gate = GateMo();
    return gate && gate->gateType() == int(E_FightModel::WorldBoss);
}

void GateBattlingInfo::AddBuff(int buffId) {
    const sm_buff* row = GameConfigData::GetbuffMo(buffId);
    if (!row || !sm_buff::byId(row->id)) return; // a running buff finds its row by the id in it
    if (const auto overlap = row->BuffOverlapType(); overlap != E_BuffOverlapType::addTime &&
        (overlap < E_BuffOverlapType::addtive_Max0 || overlap > E_BuffOverlapType::addtive_Max7))
        LogHelper::LogError(
            "buff " + std::to_string(buffId) + " keeps one layer: its overlapType " + row->overlapType + " is unknown");
    if (Ins_Buff* known = RunTimeExtraBuffs.find(buffId))
        *known = known->again();
    else
        RunTimeExtraBuffs[buffId] = Ins_Buff::of(*row);
    LogHelper::Log("获得" + row->name + "buff(" + std::to_string(buffId) + ")");
}

void GateBattlingInfo::releaseSkill(int id, const char* occasion) {
    const sm_skills* row = GameConfigData::GetskillsMo(id);
    if (!row) return;
    UpdateEcsPlayerSkills(row);
    LogHelper::Log(occasion + row->name);
}

void GateBattlingInfo::RemoveBuff(int buffId) {
    if (RunTimeExtraBuffs.erase(buffId)) LogHelper::Log("移除buff(" + std::to_string(buffId) + ")");
}
