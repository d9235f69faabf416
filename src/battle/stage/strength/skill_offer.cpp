/*
 * Decides which skills a fighter is offered, and carries out what is chosen or won from a box.
 * GetFightSelectSkill gathers next stars and new families, draws up to three by weight and then
 * lets affixes and the guide put theirs in front. SelectOneSkill changes the fighter's lists first
 * and then has the skills reckoned anew for the battle world. A box draws in the same way, but
 * learns each prize at once, so that the next draw starts from the new state. Lists hold either
 * families or skill ids, and the two must not be mixed.
 */
#include "battle/stage/strength/skill_offer.h"

#include "battle/stage/battle_screen.h"
#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/affix.h"
#include "battle/world/stage_requests.h"
#include "config/rows/battle_items.h"
#include "config/rows/skills.h"
#include "config/store.h"
#include "engine/chance.h"
#include "player/records/player.h"
#include "player/rules/unlock_rules.h"

#include <algorithm>

using enum E_PredicateActionType;

// The limit holds for active and passive skills separately.
static constexpr std::size_t mostSkills = 6;

static const sm_skills* rowOf(int skillId) { return GameConfigData::GetskillsMo(skillId); }
static int typeOf(int skillId) {
    const sm_skills* row = rowOf(skillId);
    return row ? row->typeId : 0;
}
static int levelsOf(int type) { return int(sm_skills::GetSkillListByTypeId(type).size()); }
static bool holds(const std::vector<int>& list, int value) { return std::ranges::count(list, value); }
// Removes the first match only, and does nothing when the value is absent.
static void take(std::vector<int>& list, int value) {
    if (const auto found = std::ranges::find(list, value); found != list.end()) list.erase(found);
}
// A row that stands under another key than its id can't be learnt.
static void addFirstLevels(std::vector<int>& list, const std::vector<int>& types) {
    // The family must have at least one level, since front() is taken unasked; the families that
    // GetSkill returns come from existing rows.
    for (const int type : types)
        if (const int id = sm_skills::GetSkillListByTypeId(type).front()->skillId; rowOf(id)) list.push_back(id);
}

// Draws by rarity; 0 when nothing has any weight.
static int draw(const std::vector<int>& skills) {
    // Each id must have a row here, which is why candidates are checked with rowOf before they are
    // added.
    int sum = 0;
    for (const int id : skills) sum += rowOf(id)->rarety;
    if (sum < 1) return 0;
    // The number is counted down by each weight until it is used up. With weights 5, 3 and 2 a 7
    // leaves 2 after the first and -1 after the second, so the second is drawn.
    int left = Chance::range(1, sum + 1);
    for (const int id : skills)
        if ((left -= rowOf(id)->rarety) <= 0) return id;
    return 0;
}

// Treasures change some rules of the choice.
template<class Visit>
static void eachTreasureAffix(const GateBattlingInfo& fighter, E_PredicateActionType action, Visit&& visit) {
    // Without a player there are no treasures, and nothing is visited.
    for (const sm_predicate* row : fighter.player() ? fighter.player()->EquipedFabaoPredicates() : Predicates())
        if (row->PredicateActionType() == action)
            visit(StrParser::number<int>(row->actionParam1), StrParser::number<int>(row->actionParam2));
}

static bool mayCome(const Player& player, const sm_skills& row) {
    // A family that has been locked again stays out even if its unlock rule is met.
    return !holds(player.privateState.skillReLocked, row.typeId) && isUnlocked(player, row);
}

const sm_skills* GateBattlingSkill::skillMo(int id) { return rowOf(id); }

static std::vector<SkillItemVo> cardsOf(const std::vector<int>& skills) {
    std::vector<SkillItemVo> cards;
    // The field is called typeId, but what goes in is the id of a skill row and not its family.
    for (const int id : skills) cards.push_back({.typeId = id});
    return cards;
}

std::vector<SkillItemVo> GateBattlingSkill::GetFightSkill_Zhudong(const GateBattlingInfo& fighter) {
    return cardsOf(fighter.skill_zhudong);
}
std::vector<SkillItemVo> GateBattlingSkill::GetFightSkill_Beidong(const GateBattlingInfo& fighter) {
    return cardsOf(fighter.skill_beidong);
}

std::vector<int> GateBattlingSkill::GetSkill(const GateBattlingInfo& fighter, int skillType) {
    std::vector<int> types;
    for (const sm_skills& row : GameConfigData::Ins().Skills()) {
        // A family is listed once, however many of its rows qualify.
        if (row.skillType != skillType || holds(types, row.typeId)) continue;
        // An active skill that the fighter already has keeps its family open, even when the
        // player's own rules would not let it come.
        if (holds(fighter.skill_zhudong, row.skillId) || (fighter.player() && mayCome(*fighter.player(), row)))
            types.push_back(row.typeId);
    }
    return types;
}

int GateBattlingSkill::tryGetComposeSkillId(const GateBattlingInfo& fighter, int skillId) {
    const sm_skills* row = rowOf(skillId);
    if (!row) return 0;
    // Partner families are tried in the order of the row. A passive partner serves at any star, an
    // active one only from the star before its super form.
    for (const int type : row->GetComposeSkillTypeIds()) {
        for (const int id : fighter.skill_beidong)
            if (typeOf(id) == type) return id;
        for (const int id : fighter.skill_zhudong)
            if (const sm_skills* own = rowOf(id); own && own->typeId == type && own->starLv >= own->supperLv - 1)
                return id;
    }
    return 0;
}

// The next stars of the active skills. Their families leave `types`, so that only new ones stay there; ids that an
// affix prefers go to `preferred`.
static void addActiveRises(
    GateBattlingInfo& fighter, std::vector<int>& types, std::vector<int>& candidates, std::vector<int>& preferred) {
    for (const int id : fighter.skill_zhudong) {
        const sm_skills* row = rowOf(id);
        if (!row) continue;
        // The last star that is reached by ordinary rises. With a supperLv of 6 it is 5 for a row
        // with isTupo, whose sixth star is the super form.
        const int top = row->isTupo ? row->supperLv - 1 : row->supperLv;
        // Must be asked before the family is taken out in the next line. It is taken out even if
        // the skill can't rise, or it would be offered again as a new one.
        const bool isOpen = holds(types, row->typeId);
        take(types, row->typeId);
        if (row->starLv > top || !isOpen) continue;
        // This runs before the checks below, so a preferred star can be offered without a partner
        // and for a skill without isTupo.
        eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
            if (affix.action != priorityOnSkillSelect || !holds(Affix::ids(affix.row.actionParam1), row->next)) return;
            preferred.push_back(row->next);
            ++affix.ins.innerCounter;
        });
        if (row->isTupo < 1) continue;
        if (row->starLv == top) {
            // The step to the super form needs a partner, unless a treasure waives it for this
            // family.
            bool isFree = false;
            eachTreasureAffix(fighter, superskillNoneedCompose, [&](int type, int) { isFree |= type == row->typeId; });
            if (!isFree && !GateBattlingSkill::tryGetComposeSkillId(fighter, row->next)) continue;
        }
        if (rowOf(row->next)) candidates.push_back(row->next);
    }
}

static void addPassives(const GateBattlingInfo& fighter, std::vector<int>& candidates) {
    std::vector<int> types = GateBattlingSkill::GetSkill(fighter, 2);
    for (const int id : fighter.skill_beidong) {
        const sm_skills* row = rowOf(id);
        if (!row) continue;
        if (row->starLv < levelsOf(row->typeId) && holds(types, row->typeId) && rowOf(row->next))
            candidates.push_back(row->next);
        // Owned families leave the list whether they can rise or not, so that only new ones remain
        // for addFirstLevels.
        take(types, row->typeId);
    }
    if (fighter.skill_beidong.size() < mostSkills) addFirstLevels(candidates, types);
}

static std::vector<int> drawnThree(std::vector<int> candidates) {
    // One or two candidates are all shown, without a draw and whatever their weights.
    if (candidates.size() < 3) return candidates;
    std::vector<int> offer;
    for (int i = 0; i < 3 && !candidates.empty(); ++i) {
        const int id = draw(candidates);
        // Only candidates without weight are left, so the offer can stay shorter than three.
        if (!id) break;
        offer.push_back(id);
        // Taking the drawn one out keeps it from being offered twice.
        take(candidates, id);
    }
    return offer;
}

// What the beginners' guide wants to be chosen stands first.
static void followGuide(GateBattlingInfo& fighter, std::vector<int>& offer) {
    if (fighter.guide_skills.empty()) return;
    const int id = fighter.guide_skills.front();
    // Each offer uses up one wish, even if its skill has no row.
    fighter.guide_skills.pop_front();
    if (!rowOf(id)) return;
    // Asked before the skill is taken out. One that was already offered only moves to the front,
    // while a new one pushes the last out: a, b, c with the wish d becomes d, a, b.
    const bool isKnown = holds(offer, id);
    take(offer, id);
    offer.insert(offer.begin(), id);
    if (!isKnown && offer.size() > 3) offer.resize(3);
    if (rowOf(id)->skillType == 1 && showGuide) showGuide(1, 0);
}

FightSkillInfo GateBattlingSkill::GetFightSelectSkill(GateBattlingInfo& fighter) {
    std::vector<int> types = GetSkill(fighter, 1), candidates, preferred;
    // Has to run before new actives are added below, since it strikes the owned families from
    // types.
    addActiveRises(fighter, types, candidates, preferred);
    // SkillRandomNum counts the offers made so far and is raised at the end of this method.
    if (fighter.SkillRandomNum >= 4) addPassives(fighter, candidates);
    if (fighter.skill_zhudong.size() < mostSkills) addFirstLevels(candidates, types);

    // The next draw, the fifth, brings passive ones in.
    const bool isAll = candidates.size() <= 3 && fighter.SkillRandomNum != 3;
    std::vector<int> offer;
    // With nothing left to learn, the skills that are used at once are offered, all of them and
    // without a draw.
    if (candidates.empty())
        addFirstLevels(offer, GetSkill(fighter, 3));
    else
        offer = drawnThree(std::move(candidates));
    // Each one goes to the very front, so the last preferred stands first. The offer is not cut
    // back to three here.
    for (const int id : preferred) {
        if (!rowOf(id)) continue;
        take(offer, id);
        offer.insert(offer.begin(), id);
    }
    followGuide(fighter, offer);

    FightSkillInfo info{{}, fighter.skill_zhudong, fighter.skill_beidong, isAll};
    for (const int id : offer) info.randomSkillList.push_back({id, fighter.skill_zhudong});
    ++fighter.SkillRandomNum;
    return info;
}

// Some treasures bring a new skill in at a higher star.
static void addExtraLevels(const GateBattlingInfo& fighter, std::vector<int>& skills, const sm_skills& picked) {
    // A treasure that names the picked row with 2 levels lifts a skill from star 1 to star 3. The
    // climb ends early where next is below 1 or has no row.
    eachTreasureAffix(fighter, extraPrimeSkillLevel, [&](int skillId, int levels) {
        if (skillId != picked.skillId) return;
        const auto own = std::ranges::find_if(skills, [&](int id) { return typeOf(id) == picked.typeId; });
        if (own == skills.end()) return;
        for (const sm_skills* row = rowOf(*own); levels > 0 && row->next >= 1; --levels) {
            row = rowOf(row->next);
            if (!row) return;
            *own = row->skillId;
        }
    });
}

static void learn(GateBattlingInfo& fighter, std::vector<int>& skills, const sm_skills& picked) {
    // With six skills nothing is learnt, and the treasures are not asked either.
    if (skills.size() >= mostSkills) return;
    skills.push_back(picked.skillId);
    addExtraLevels(fighter, skills, picked);
}

static void learnActive(GateBattlingInfo& fighter, const sm_skills& picked) {
    std::vector<int>& skills = fighter.skill_zhudong;
    // A rise is known by the link from the owned row to the picked one. The new row takes the
    // place of the old, so the number and order of the skills stay the same.
    const auto before = std::ranges::find_if(skills, [&](int id) {
        const sm_skills* row = rowOf(id);
        return row && row->next == picked.skillId;
    });
    if (before == skills.end()) return learn(fighter, skills, picked);
    *before = picked.skillId;
    // The partners have become part of the super form.
    if (picked.starLv >= picked.supperLv)
        std::erase_if(skills, [&](int id) { return holds(picked.GetComposeSkillTypeIds(), typeOf(id)); });
}

static void learnPassive(GateBattlingInfo& fighter, const sm_skills& picked) {
    std::vector<int>& skills = fighter.skill_beidong;
    // Passives are matched by family and not by next, so any picked row of an owned family
    // replaces the one there.
    const auto before = std::ranges::find_if(skills, [&](int id) { return typeOf(id) == picked.typeId; });
    if (before == skills.end())
        learn(fighter, skills, picked);
    else
        *before = picked.skillId;
    // Heals for a newly learnt passive as well as for a raised one.
    eachAffix(fighter.PredicateInss, [&](const Affix& affix) {
        if (affix.action == recoverHpOnPassiveSkillUp) GateManager::Instance().AddHp(fighter.hpMax() * affix.f1());
    });
}

// The row that the fighter has of a family; none when it has none.
static const sm_skills* ownRow(const GateBattlingInfo& fighter, int type) {
    for (const auto* skills : {&fighter.skill_zhudong, &fighter.skill_beidong})
        for (const int id : *skills)
            if (typeOf(id) == type) return rowOf(id);
    return nullptr;
}

void GateBattlingSkill::SelectOneSkill(GateBattlingInfo& fighter, int skillId) {
    const sm_skills* row = rowOf(skillId);
    if (!row) return;
    if (row->skillType == 1) learnActive(fighter, *row);
    if (row->skillType == 2) learnPassive(fighter, *row);
    // The effects of these two ids are carried out here at once and leave no entry in the lists
    // through this step. The healing loses its fraction.
    if (skillId == 8002001) GateManager::Instance().AddHp(float(int(row->immediate_hp / 100 * fighter.hpMax())));
    if (skillId == 8001001) GateManager::Instance().AddGold(row->immediate_gold);
    const sm_skills* own = ownRow(fighter, row->typeId); // a treasure may have raised it further
    // The lists must be up to date by now, because the modifiers are rebuilt from them. A skill
    // that is in neither list is passed on as picked.
    fighter.UpdateEcsPlayerSkills(own && own->starLv > row->starLv ? own : row);
    // Passives change the fighter's own values too, so these are sent again, but only for player 0
    // and once the fight runs. EcsPlayer clears the pending hit point change, so it is called only
    // when its result is sent.
    if (row->skillType == 2 && !fighter.PlayerId() && GateManager::startFight())
        GateManager::UpdateEcsPlayerProps(fighter.EcsPlayer());
}

// What a box can raise now.
static std::vector<int> boxCandidates(const GateBattlingInfo& fighter) {
    std::vector<int> owned = fighter.skill_beidong, candidates;
    for (const int id : fighter.skill_zhudong)
        if (!holds(owned, id)) owned.push_back(id);
    for (const int id : owned) {
        const sm_skills* row = rowOf(id);
        if (!row || row->next < 1 || !rowOf(row->next)) continue;
        // With a supperLv of 6, an active skill rises freely up to star 5, and from there only
        // with a partner.
        const bool canRise = row->skillType == 2 ? row->starLv < levelsOf(row->typeId)
                                                 : row->starLv < row->supperLv - 1 ||
                (row->starLv == row->supperLv - 1 && GateBattlingSkill::tryGetComposeSkillId(fighter, id));
        if (canRise) candidates.push_back(row->next);
    }
    return candidates;
}

// What the box can still raise after one of its prizes.
static void follow(const GateBattlingInfo& fighter, std::vector<int>& candidates, int won) {
    // Expects that the prize has been learnt already, as ownRow below looks at the fighter's
    // present skills. The next star takes the prize's place among the candidates, so one box can
    // raise the same skill several times.
    const sm_skills& row = *rowOf(won);
    const int levels = levelsOf(row.typeId);
    const int partner = GateBattlingSkill::tryGetComposeSkillId(fighter, won);
    const bool isActive = row.skillType == 1;
    const bool goesOn =
        isActive ? row.starLv < levels - 1 || (row.starLv == levels - 1 && partner) : row.starLv < levels;
    if (goesOn && rowOf(row.next))
        std::ranges::replace(candidates, won, row.next);
    else
        take(candidates, won);
    // A super form has taken its active partners in.
    std::erase_if(candidates, [&](int id) { return !ownRow(fighter, typeOf(id)); });
}

SkillBoxVo GateBattlingSkill::GetFightSkillBoxOpen(GateBattlingInfo& fighter) {
    SkillBoxVo box;
    std::vector<int> candidates = boxCandidates(fighter), won;
    const sm_battleBox* row = GameConfigData::GetbattleBoxMo(int(eDroppedItemType::SkillBox));
    const auto rolled = row ? row->GetSkillBoxBoomIds() : sm_battleBox::SkillBoxBoomResult{};
    const bool hasRises = !candidates.empty();
    // Skills used at once fill a box that can raise nothing. They stay among the candidates after
    // a draw and can be won again.
    if (!hasRises) addFirstLevels(candidates, GetSkill(fighter, 3));
    // The box shows the candidates as they are before the first draw changes them.
    box.boxList = cardsOf(candidates);
    while (int(won.size()) < rolled.skillNum && !candidates.empty()) {
        const int id = draw(candidates);
        if (!id) break;
        won.push_back(id);
        SelectOneSkill(fighter, id);
        if (hasRises) follow(fighter, candidates, id);
    }
    // The window has places for one, three or five prizes.
    const std::size_t count = won.size();
    // If 5 were rolled, 4 wins show three prizes and 2 wins show one. All that was won has been
    // learnt in the loop, shown or not.
    const std::size_t shown = int(count) >= rolled.skillNum ? std::size_t(rolled.skillNum)
        : count == 3 || count == 4                          ? 3
                                                            : std::min<std::size_t>(count, 1);
    for (std::size_t i = 0; i < shown; ++i) box.prizeList.push_back({.typeId = won[i]});
    box.gold = rolled.gold;
    GateManager::Instance().AddGold(box.gold);
    return box;
}
