#include "battle/stage/strength/skill_views.h"

#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "player/records/signed_in.h"
#include "player/rules/prices.h"

#include <algorithm>

static int familyOf(int skillId) { return columnOf(GameConfigData::GetskillsMo(skillId), &SkillColumns::typeId); }
static bool hasFamily(const std::vector<int>& skillIds, int type) {
    return std::ranges::any_of(skillIds, [&](int id) { return familyOf(id) == type; });
}

const sm_skills* ComposeSkillVo::mo() const {
    const auto levels = sm_skills::GetSkillListByTypeId(type);
    return levels.empty() ? nullptr : levels.front();
}
std::string ComposeSkillVo::icon() const { return columnOf(mo(), &SkillColumns::icon); }
bool ComposeSkillVo::isFlicker() const { return zhudongList && hasFamily(*zhudongList, type); }

const sm_skills* SkillItemVo::mo() const { return GameConfigData::GetskillsMo(typeId); }
std::string SkillItemVo::name() const { return columnOf(mo(), &SkillColumns::name); }
std::string SkillItemVo::desc() const { return columnOf(mo(), &SkillColumns::desc); }
std::string SkillItemVo::icon() const { return columnOf(mo(), &SkillColumns::icon); }
int SkillItemVo::skillType() const { return columnOf(mo(), &SkillColumns::skillType); }

static int levelsOf(const sm_skills& row) { return int(sm_skills::GetSkillListByTypeId(row.typeId).size()); }

bool SkillItemVo::isTupo() const {
    const sm_skills* row = mo();
    return row && row->skillType != 2 && row->starLv > levelsOf(*row) - 1;
}

int SkillItemVo::lv() const { return isTupo() ? 1 : columnOf(mo(), &SkillColumns::starLv); }

int SkillItemVo::maxLv() const {
    const sm_skills* row = mo();
    if (!row) return 0;
    return row->skillType == 1 ? row->supperLv - 1 : levelsOf(*row);
}

std::vector<ComposeSkillVo> SkillItemVo::composeSkill() const {
    std::vector<ComposeSkillVo> partners;
    const sm_skills* row = mo();
    if (!row || row->skillType == 1 || !zhudongList) return partners;
    for (const int type : row->GetComposeSkillTypeIds()) partners.push_back({type, zhudongList});
    return partners;
}

std::map<int, PredicateIns> SkillItemVo::PredicateInss() const {
    std::map<int, PredicateIns> instances;
    const sm_skills* row = mo();
    if (!row) return instances;
    for (const sm_predicate* predicate : row->GetPredicates()) {
        const auto action = predicate->PredicateActionType();
        if (action == E_PredicateActionType::recoverHpPerSecs || action == E_PredicateActionType::extraReliveTime)
            instances.try_emplace(predicate->id, PredicateIns::From_sm(*predicate));
    }
    return instances;
}

std::vector<SkillItemVo> FightSkillInfo::zhudongSkill() const {
    std::vector<SkillItemVo> cards;
    for (const int id : zhudongList) {
        const bool isPartner = std::ranges::any_of(randomSkillList, [&](const SkillItemVo& offered) {
            const sm_skills* row = offered.mo();
            return row && std::ranges::count(row->GetComposeSkillTypeIds(), familyOf(id));
        });
        cards.push_back({.typeId = id, .isFlicker = isPartner});
    }
    return cards;
}

std::vector<SkillItemVo> FightSkillInfo::beidongSkill() const {
    std::vector<SkillItemVo> cards;
    for (const int id : beidongList) cards.push_back({.typeId = id});
    return cards;
}

int ChallengeStateSkillInfo::remainTime() const {
    const int free = GameConfigData::Ins().globalsettings().tower_daily_refreshChanceNum;
    return std::max(0, free - SignedIn::player.gates.TowerGate.RefreshSkillTimes);
}
int ChallengeStateSkillInfo::CostType() const { return remainTime() ? 0 : towerSkillsPrice().typeId; }
int ChallengeStateSkillInfo::CostNum() const { return towerSkillsPrice().count; }

bool ChallengeStateSkillInfo::isCanRefersh() const {
    const Info_UserBase& own = SignedIn::player.baseInfo;
    switch (CostType()) {
    case 0:
        return remainTime() > 0;
    case 1:
        return own.gold >= CostNum();
    case 2:
        return own.cash >= CostNum();
    default:
        return false;
    }
}
