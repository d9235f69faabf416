#include "services/growth/skill_books.h"

#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"
#include "services/fights/fight_proxy.h"

#include <algorithm>

using SkillInfo = UI_SkillBooks::SkillInfo;

namespace {

// What opens a skill, as the table says it: "kind:value", or nothing for a skill that everybody has.
struct Condition {
    enum Kind { None = -1, Default, Stage, Hero, Defeats, Never, Level, Wrong };
    int kind = None, value = 0;
};

}

static Condition conditionOf(const sm_skills* row) {
    if (!row) return {Condition::Never};
    if (row->unlock_acc_id_new.empty()) return {};
    const auto parts = StrParser::Split(row->unlock_acc_id_new, ':');
    const int kind = StrParser::TryParse<int>(parts[0]).value_or(Condition::None);
    if (kind < Condition::Default || kind > Condition::Level) {
        LogHelper::LogError("错误的技能解锁类型!");
        return {Condition::Wrong};
    }
    return {kind, parts.size() > 1 ? StrParser::number<int>(parts[1]) : 0};
}

const sm_skills* SkillInfo::Mo() const { return GameConfigData::GetskillsMo(skillId); }
int SkillInfo::SkillTypeId() const { return Mo() ? Mo()->typeId : 0; }
std::string SkillInfo::Desc() const { return Mo() ? Mo()->desc : TextCell(); }

bool SkillInfo::shouldShownOnSkillBooks() const {
    const auto [kind, value] = conditionOf(Mo());
    return kind == Condition::Default ? value == 1 : kind != Condition::Never && kind != Condition::Wrong;
}

static bool ownsHero(int typeId) {
    return std::ranges::any_of(player().heros.Dic, [&](const auto& entry) {
        const sm_hero* row = entry.second.Mo();
        return entry.second.isUnlock == 1 && row && row->typeID == typeId;
    });
}

static int defeats() {
    int sum = 0;
    for (const auto& [id, gate] : player().gates.GateList) sum += gate.fightNum_fail;
    return sum;
}

bool SkillInfo::isUnlocked() const {
    const auto [kind, value] = conditionOf(Mo());
    switch (kind) {
    case Condition::None:
        return true;
    case Condition::Default:
        return value;
    case Condition::Stage:
        return player().gates.maxPassGateNumId() >= value;
    case Condition::Hero:
        return ownsHero(value);
    case Condition::Defeats:
        return defeats() >= value;
    case Condition::Level:
        return player().baseInfo.level >= value;
    default:
        return false;
    }
}

template<class Fits> static const sm_hero* findHero(Fits fits) {
    for (const sm_hero& hero : GameConfigData::Ins().Hero())
        if (fits(hero)) return &hero;
    return nullptr;
}

std::string SkillInfo::UnlockCondition() const {
    const auto [kind, value] = conditionOf(Mo());
    const std::string number = std::to_string(value);
    switch (kind) {
    case Condition::None:
    case Condition::Default:
        return "默认解锁";
    case Condition::Stage:
        return "通过第" + number + "关后解锁";
    case Condition::Hero: {
        const sm_hero* hero = findHero([type = value](const sm_hero& row) { return row.typeID == type; });
        return "获得" + (hero ? hero->name : TextCell()) + "解锁";
    }
    case Condition::Defeats:
        return "失败" + number + "次后解锁";
    case Condition::Level:
        return "等级达到" + number + "级后解锁";
    case Condition::Never:
        return "不可使用的技能";
    default:
        return "错误: 未知解锁类型!";
    }
}

const sm_hero* SkillInfo::SpecialHero() const {
    return findHero([&](const sm_hero& hero) { return hero.skillId == skillId; });
}

std::string SkillInfo::SpecialHeroName() const { return SpecialHero() ? SpecialHero()->name : TextCell(); }
std::string SkillInfo::SpecialHeroIcon() const { return SpecialHero() ? SpecialHero()->img : TextCell(); }

// An active skill becomes its own super form beside a passive partner; a passive one brings its partner to that.
std::vector<std::pair<std::string, std::string>> SkillInfo::CombinedSkillIcons() const {
    std::vector<std::pair<std::string, std::string>> icons;
    const sm_skills* own = Mo();
    if (!own) return icons;
    std::vector<int> partners = own->GetComposeSkillTypeIds();
    for (const sm_skills& row : GameConfigData::Ins().Skills()) {
        if (!std::erase(partners, row.typeId)) continue;
        const sm_skills* super = (own->skillType == 1 ? *own : row).SuperSkill();
        icons.emplace_back(row.icon, super ? super->icon : TextCell());
    }
    return icons;
}

bool SkillInfo::Relocked() const { return std::ranges::count(player().privateState.skillReLocked, SkillTypeId()); }

std::vector<SkillInfo> UI_SkillBooks::skills() const {
    std::vector<SkillInfo> list;
    for (const sm_skills& row : GameConfigData::Ins().Skills()) {
        const SkillInfo skill{row.skillId};
        if (!std::ranges::count(list, row.typeId, &SkillInfo::SkillTypeId) && skill.shouldShownOnSkillBooks())
            list.push_back(skill);
    }
    std::ranges::stable_sort(list, {}, [](const SkillInfo& skill) { return skill.Mo()->unlock_order; });
    return list;
}

std::vector<SkillInfo> UI_SkillBooks::UnlockedSkills() const {
    std::vector<SkillInfo> list = skills();
    std::erase_if(list, [](const SkillInfo& skill) { return !skill.isUnlocked(); });
    return list;
}

bool UI_SkillBooks::SkillReLockBtnEnable() const {
    return int(UnlockedSkills().size()) >= GameConfigData::Ins().globalsettings().Skill_LockBtn_EnableCount;
}

int UI_SkillBooks::SkillRelockerMaxCount() const {
    return SkillReLockBtnEnable() ? player().privateState.skillLockerNumber : 0;
}

int UI_SkillBooks::SkillRelockedNumber() const { return int(player().privateState.skillReLocked.size()); }

static const StrParser::IntPairs& sealPrices() {
    return StrParser::Parser(GameConfigData::Ins().globalsettings().Skill_LockBtn_BuyCount_Cost)
        .ColonIntTuplesSeperatedWithComma();
}

std::pair<int, int> UI_SkillBooks::BuySkillRelockInfo() const {
    std::pair<int, int> next;
    for (const auto& offer : sealPrices())
        if (offer.first > player().privateState.skillLockerNumber && (!next.first || offer.first < next.first))
            next = offer;
    return next;
}

namespace {

struct SkillLock_Ret {
    std::optional<Info_Task> task;
    FIELDS(task)
};

}

void FightProxy::SkillLock(int skillTypeId, Callback<> done) const {
    Post<SkillLock_Ret>(CmdCode::fight_SkillLock, {skillTypeId}, [=](const SkillLock_Ret& ret) {
        take(player().task, ret.task);
        std::vector<int>& sealed = player().privateState.skillReLocked;
        if (!std::erase(sealed, skillTypeId)) sealed.push_back(skillTypeId);
        done();
    });
}

void FightProxy::BuySkillLockerCount(int count, Callback<> done) const {
    Post<Ret_null>(CmdCode::fight_BuySkillLockerCount, {count}, [=](const Ret_null&) {
        player().privateState.skillLockerNumber = count;
        for (const auto& [seals, cash] : sealPrices())
            if (seals == count) player().baseInfo.cash -= cash;
        done();
    });
}

[[maybe_unused]] static const bool skillsGiveDots = [] {
    RedTips::skillRelock = [] {
        const UI_SkillBooks books;
        return books.SkillRelockedNumber() < books.SkillRelockerMaxCount();
    };
    return true;
}();
