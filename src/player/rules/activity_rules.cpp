/*
 * Decides, from a player's state and the config tables, which battle pass steps are reached, which
 * passes are owned, and what sign-ins and flip cards pay. Nothing here changes the player, so the
 * functions can be called in any order. An unknown pass type counts as neither reached nor owned.
 */
#include "player/rules/activity_rules.h"

#include "config/rows/gates.h"
#include "config/rows/lotteries.h"
#include "config/rows/passes.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>

using Pass = E_SubFunUnlockType;

bool isPassStepReached(const Player& player, const PassColumns& step) {
    switch (Pass(step.type)) {
    case Pass::ActivePoint_BattlePass:
        return player.privateState.battlePass_taskPoint >= step.typeId;
    case Pass::Tili_BattleBass:
        return player.privateState.battlePass_tili >= step.typeId;
    case Pass::Gate_BattleBass: {
        // Here typeId names a gate row, not an amount as in the two cases above, so the comparison
        // goes through the row's gateNum. An unknown gate is never reached.
        const sm_gate* gate = GameConfigData::GetgateMo(step.typeId);
        return gate && player.gates.maxPassGateNumId() >= gate->gateNum;
    }
    default:
        return false;
    }
}

bool ownsPass(const Info_PrivateState& state, int pass) {
    switch (Pass(pass)) {
    case Pass::ActivePoint_BattlePass:
        return state.battlePass_activePoint_cost_ts > 0;
    case Pass::Tili_BattleBass:
        return state.battlePass_tili_cost_ts > 0;
    case Pass::Gate_BattleBass:
        return state.battlePass_gate_cost_ts > 0;
    default:
        return false;
    }
}

std::string passKey(const PassColumns& step, int track) {
    // Type 3, track 2 and typeId 40 give "3-2-40".
    return std::to_string(step.type) + "-" + std::to_string(track) + "-" + std::to_string(step.typeId);
}

std::vector<SignInMilestone> signInMilestones(const Info_PrivateState& state) {
    constexpr int length = 10, rewards = 6;
    // A loop number of 0 counts as the first loop. Loop 2 asks for days 12, 14, 16, 18 and 20 with
    // ids 2, 4, 6, 8 and 20; loop 7 starts the six rewards again, so its fifth id is 10.
    const int loop = std::max(state.day7_accumulate_loopNum, 1), last = ((loop - 1) % rewards + 1) * length;
    std::vector<SignInMilestone> milestones;
    for (const int step : {2, 4, 6, 8, 10})
        milestones.push_back({(loop - 1) * length + step, step == length ? last : step});
    return milestones;
}

std::vector<int> cardsOfLine(int line) {
    const auto* row = GameConfigData::Getactivity_flipCardLottery_lineIdsMo(line);
    return row ? StrParser::Explode<int>(row->cardIds, ',') : std::vector<int>();
}

bool isLineComplete(const Player& player, int line) {
    return std::ranges::all_of(cardsOfLine(line), [&](int card) { return player.GetReward(card).has_value(); });
}

std::vector<ItemVo> lineReward(const Info_PrivateState& state, int line) {
    const int board = state.flipCardNum_turnNum;
    // The cast turns a negative line into a huge number, so this one test covers both ends.
    if (std::size_t(line) >= state.flipCard_randGrandReward.size()) return {};
    for (const auto& row : GameConfigData::Ins().Activity_Flipcardlottery_Grandreward()) {
        // Both ends of the range belong to it, and the first row that fits decides.
        if (board < row.flipCount_start || board > row.flipCount_end) continue;
        const auto choices = StrParser::Split(row.reward, ';');
        const auto chosen = std::size_t(state.flipCard_randGrandReward[std::size_t(line)]);
        return chosen < choices.size() ? ItemVo::ParsItemContentStr(choices[chosen]) : std::vector<ItemVo>();
    }
    return {};
}
