/*
 * Turns the text cells of buff and predicate rows into enums, numbers and the description a player
 * reads. Cells are interpreted when a method is called, and the row itself stays unchanged. For a
 * description, GetPredicageAddNum picks up to three numbers by actionType, and predicateDescDeal
 * puts them in place of X, Y and Z.
 */
#include "config/rows/buffs.h"

#include "config/store.h"
#include "core/texts/enum_names.h"
#include "core/texts/str_parser.h"

#include <charconv>
#include <cmath>

using StrParser::Parse;
using StrParser::Parser;

E_BuffOverlapType sm_buff::BuffOverlapType() const { return parseEnum(overlapType, E_BuffOverlapType::addtive_Max1); }

E_BuffEffectType sm_buff::BuffActionType() const { return parseEnum(actionType, E_BuffEffectType::none); }
E_BuffDisplayType sm_buff::BuffDisplayType() const { return parseEnum(displayType, E_BuffDisplayType::none); }
E_BuffTagetType sm_buff::BuffTagetType() const { return parseEnum(attachTarget, E_BuffTagetType::none); }

// The layer count is the enumerator's own value, so renumbering addtive_Max1 to addtive_Max7 would
// change how far buffs stack. A type outside the range gets one layer.
int sm_buff::MaxOverLapLayer() const {
    const E_BuffOverlapType type = BuffOverlapType();
    if (type == E_BuffOverlapType::addtive_Max0) return 999;
    return type > E_BuffOverlapType::addtive_Max0 && type <= E_BuffOverlapType::addtive_Max7 ? int(type) : 1;
}

std::string sm_buff::derived() const {
    return ", MaxOverLapLayer = " + std::to_string(MaxOverLapLayer()) +
        ", BuffOverlapType = " + enumText(BuffOverlapType()) + ", BuffActionType = " + enumText(BuffActionType()) +
        ", BuffDisplayType = " + enumText(BuffDisplayType()) + ", BuffTagetType = " + enumText(BuffTagetType());
}

E_PredicateActionType sm_predicate::PredicateActionType() const {
    return parseEnum(actionType, E_PredicateActionType::none);
}

EF_PredicateAttachedTarget sm_predicate::AttachedTarget() const {
    auto targets = EF_PredicateAttachedTarget::none;
    for (const std::string_view name : StrParser::Split(attachTarget, ','))
        targets |= parseEnum(name, EF_PredicateAttachedTarget::none);
    return targets;
}

const std::vector<int>& sm_predicate::AllowedPositions() const { return Parser(positions).CommaInt(); }

// The parameters stay text in the row because their form depends on the action type:
// extraBulletNum, for one, keeps a list in actionParam3.
float sm_predicate::P1_As_float() const { return Parse<float>(actionParam1); }
float sm_predicate::P2_As_float() const { return Parse<float>(actionParam2); }
float sm_predicate::P3_As_float() const { return Parse<float>(actionParam3); }
int sm_predicate::P1_As_int() const { return Parse<int>(actionParam1); }
int sm_predicate::P2_As_int() const { return Parse<int>(actionParam2); }
int sm_predicate::P3_As_int() const { return Parse<int>(actionParam3); }

std::vector<E_SkillEffectType> sm_predicate::P2_As_SkillEffectTypes() const {
    return ParseAs_SkillEffectType(actionParam2);
}

std::vector<E_SkillEffectType> E_SkillEffectTypeExtention::ParseAs_SkillEffectType(std::string_view text) {
    return Parser(text).CommaEnum<E_SkillEffectType>();
}

// 0.15 is shown as 15. The product loses its fraction, so 0.29 is shown as 28.
static float percent(const std::string& text) { return float(std::trunc(Parse<double>(text) * 100)); }

// The number at a place of a list; 0 when the list is shorter or holds something else there.
static float numberAt(std::string_view list, char separator, std::size_t place) {
    const std::vector<std::string_view> parts = StrParser::Split(list, separator);
    return place < parts.size() ? float(StrParser::number<int>(parts[place])) : 0;
}

static bool isShownInPercent(std::string_view action) {
    for (const char* name :
        {"mulDamage", "mulSpecialAndBossDamage", "addBigHitRate", "addInstantKillMonsterRate", "mulHp", "mulCoolTime",
            "mulHpRecover", "mulBulletSpeed", "addBigHitVal", "mulEatFood", "mulHpRecoverWhenEatFood"})
        if (action == name) return true;
    return false;
}

// The places of the result belong to X, Y and Z in that order. Places not filled stay 0, which
// predicateDescDeal takes as "leave this letter alone".
std::array<float, 3> sm_predicate::GetPredicageAddNum() const {
    const std::string_view action = actionType;
    if (action == "none") return {};
    // The sign is dropped, so -0.25 gives 25 and the description itself has to say whether that is
    // more or less.
    if (isShownInPercent(action)) return {std::abs(percent(actionParam1))};
    if (action == "mulSkillEffect") return {std::abs(percent(actionParam3))};
    if (action == "mulDamageByLevel") return {float(P1_As_int()), percent(actionParam2), percent(actionParam3)};
    // Unlike percent, this keeps the fraction: 0.125 gives 12.5, not 12.
    if (action == "addBigHitRateAndVal")
        return {float(Parse<double>(actionParam1) * 100), float(Parse<double>(actionParam2) * 100)};
    if (action == "extraBulletNum")
        return {float(P2_As_int()), numberAt(actionParam3, ',', 0), numberAt(actionParam3, ',', 1)};
    // Only the first entry counts: "12:3,15:4" gives 3.
    if (action == "addSkillBuff") return {numberAt(StrParser::Split(actionParam2, ',')[0], ':', 1)};
    if (action == "addSkillEffect") return {float(P3_As_int())};
    // An action type not handled above must have a number in actionParam1, or P1_As_float throws.
    return {P1_As_float()};
}

// From 9999 on, a number reads as "unlimited". Others get the shortest fixed notation, such as 15
// or 12.5.
static std::string shown(float number) {
    if (number >= 9999) return "无限";
    char text[64];
    return {text, std::to_chars(text, std::end(text), number, std::chars_format::fixed).ptr};
}

// Every X, Y or Z is replaced wherever it stands, even inside a word, so a description can't use
// these capitals otherwise once their number isn't 0. With {15, 0, 0}, "X% Y" becomes "15% Y".
std::string sm_predicate::predicateDescDeal(std::string text, const std::array<float, 3>& numbers) {
    for (int i = 0; i < 3; ++i) {
        if (numbers[i] == 0) continue;
        const std::string number = shown(numbers[i]);
        for (std::size_t at = 0; (at = text.find("XYZ"[i], at)) != text.npos; at += number.size())
            text.replace(at, 1, number);
    }
    return text;
}

std::string sm_predicate::GetPredicageDesc() const { return predicateDescDeal(desc, GetPredicageAddNum()); }

std::string sm_predicate::getPredicateDesc(int predicateId) {
    const sm_predicate* predicate = byId(predicateId);
    return predicate ? predicate->GetPredicageDesc() : "";
}

std::array<float, 3> sm_predicate::predicateAddNum(int predicateId) {
    const sm_predicate* predicate = byId(predicateId);
    return predicate ? predicate->GetPredicageAddNum() : std::array<float, 3>();
}

std::string sm_predicate::derived() const {
    return ", PredicateActionType = " + enumText(PredicateActionType()) +
        ", AttachedTarget = " + enumText(AttachedTarget());
}

std::vector<const sm_predicate*> predicatesIn(const TextCell& ids) {
    std::vector<const sm_predicate*> predicates;
    // Ids of 0 or less mean no predicate and are dropped before byId could report them. Order and
    // duplicates are kept, so an id named twice counts twice.
    for (const int id : Parser(ids).CommaInt())
        if (const sm_predicate* predicate = id > 0 ? sm_predicate::byId(id) : nullptr) predicates.push_back(predicate);
    return predicates;
}
