/*
 * Works out what the skill book shows and handles the seals that take skill families out of play.
 * Answers are computed afresh from the config tables and the player's record, so a SkillInfo holds
 * nothing but a skill id. The shown skills are filtered down to the unlocked ones, their number
 * opens the seal button, and the button decides whether the player's seals count. The two
 * FightProxy requests change the sealed list and the seal count once the reply is in, and the red
 * dot compares these two.
 */
#include "services/growth/skill_books.h"

#include "config/rows/heroes.h"
#include "config/rows/settings.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/unlock_rules.h"
#include "player/views/red_tips.h"
#include "services/fights/fight_proxy.h"

#include <algorithm>

using SkillInfo = UI_SkillBooks::SkillInfo;

// A plain range check, so Given and Level must stay the lowest and the highest of the valid kinds.
static bool isKnown(int kind) { return kind >= SkillCondition::Given && kind <= SkillCondition::Level; }

// A missing row becomes Never, so callers can read the kind without a null check. An unknown kind
// is logged but still returned, and each caller has to cope with it.
static SkillCondition conditionOf(const sm_skills* row) {
    const SkillCondition condition = row ? conditionOf(*row) : SkillCondition{SkillCondition::Never};
    if (!isKnown(condition.kind)) LogHelper::LogError("错误的技能解锁类型!");
    return condition;
}

const sm_skills* SkillInfo::Mo() const { return GameConfigData::GetskillsMo(skillId); }
int SkillInfo::SkillTypeId() const { return Mo() ? Mo()->typeId : 0; }
std::string SkillInfo::Desc() const { return Mo() ? Mo()->desc : TextCell(); }

// A Given skill is listed only when its value is exactly 1. The other known kinds are listed even
// while the player has yet to unlock them.
bool SkillInfo::shouldShownOnSkillBooks() const {
    const auto [kind, value] = conditionOf(Mo());
    return kind == SkillCondition::Given ? value == 1 : kind != SkillCondition::Never && isKnown(kind);
}

// For Given the value itself is the answer, and any number but 0 means unlocked. The leading ::
// reaches the free rule, which this method's own name would hide.
bool SkillInfo::isUnlocked() const {
    const auto [kind, value] = conditionOf(Mo());
    return kind == SkillCondition::Given ? value : Mo() && ::isUnlocked(player(), *Mo());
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
    case SkillCondition::Given:
        return "默认解锁";
    case SkillCondition::Stage:
        return "通过第" + number + "关后解锁";
    case SkillCondition::Hero: {
        // For this kind the value is a hero's typeID, so the text gives the hero's name instead of
        // the number.
        const sm_hero* hero = findHero([type = value](const sm_hero& row) { return row.typeID == type; });
        return "获得" + (hero ? hero->name : TextCell()) + "解锁";
    }
    case SkillCondition::Defeats:
        return "失败" + number + "次后解锁";
    case SkillCondition::Level:
        return "等级达到" + number + "级后解锁";
    case SkillCondition::Never:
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
        // Erasing the family from the copied list makes its first row in the table the only one
        // used. With partners 5 and 9 and rows of families 9, 9, 5, the result has one entry for
        // 9, then one for 5.
        if (!std::erase(partners, row.typeId)) continue;
        const sm_skills* super = (own->skillType == 1 ? *own : row).SuperSkill();
        icons.emplace_back(row.icon, super ? super->icon : TextCell());
    }
    return icons;
}

// Seals are kept by family, so all skills that share a typeId are sealed together.
bool SkillInfo::Relocked() const { return std::ranges::count(player().privateState.skillReLocked, SkillTypeId()); }

std::vector<SkillInfo> UI_SkillBooks::skills() const {
    std::vector<SkillInfo> list;
    for (const sm_skills& row : GameConfigData::Ins().Skills()) {
        const SkillInfo skill{row.skillId};
        // The first row of a family that may be shown stands for it. A hidden row does not use up
        // the family's place.
        if (!std::ranges::count(list, row.typeId, &SkillInfo::SkillTypeId) && skill.shouldShownOnSkillBooks())
            list.push_back(skill);
    }
    // A missing row is never shown, so Mo() is not null for anything in this list. Equal
    // unlock_order values keep the order of the table.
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

// Seals the player already has count as 0 until enough skills are unlocked.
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
    // Offers may stand in any order: the smallest total above the present one wins. With 1 seal
    // and offers 3:200 and 2:100 the result is 2 and 100. A first number of 0 means that none has
    // been found yet.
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
        // The reply brings no list of seals, so the switch is repeated here: a sealed family is
        // released, any other is sealed.
        if (!std::erase(sealed, skillTypeId)) sealed.push_back(skillTypeId);
        done();
    });
}

// The count is the new total, not the number of seals added. The price is looked up by that total,
// so pass the first number of BuySkillRelockInfo.
void FightProxy::BuySkillLockerCount(int count, Callback<> done) const {
    Post<Ret_null>(CmdCode::fight_BuySkillLockerCount, {count}, [=](const Ret_null&) {
        player().privateState.skillLockerNumber = count;
        for (const auto& [seals, cash] : sealPrices())
            if (seals == count) player().baseInfo.cash -= cash;
        done();
    });
}

// Runs during static initialisation and only stores the function; player and tables are first read
// when the dot is asked for. While the button is shut the limit is 0, so no dot appears.
[[maybe_unused]] static const bool skillsGiveDots = [] {
    RedTips::skillRelock = [] {
        const UI_SkillBooks books;
        return books.SkillRelockedNumber() < books.SkillRelockerMaxCount();
    };
    return true;
}();
