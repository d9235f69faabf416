/*
 * Turns the raw cells of a skill row into flags, predicates and links to other skills. Links are
 * not stored as pointers: each call scans the whole skill table by typeId, so keep results rather
 * than asking again in a tight loop. The pointers handed out are not the caller's to delete.
 */
#include "config/rows/skills.h"

#include "config/rows/buffs.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>

// The cell numbers the kinds from 1; what is no kind is passed over.
EF_BuffEffectType sm_skills::EeffectedBuffType() const {
    auto types = EF_BuffEffectType::None;
    for (const int kind : StrParser::Parser(buffEffectTabel).CommaInt())
        if (kind >= 1 && kind <= 8) types |= EF_BuffEffectType(1 << (kind - 1));
    return types;
}

bool sm_skills::CanEffectedByBuffType(EF_BuffEffectType type) const { return has(EeffectedBuffType(), type); }
std::vector<const sm_predicate*> sm_skills::GetPredicates() const { return predicatesIn(predicates); }

const sm_skills* sm_skills::SuperSkill() const {
    if (supperLv == 99) return nullptr;
    for (const sm_skills& skill : GameConfigData::Ins().Skills())
        if (skill.typeId == typeId && skill.starLv == supperLv) return &skill;
    return nullptr;
}

const std::vector<int>& sm_skills::GetComposeSkillTypeIds() const { return StrParser::Parser(composeSkill).CommaInt(); }

// Only its id: a super form is its own super form.
std::string sm_skills::derived() const {
    const sm_skills* super = SuperSkill();
    return ", SuperSkill = " + (super ? std::to_string(super->skillId) : "");
}

std::vector<const sm_skills*> sm_skills::GetSkillListByTypeId(int typeId) {
    std::vector<const sm_skills*> skills;
    for (const sm_skills& skill : GameConfigData::Ins().Skills())
        if (skill.typeId == typeId) skills.push_back(&skill);
    // Table order need not be id order; rows with equal ids keep their table order.
    std::ranges::stable_sort(skills, {}, &sm_skills::skillId);
    return skills;
}

std::map<int, std::vector<const sm_predicate*>> sm_skills::GetAllPredicatesForSkillType(int typeId) {
    std::map<int, std::vector<const sm_predicate*>> predicates;
    // emplace keeps the first entry, so if two skills share a star level, the one with the lower
    // skillId counts.
    for (const sm_skills* skill : GetSkillListByTypeId(typeId))
        predicates.emplace(skill->starLv, skill->GetPredicates());
    return predicates;
}
