/*
 * Reckons the skills of a fighter and publishes them to the battle world. UpdateEcsPlayerSkills
 * first rebuilds the modifiers of the passive skills and adapts the hit points, then builds a
 * SkillPush, which gathers what equipment, treasures and evolution give. For each skill, push
 * combines these with the affixes, applies gates and limits, fills the slot and stores the result
 * in the shared skill table. affixesByHp and followHp repeat this when a change of hit points
 * switches an affix on or off.
 */
#include "battle/mirror/slots.h"
#include "battle/stage/gate_battling_info.h"
#include "battle/stage/strength/affix.h"
#include "battle/stage/strength/skill_slots.h"
#include "battle/stage/strength/skill_views.h"
#include "battle/world/bullet_count.h"
#include "battle/world/helper.h"
#include "battle/world/static_tool.h"
#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "engine/world/numbers.h"
#include "player/records/player.h"

#include <algorithm>
#include <array>
#include <cmath>

using enum E_PredicateActionType;
using Effect = E_SkillEffectType;
using PredicateAndBuffExtensions::Buffs;

// A skill as the battle world knows it: its row, and all that its owner's hero, equipment and affixes make of it.

namespace {

// What affixes do to one value of a skill.
struct Term {
    // The share mul is added to 1 in most values, so 0 changes nothing; the add comes on top,
    // after the multiplication.
    float mul = 0, add = 0;
};
using Terms = std::array<Term, 10>; // by E_SkillEffectType

// Lives for one update only: it refers to the fighter, but takes the stage's modifiers and the
// worn predicates once, when it is built.
class SkillPush {
public:
    explicit SkillPush(GateBattlingInfo& fighter);
    void push(int skillId) const;

private:
    EcsSkillMo reckon(const sm_skills& row) const;
    // Starts from the standing terms and adds the affixes that apply to this family right now.
    Terms termsOf(int skillType) const;
    void addHitBuffs(EcsSkillMo& skill) const;

    GateBattlingInfo& fighter;
    const ECSAttrBuffInfo& base;   // of the hero, from outside the battle
    const ECSAttrBuffInfo dynamic; // from this stage
    Terms standing;                // what equipment, treasures and evolution do to all skills
    // The predicates searched for addSkillBuff; unlike the standing terms, these include the
    // hero's special ones.
    Predicates hitBuffs;
};

}

static void append(Predicates& list, const Predicates& more) { list.insert(list.end(), more.begin(), more.end()); }

SkillPush::SkillPush(GateBattlingInfo& fighter)
    : fighter(fighter)
    , base(fighter.HeroBase().BaseBuff)
    , dynamic(fighter.dynamicBuffInfo()) {
    // A fighter without a player keeps empty terms and no hit buffs.
    if (!fighter.player()) return;
    const Predicates equipment = fighter.player()->EquipInlayPredicates(0),
                     treasures = fighter.player()->EquipedFabaoPredicates(),
                     evolution = fighter.player()->EnvovleRight();
    const sm_hero* hero = fighter.HeroBase().Mo();
    hitBuffs = equipment;
    append(hitBuffs, treasures);
    if (hero) append(hitBuffs, hero->SpecialPredicates());
    append(hitBuffs, evolution);

    // The hero's special predicates are left out here, so they can bring hit buffs but no standing
    // terms.
    Predicates worn = equipment;
    append(worn, treasures);
    append(worn, evolution);
    const auto term = [this](Effect effect) -> float& { return standing[std::size_t(effect)].mul; };
    for (const sm_predicate* row : worn) {
        const float first = StrParser::number<float>(row->actionParam1);
        switch (row->PredicateActionType()) {
        case mulDamage:
            term(Effect::Damage) += first;
            break;
        case mulCoolTime:
            term(Effect::CoolTime) += first;
            break;
        case mulBulletSpeed:
            term(Effect::BulletSpeed) += first;
            break;
        case mulBullet_SustainTime:
            term(Effect::Bullet_SustainTime) += first;
            break;
        case mulDamageByLevel: {
            // Only full steps count, and a step below 1 gives none instead of dividing by zero.
            // With steps of 5 levels, 0.1 each and a cap of 0.3, level 12 gives 0.2 and level 40
            // gives 0.3.
            const int steps = int(first) ? fighter.CurrLevel / int(first) : 0;
            term(Effect::Damage) += std::min(StrParser::number<float>(row->actionParam3),
                StrParser::number<float>(row->actionParam2) * float(steps));
            break;
        }
        default:
            break;
        }
    }
}

// For the affixes that change skills while the hit points are above or below a share; false for all others.
static bool actsAt(const Affix& affix, float health) {
    // Both comparisons are strict, so at exactly the named share neither kind acts. An affix that
    // depends on hit points must be listed here as well as in termsOf, or followHp won't notice
    // when it switches.
    switch (affix.action) {
    case mulAtkWhenHpGreatThanX:
        return health > affix.f1();
    case mulAtkWhenHpLittleThanX:
    case mulAtkRangeWhenHpLittleThanX:
    case mulCoolDownWhenHpLittleThanX:
    case mulBulletSustainWhenHpLittleThanX:
        return health < affix.f1();
    default:
        return false;
    }
}

Terms SkillPush::termsOf(int skillType) const {
    // A copy, because the affixes of one family must not leak into the next skill.
    Terms terms = standing;
    const auto mul = [&](Effect effect) -> float& { return terms[std::size_t(effect)].mul; };
    const float health = fighter.hp / fighter.hpMax();
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        const int times = affix.ins.effectedTimes;
        const bool hasFired = times >= 1;
        switch (affix.action) {
        case addDamageOnKillNumber:
            if (hasFired) mul(Effect::Damage) += std::min(affix.f2() * float(times), affix.f3());
            break;
        case addSkillCooldownOnKillNumber:
            // Here max is the cap, as a shorter cooldown is a negative share: -0.02 a time with a
            // bound of -0.2 stops at -0.2 after ten firings.
            if (hasFired) mul(Effect::CoolTime) += std::max(affix.f2() * float(times), affix.f3());
            break;
        case mulDamageOnKillBossOrSepcial:
            if (hasFired) mul(Effect::Damage) += std::min(affix.f1() * float(times), affix.f2());
            break;
        case extraBulletNum:
            // The number of firings is itself the number of extra bullets.
            if (affix.names(skillType)) terms[std::size_t(Effect::Bullet_num)].add += float(times);
            break;
        case mulAtkWhenHpGreatThanX:
        case mulAtkWhenHpLittleThanX:
            if (actsAt(affix, health)) mul(Effect::Damage) += affix.f2();
            break;
        case mulAtkRangeWhenHpLittleThanX:
            if (actsAt(affix, health)) mul(Effect::BulletSize) += affix.f2();
            break;
        case mulCoolDownWhenHpLittleThanX:
            if (actsAt(affix, health)) mul(Effect::CoolTime) += affix.f2();
            break;
        case mulBulletSustainWhenHpLittleThanX:
            if (actsAt(affix, health)) mul(Effect::Bullet_SustainTime) += affix.f2();
            break;
        case extraAtkByLvl:
            // Level 1 gives nothing. With 2 percent a level and at most 10 levels, level 8 adds 2
            // * 7 / 100 = 0.14.
            if (fighter.CurrLevel >= 2 && affix.names(skillType))
                mul(Effect::Damage) += affix.f2() * float(std::min(affix.i3(), fighter.CurrLevel - 1)) / 100;
            break;
        case addSkillEffect:
        case mulSkillEffect: {
            if (!affix.names(skillType)) break;
            auto effects = affix.row.P2_As_SkillEffectTypes();
            // An effect beyond the ten terms would index outside the array.
            std::erase_if(effects, [&](Effect effect) { return std::size_t(effect) >= terms.size(); });
            const auto& values = StrParser::Parser(affix.row.actionParam3).CommaFloat();
            for (std::size_t i = 0; i < std::min(effects.size(), values.size()); ++i) {
                Term& term = terms[std::size_t(effects[i])];
                (affix.action == addSkillEffect ? term.add : term.mul) += values[i];
            }
            break;
        }
        case mulCoolDownWhenPassiveSkillNumberOverX:
            if (int(fighter.skill_beidong.size()) > affix.i1()) mul(Effect::CoolTime) += affix.f2();
            break;
        default:
            break;
        }
    });
    return terms;
}

// Each value treats a closed gate and the hero's own modifiers in its own way.
EcsSkillMo SkillPush::reckon(const sm_skills& row) const {
    EcsSkillMo skill = EcsSkillMo::of(row);
    const Terms terms = termsOf(row.typeId);
    const auto isOpen = [&](EF_BuffEffectType gate) { return row.CanEffectedByBuffType(gate); };
    const auto reckoned = [&](Effect effect, float add, float value, float mul) {
        const Term& term = terms[std::size_t(effect)];
        // Shares are summed before they multiply: a value of 10 with shares 0.2 and 0.3 and an add
        // of 1 gives 1 + 10 * 1.5 = 16.
        return (term.add + add) + value * (term.mul + mul + 1);
    };
    const auto counted = [&](Effect effect, int value, int baseAdd, int add) {
        const Term& term = terms[std::size_t(effect)];
        // For counts the share is the whole factor and not an increase: 3 + 1 bullets with a mul
        // of 2 and an add of 1 make 9. A mul of 0 or less counts as 1.
        return truncated((term.mul > 0 ? term.mul : 1) * float(value + baseAdd) + (term.add + float(add)));
    };

    const auto own = float(fighter.HeroBase().atk);
    // The same sum as the attack in EcsPlayer, cut to a whole number before the skill's modifiers.
    // The two should change together.
    const auto attack = float(truncated(own + own * dynamic.mulAtk + dynamic.addAtk));
    const float damage = isOpen(EF_BuffEffectType::Atk)
        ? reckoned(Effect::Damage, dynamic.addDamage, attack, dynamic.mulDamage)
        : attack;
    skill.damage = GeneralHelper::cappedDamage(std::round(damage * row.atkRate));

    // The hero's own share applies even if the cooldown gate is closed; the gate holds back only
    // the terms and the stage's modifiers.
    skill.coolTime = row.coolTime + row.coolTime * base.mulCoolTime;
    if (isOpen(EF_BuffEffectType::CoolDown)) {
        skill.coolTime = reckoned(Effect::CoolTime, dynamic.addCoolTime, skill.coolTime, dynamic.mulCoolTime);
        if (skill.coolTime < 0) LogHelper::LogWarning("冷却触发<0条件, 数值超出合理范围!");
    }

    const float speed = row.bullet_speed * row.prime_bullet_speed * (1 + base.mulBullet_speed);
    // A closed gate shuts out only the terms; the modifiers of the stage still work on the speed.
    skill.bullet_speed = isOpen(EF_BuffEffectType::BulletSpeed)
        ? reckoned(Effect::BulletSpeed, dynamic.addBullet_speed, speed, dynamic.mulBullet_speed)
        : dynamic.addBullet_speed + speed * (dynamic.mulBullet_speed + 1);

    const float life = row.bullet_sustainTime;
    // Here the hero's own share lies behind the gate too, so a closed gate leaves the value that
    // came with the row.
    if (isOpen(EF_BuffEffectType::BulletSubstanTime))
        skill.bullet_sustainTime = reckoned(Effect::Bullet_SustainTime, dynamic.addBullet_sustainTime,
            life + life * base.mulBullet_sustainTime, dynamic.mulBullet_sustainTime);

    skill.bullet_size = row.bullet_size + row.bullet_size * base.mulAtkRange;
    if (isOpen(EF_BuffEffectType::AtkRange_or_BulletSize))
        skill.bullet_size = reckoned(Effect::BulletSize, dynamic.addAtkRange, skill.bullet_size, dynamic.mulAtkRange);

    if (isOpen(EF_BuffEffectType::BulletNumber))
        skill.bullet_num =
            boundedBullets(counted(Effect::Bullet_num, skill.bullet_num, base.addBullet_num, dynamic.addBullet_num));
    if (isOpen(EF_BuffEffectType::DamageTimes))
        skill.bullet_damageTimes = counted(
            Effect::DamageTimes, row.bullet_damageTimes, base.addBullet_DamageTimes, dynamic.addBullet_DamageTimes);
    if (isOpen(EF_BuffEffectType::Repulse_Distance))
        skill.repulse_distance = reckoned(Effect::Repulse_Distance, dynamic.addRepulse_Distance,
            row.repulse_distance + base.addRepulse_Distance, dynamic.mulRepulse_Distance);

    // The interval has no gate, so all modifiers reach it.
    const float interval = row.bullet_ejectInterval;
    skill.bullet_ejectInterval = reckoned(Effect::Bullet_EjectInterval, dynamic.addBulletEjectInterval,
        interval + interval * base.mulBulletEjectInterval, dynamic.mulBulletEjectInterval);

    addHitBuffs(skill);
    // The places are cooldown, size, sustain time and speed. The first is a lower bound, the
    // others are upper ones, and a missing or non-positive entry sets none. So "0.5,3" keeps the
    // cooldown at 0.5 or more and the size at 3 or less. They come last so that no modifier can
    // pass them.
    const auto& limits = StrParser::Parser(row.buffEffectLimits).CommaFloat();
    const auto limit = [&](std::size_t place) { return place < limits.size() ? limits[place] : 0; };
    const auto capped = [&](float value, std::size_t place) {
        return limit(place) > 0 ? std::min(value, limit(place)) : value;
    };
    if (limit(0) > 0) skill.coolTime = std::max(skill.coolTime, limit(0));
    skill.bullet_size = capped(skill.bullet_size, 1);
    skill.bullet_sustainTime = capped(skill.bullet_sustainTime, 2);
    skill.bullet_speed = capped(skill.bullet_speed, 3);
    return skill;
}

void SkillPush::addHitBuffs(EcsSkillMo& skill) const {
    for (const sm_predicate* row : hitBuffs) {
        // Affix needs an instance to refer to, but names reads only the row, so an empty one will
        // do.
        PredicateIns none;
        if (row->PredicateActionType() != addSkillBuff || !Affix{*row, none, addSkillBuff}.names(skill.typeId))
            continue;
        for (const auto& [buffId, percent] : StrParser::Parser(row->actionParam2).ColonIntTuplesSeperatedWithComma())
            skill.AddBuffId(buffId, percent);
    }
}

void SkillPush::push(int skillId) const {
    const sm_skills* row = GameConfigData::GetskillsMo(skillId);
    if (!row) return;
    const EcsSkillMo skill = reckon(*row);
    attachSkill(skill, fighter);
    // Skills of any player but 0 go under a mirrored id, which keeps them apart from the entries
    // of player 0.
    const auto known = [&](int id) { return fighter.PlayerId() ? mirrored(id) : id; };
    SharedStaticTool::skillInfo[known(skillId)] = skill;
    for (const int extra : StrParser::Parser(row->extraSkillId).CommaInt())
        if (const sm_skills* extraRow = extra >= 1 ? GameConfigData::GetskillsMo(extra) : nullptr)
            SharedStaticTool::skillInfo[known(extra)] = reckon(*extraRow);
}

void GateBattlingInfo::RecalculateSkillInfo() {
    // The old instances are set aside so that counters survive the rebuild: a predicate that is
    // still there goes on counting, a new one starts fresh, and one whose skill has gone drops
    // out.
    const OrderedMap<int, PredicateIns> known = std::exchange(SkillPredicateInss, {});
    // Starts from nothing, or each call would add the passive skills once more.
    skillsBuffInfo = {};
    for (const int id : skill_beidong) {
        const sm_skills* row = GameConfigData::GetskillsMo(id);
        if (!row) continue;
        skillsBuffInfo = skillsBuffInfo + Buffs(row->GetPredicates());
        for (const auto& [predicateId, fresh] : SkillItemVo{.typeId = id}.PredicateInss()) {
            const PredicateIns* counting = known.find(predicateId);
            SkillPredicateInss[predicateId] = counting ? *counting : fresh;
        }
    }
}

static std::string oneDecimal(float value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.1f", double(value));
    return text;
}

void GateBattlingInfo::UpdateEcsPlayerSkills(const sm_skills* picked) {
    const bool isPassive = picked && picked->skillType == 2;
    if (isPassive) LogHelper::Log("提升被动技能:" + picked->name + " lv " + std::to_string(picked->starLv));
    // These must be read before the rebuild, which changes skillsBuffInfo.
    const float before = hp, mostBefore = hpMax(), shareBefore = skillsBuffInfo.mulHp;
    RecalculateSkillInfo();
    // Hit points grow with their maximum: who was half alive stays half alive.
    if (skillsBuffInfo.mulHp > shareBefore && mostBefore > 0) {
        // With 50 of 100 hit points and a new maximum of 120, the fighter has 60.
        hp = hp / mostBefore * hpMax();
        if (isPassive)
            LogHelper::Log(
                picked->name + " 提升血量上限的同时, 修改玩家血量(" + oneDecimal(before) + "->" + oneDecimal(hp) + ")");
    }
    // Built after the rebuild and the change of hit points, since affixes are judged by the
    // present share.
    const SkillPush skills(*this);
    if (picked) skills.push(picked->skillId);
    // An active skill concerns only itself. A passive one, or a call without a pick, can alter all
    // active skills, so these are all pushed again.
    if (picked && !isPassive) return;
    for (const int id : skill_zhudong) skills.push(id);
}

std::vector<bool> GateBattlingInfo::affixesByHp() {
    const float health = hp / hpMax();
    std::vector<bool> acting;
    // One flag for each affix in order, false for those that don't depend on hit points, so that
    // two results can be compared place by place.
    eachAffix(PredicateInss, [&](const Affix& affix) { acting.push_back(actsAt(affix, health)); });
    return acting;
}

void GateBattlingInfo::followHp(const std::vector<bool>& affixesBefore) {
    // The caller takes affixesByHp before it changes the hit points and passes it in afterwards.
    // With a bound of 0.3, a fall from 0.4 to 0.35 costs nothing, while one to 0.25 has the skills
    // reckoned anew.
    if (affixesByHp() != affixesBefore) UpdateEcsPlayerSkills();
}
