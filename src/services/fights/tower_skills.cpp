#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/collections.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/prices.h"
#include "player/rules/unlock_rules.h"
#include "services/fights/fight_proxy.h"

// The skills that the tower lends: six active and six passive ones. The client draws them, the server keeps them.

using Slots = OrderedMap<int, int>; // by their place from 0 to 5

static Ins_TowerGateInfo& tower() { return UserProxy::player.gates.TowerGate; }

static int familyOf(int skillId) {
    const sm_skills* row = GameConfigData::GetskillsMo(skillId);
    return row ? int(row->typeId) : 0;
}

static bool lists(const std::vector<int>& families, const Slots& skills) {
    return std::ranges::any_of(
        skills, [&](const auto& slot) { return std::ranges::count(families, familyOf(slot.second)); });
}

// Skills that open by no condition but "never" can't be drawn; whether the player has unlocked them does not matter.
static std::vector<int> GetSkill_ChallengeState(int skillType, const std::vector<int>& taken) {
    std::vector<int> families;
    for (const sm_skills& row : GameConfigData::Ins().Skills()) {
        const bool isNever = conditionOf(row).kind == SkillCondition::Never;
        if (row.skillType != skillType || isNever || std::ranges::count(families, row.typeId)) continue;
        if (std::ranges::none_of(taken, [&](int skill) { return familyOf(skill) == row.typeId; }))
            families.push_back(row.typeId);
    }
    return families;
}

// A passive skill comes at its highest star, an active one below its super form, which it takes beside a partner.
static int bestForm(int family, const Slots& passives) {
    const auto rows = sm_skills::GetSkillListByTypeId(family);
    if (rows.empty()) return 0;
    const bool isSuper =
        rows.size() < 2 || rows.front()->skillType != 1 || lists(rows.front()->GetComposeSkillTypeIds(), passives);
    return (isSuper ? rows.back() : rows[rows.size() - 2])->skillId;
}

// One more skill, of a family that is not among those taken; `old` when none is left.
static int GetNewSkillId_ChallengeState(int skillType, std::vector<int>& taken, const Slots& passives, int old = 0) {
    const std::vector<int> families = GetSkill_ChallengeState(skillType, taken);
    const int skill = families.empty() ? old : bestForm(RandomItem(families), passives);
    if (skill) taken.push_back(skill);
    return skill;
}

static std::vector<SkillItemVo> cards(const Slots& skills, const Slots& locks) {
    std::vector<SkillItemVo> list;
    for (int place = 0; place < int(skills.size()); ++place)
        list.push_back({.typeId = skills.get(place), .isLock = locks.get(place)});
    return list;
}

static ChallengeStateSkillInfo GetSkillItemVoList() {
    return {cards(tower().skill_zhudong, tower().skill_zhudong_lockState),
        cards(tower().skill_beidong, tower().skill_beidong_lockState)};
}

static JsonList withSlots(JsonList args, const Ins_TowerGateInfo& own) {
    for (const Slots* slots :
        {&own.skill_zhudong, &own.skill_beidong, &own.skill_zhudong_lockState, &own.skill_beidong_lockState})
        args.push_back(toJson(*slots));
    return args;
}

// Changes are made on a copy, and become the player's once the server has agreed.
static void keep(const Ins_TowerGateInfo& agreed) {
    tower().skill_zhudong = agreed.skill_zhudong;
    tower().skill_beidong = agreed.skill_beidong;
    tower().skill_zhudong_lockState = agreed.skill_zhudong_lockState;
    tower().skill_beidong_lockState = agreed.skill_beidong_lockState;
}

static void fill(Slots& skills, Slots& locks, int skillType) {
    constexpr int places = 6;
    std::vector<int> taken;
    for (int place = 0; place < places; ++place) {
        const int skill = GetNewSkillId_ChallengeState(skillType, taken, tower().skill_beidong);
        if (!skill) return;
        skills[place] = skill;
        locks[place] = 0;
    }
}

ChallengeStateSkillInfo FightProxy::GetTowerGateSkillInfo() const {
    if (tower().skill_zhudong.empty() && tower().skill_beidong.empty()) {
        fill(tower().skill_beidong, tower().skill_beidong_lockState, 2);
        fill(tower().skill_zhudong, tower().skill_zhudong_lockState, 1);
        Post<Ret_null>(CmdCode::fight_tower_RefreshSkills, withSlots({1}, tower()));
    }
    return GetSkillItemVoList();
}

static int placeOf(const Slots& skills, int skillId) {
    for (const auto& [place, skill] : skills)
        if (skill == skillId) return place;
    return 0;
}

// The first active skill stays free. A super form holds its partners, so they are locked and freed together.
static void toggleLock(Ins_TowerGateInfo& own, int skillId) {
    const sm_skills* row = GameConfigData::GetskillsMo(skillId);
    if (!row || own.skill_zhudong.get(0) == skillId) return;
    if (row->skillType != 1) {
        int& lock = own.skill_beidong_lockState[placeOf(own.skill_beidong, skillId)];
        lock = !lock;
        return;
    }
    int& lock = own.skill_zhudong_lockState[placeOf(own.skill_zhudong, skillId)];
    lock = !lock;
    if (sm_skills::GetSkillListByTypeId(row->typeId).back() != row) return;
    for (const auto& [place, skill] : own.skill_beidong)
        if (std::ranges::count(row->GetComposeSkillTypeIds(), familyOf(skill)))
            own.skill_beidong_lockState[place] = lock;
}

void FightProxy::ChangeTowerGateSkillLock(int skillId, Callback<const ChallengeStateSkillInfo&> done) const {
    Ins_TowerGateInfo wished = tower();
    toggleLock(wished, skillId);
    const auto changed = [=](const Ret_null&) {
        keep(wished);
        done(GetSkillItemVoList());
    };
    Post<Ret_null>(CmdCode::fight_tower_ChangeTowerGateSkillLock, withSlots({}, wished), changed);
}

static std::vector<int> locked(const Slots& skills, const Slots& locks) {
    std::vector<int> kept;
    for (const auto& [place, skill] : skills)
        if (locks.get(place)) kept.push_back(skill);
    return kept;
}

// Free places get new skills. Locked active ones follow the new passive skills into their super form and out of it.
static void drawAgain(Ins_TowerGateInfo& own) {
    std::vector<int> taken = locked(own.skill_beidong, own.skill_beidong_lockState);
    for (auto& [place, skill] : own.skill_beidong)
        if (!own.skill_beidong_lockState.get(place))
            skill = GetNewSkillId_ChallengeState(2, taken, own.skill_beidong, skill);
    taken = locked(own.skill_zhudong, own.skill_zhudong_lockState);
    for (auto& [place, skill] : own.skill_zhudong) {
        const bool isLocked = own.skill_zhudong_lockState.get(place);
        skill = isLocked ? bestForm(familyOf(skill), own.skill_beidong)
                         : GetNewSkillId_ChallengeState(1, taken, own.skill_beidong, skill);
    }
}

static void payRefresh() {
    const ItemVo price = towerSkillsPrice();
    if (price.typeId == 1) UserProxy::player.baseInfo.gold -= price.count;
    if (price.typeId == 2) UserProxy::player.baseInfo.cash -= price.count;
}

namespace {

struct TowerRefreshSkills_ret {
    std::optional<Info_Task> task;
    FIELDS(task)
};

}

void FightProxy::TowerRefreshSkills(bool isFree, Callback<const ChallengeStateSkillInfo&> done) const {
    Ins_TowerGateInfo wished = tower();
    drawAgain(wished);
    const auto refreshed = [=](const TowerRefreshSkills_ret& ret) {
        keep(wished);
        take(UserProxy::player.task, ret.task);
        ++tower().RefreshSkillTimes;
        if (!isFree) payRefresh();
        done(GetSkillItemVoList());
    };
    Post<TowerRefreshSkills_ret>(CmdCode::fight_tower_RefreshSkills, withSlots({isFree}, wished), refreshed);
}
