#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/strength/skill_offer.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "battle/world/shared_data.h"
#include "battle/world/stage_requests.h"
#include "battle/world/static_tool.h"
#include "config/rows/monsters.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/log_helper.h"

// Whom the hero kills, the boss's bar, and the offers of skills.

using enum E_PredicateActionType;

// Kills add up; each time they reach a further multiple the affix takes effect, once in a batch at most.
static bool countKills(const Affix& affix, int num) {
    affix.ins.innerCounter += num;
    const int step = affix.i1();
    if (step < 1 || affix.ins.innerCounter / step <= affix.ins.effectedTimes) return false;
    ++affix.ins.effectedTimes;
    return true;
}

void GateManager::KillMonster(int id, int num, int skillId, bool isBoss) {
    if (!m_GateBattlingInfo) return;
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    if (id == MonsterKind::WoodBox) return void(fighter.destroyWoodBoxNum += num);
    fighter.killedMonsterNum += num;
    const sm_monster* monster = GameConfigData::GetmonsterMo(id);
    const bool isSpecial =
        monster && (monster->monsterType == MonsterKind::Big || monster->monsterType == MonsterKind::Boss);
    const auto addBuffs = [&](const TextCell& ids) {
        for (const int buff : Affix::ids(ids)) fighter.AddBuff(buff);
        pushHero();
        fighter.UpdateEcsPlayerSkills();
    };
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        switch (affix.action) {
        case recoverHpOnKillNumber: {
            if (!countKills(affix, num)) return;
            const auto affixes = fighter.affixesByHp();
            fighter.hpChange = fighter.hpMax() * affix.f2();
            fighter.hp += fighter.hpChange;
            fighter.followHp(affixes);
            return pushHero();
        }
        case addSheildOnKillNumber: {
            if (!countKills(affix, num)) return;
            EcsPlayerProps props = fighter.EcsPlayer();
            props.sheildLayer += affix.i2();
            return UpdateEcsPlayerProps(props);
        }
        case mulBighitValueOnKillNumber:
        case addDamageOnKillNumber:
        case addDecDamageOnKillNumber:
        case addSkillCooldownOnKillNumber:
            countKills(affix, num);
            return;
        case addHeroBuffOnKillNumber:
            if (countKills(affix, num)) addBuffs(affix.row.actionParam2);
            return;
        case mulDamageOnKillBossOrSepcial:
        case addHeroBuffOnKillBossOrSpecial:
            if (!isSpecial) return;
            ++affix.ins.innerCounter;
            ++affix.ins.effectedTimes;
            if (affix.action == addHeroBuffOnKillBossOrSpecial) addBuffs(affix.row.actionParam1);
            return;
        default:
            return;
        }
    });
    if (isBoss) return void(fighter.bossStat[id] += num);
    fighter.monsterStat[id] += num;
    if (int* kills = SharedStaticTool::killMonsterBySkill.find(skillId))
        *kills += num;
    else
        LogHelper::LogError("未知的技能id: " + std::to_string(skillId));
}

void GateManager::OnReleaseSkill(int skillId) {
    if (int* casts = BattleSharedData::skillReleaseCount.find(skillId))
        ++*casts;
    else
        LogHelper::LogError("未知的技能id: " + std::to_string(skillId));
}

void GateManager::InitBossHpMax(int bossId) {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const sm_monster* monster = GameConfigData::GetmonsterMo(bossId);
    fighter.BossHpMax = fighter.BossHp = MonsterCfg::GetMoById(bossId).GetHp(fighter.CurrLevel);
    fighter.BossName = monster ? monster->name : TextCell();
    bossesKilledBefore = fighter.killedBossNum();
    InBoss = true;
}

// While the clock is held for a boss, these blows are what lets the wave go on.
void GateManager::UpdateBossHp(std::int64_t val) {
    if (!startFight() || !InBoss) return;
    // A dead boss still reports blows, and -1 when its body is gone. By then the bar may be that of the next one.
    if (val <= 0 && m_GateBattlingInfo->killedBossNum() == bossesKilledBefore) return;
    const auto takeBlow = [&] { m_GateBattlingInfo->BossHp = std::min(m_GateBattlingInfo->BossHp, val); };
    // The waves wait for a fallen hero's choice.
    if (isOfferingRelive) return takeBlow();
    WaveManager& waves = WaveManager::Instance();
    const sm_waves* before = waves.curWave.Mo;
    // The wave sees a blow with the next one. A dead boss takes no more, so its last counts at once.
    if (val <= 0) takeBlow();
    waves.CheckWaves(TimeManager::Instance().TotalSeconds);
    if (val > 0 && waves.curWave.Mo == before) takeBlow(); // else another boss may be there now
}

std::int64_t GateManager::GetBossHp() const { return startFight() ? m_GateBattlingInfo->BossHp : 0; }
std::int64_t GateManager::GetBossHpMax() const { return startFight() ? m_GateBattlingInfo->BossHpMax : 0; }

// What stands in brackets is for the makers of the tables.
std::string GateManager::GetBossName() const {
    if (!startFight()) return {};
    std::string name = m_GateBattlingInfo->BossName;
    const auto first = name.find('('), last = name.rfind(')');
    if (first != name.npos && last != name.npos && last > first) name.erase(first, last + 1 - first);
    return name;
}

static bool isFreeRefresh(const Affix& affix) {
    return affix.action == extraSkillRefresh && affix.ins.effectedTimes < affix.i1();
}

E_SkillRefershType GateManager::skillRefershType() const {
    bool isFree = false;
    eachAffix(m_GateBattlingInfo->PredicateInss, [&](const Affix& affix) { isFree |= isFreeRefresh(affix); });
    if (isFree) return E_SkillRefershType::NoGuanggaoRefersh;
    const int most = GameConfigData::Ins().globalsettings().skillRefreshNum_Limit_Guanggao;
    return m_GateBattlingInfo->skillRefreshNum_Guanggao >= most ? E_SkillRefershType::NotRefersh
                                                                : E_SkillRefershType::GuangGao;
}

FightSkillInfo GateManager::GetFightSelectSkill_Refersh() {
    GateBattlingInfo& fighter = *m_GateBattlingInfo;
    const sm_globalsettings& limits = GameConfigData::Ins().globalsettings();
    bool isFree = false;
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (!isFreeRefresh(affix)) return;
        ++affix.ins.effectedTimes;
        isFree = true;
    });
    if (isFree)
        ;
    else if (fighter.skillRefreshNum < limits.skillRefreshNum_Limit)
        ++fighter.skillRefreshNum;
    else if (fighter.skillRefreshNum_Guanggao < limits.skillRefreshNum_Limit_Guanggao)
        ++fighter.skillRefreshNum_Guanggao;
    return GetFightSelectSkill();
}

FightSkillInfo GateManager::GetFightSelectSkill() {
    return GateBattlingSkill::GetFightSelectSkill(*m_GateBattlingInfo);
}
void GateManager::SelectOneSkill(int skillId) { GateBattlingSkill::SelectOneSkill(*m_GateBattlingInfo, skillId); }
SkillBoxVo GateManager::GetFightSkillBoxOpen() { return GateBattlingSkill::GetFightSkillBoxOpen(*m_GateBattlingInfo); }

std::vector<SkillItemVo> GateManager::DebugUsebaleSkills() {
    std::vector<SkillItemVo> skills;
    for (const sm_skills& row : GameConfigData::Ins().Skills())
        if ((row.skillType == 1 || row.skillType == 2) && sm_skills::byId(row.skillId))
            skills.push_back({.typeId = row.skillId});
    return skills;
}
