/*
 * Decides from a player's records whether functions and skills are open. A function row has two
 * conditions, each a kind with a text cell, and holds() tests one of them. A skill has a single
 * condition, which conditionOf parses and isUnlocked compares. Nothing is stored, so the answer
 * follows the records at the time of the call.
 */
#include "player/rules/unlock_rules.h"

#include "config/rows/gates.h"
#include "config/rows/heroes.h"
#include "config/rows/skills.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/records/player.h"

#include <algorithm>

static bool holds(const Player& player, const sm_fun_unlock& row, int kind, const std::string& cell) {
    const auto gate = [&](int id) { return player.gates.GateList.get(id); };
    const int number = StrParser::number<int>(cell);
    switch (kind) {
    case 1:
        return gate(number).fightNum > 0;
    case 2:
        return gate(number).pass > 0;
    case 3:
        return !player.store.equip.empty();
    case 4:
        return player.baseInfo.level >= number;
    case 5: {
        const std::vector<int>& values = StrParser::Parser(cell).CommaInt();
        // The values 3 and 1 ask for a record of stage 3 with a tz_state of at least 2, as the
        // comparison is strict. Both values must be there, and the stage must have a record.
        return values.size() > 1 && player.gates.GateList.contains(values[0]) && gate(values[0]).tz_state > values[1];
    }
    case 6:
        return Player::GetOrderMo(row.id);
    default:
        // Kind 999 is open to everybody; other unknown kinds are closed.
        return kind == 999;
    }
}

bool isUnlocked(const Player& player, const sm_fun_unlock& row) {
    // One fulfilled condition is enough. The last part opens what hangs on a fight in introGate
    // even if the player has no such fight on record.
    return holds(player, row, row.unlockType1, row.unlockParas1) ||
        holds(player, row, row.unlockType2, row.unlockParas2) ||
        (row.unlockType1 == 1 && StrParser::TryParse<int>(row.unlockParas1) == introGate);
}

SkillCondition conditionOf(const sm_skills& row) {
    // Only the first pair counts, any further ones are ignored.
    const auto& conditions = StrParser::Parser(row.unlock_acc_id_new).ColonIntTuplesSeperatedWithComma();
    return conditions.empty() ? SkillCondition() : SkillCondition{conditions[0].first, conditions[0].second};
}

bool isUnlocked(const Player& player, const sm_skills& row) {
    const auto [kind, least] = conditionOf(row);
    switch (kind) {
    case SkillCondition::Given:
        return true;
    case SkillCondition::Stage:
        return player.gates.maxPassGateNumId() >= least;
    case SkillCondition::Hero:
        // For this kind the number is a hero type, not a minimum. One unlocked hero of that type
        // will do, whatever its star.
        return std::ranges::any_of(player.heros.Dic, [&, type = least](const auto& entry) {
            const sm_hero* hero = entry.second.Mo();
            return entry.second.isUnlock == 1 && hero && hero->typeID == type;
        });
    case SkillCondition::Defeats: {
        // Defeats add up over all stages: 3 in one and 4 in another fulfil a condition of 7.
        int lost = 0;
        for (const auto& [id, gate] : player.gates.GateList) lost += gate.fightNum_fail;
        return lost >= least;
    }
    case SkillCondition::Level:
        return player.baseInfo.level >= least;
    default:
        return false;
    }
}
