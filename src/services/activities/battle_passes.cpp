/*
 * Works out the state of a battle pass on demand: a view holds just its type and a step just its
 * row id, and both are looked up in the config tables and the player's private state at each
 * question, so nothing is cached here. The rows of a pass become steps, each step decides its own
 * receive state, and the red dot asks whether one of them is waiting. That last check is hooked
 * into the red dots at start-up.
 */
#include "services/activities/battle_passes.h"

#include "config/rows/gates.h"
#include "config/rows/passes.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/dates.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "player/views/red_tips.h"

#include <algorithm>

using Pass = E_SubFunUnlockType;

const sm_activity_battlepass* ZhangLing_UI::ZhangLing_ItemVo::Mo() const {
    return GameConfigData::Getactivity_battlepassMo(id);
}

std::vector<ItemVo> ZhangLing_UI::ZhangLing_ItemVo::rewards_base() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_battlepass::rewards_1));
}

std::vector<ItemVo> ZhangLing_UI::ZhangLing_ItemVo::rewards_high() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_battlepass::rewards_2));
}

// The null check comes first, because the kind of pass is read from the step's row.
bool ZhangLing_UI::ZhangLing_ItemVo::isUnlock_highReward() const { return Mo() && ownsPass(state(), Mo()->type); }

// Who buys the pass later can come back for what it adds to the steps that were taken.
Enum_RewardReceiveType ZhangLing_UI::ZhangLing_ItemVo::type() const {
    const sm_activity_battlepass* step = Mo();
    if (!step || !isPassStepReached(UserProxy::player, *step)) return Enum_RewardReceiveType::NotCompleted;
    // Each track of a step has its own key in the record, so 1 and 2 can be taken at different
    // times.
    const auto isTaken = [&](int track) {
        return std::ranges::count(state().battlePassRewardReceived, passKey(*step, track));
    };
    // Track 1 settles the step only while the pass is not owned. With 1 taken and 2 not, the step
    // is Draw before the purchase and Finish after it.
    const bool isDone = isTaken(2) || (!isUnlock_highReward() && isTaken(1));
    return isDone ? Enum_RewardReceiveType::Draw : Enum_RewardReceiveType::Finish;
}

std::vector<ZhangLing_UI::ZhangLing_ItemVo> ZhangLing_UI::rewards() const {
    std::vector<ZhangLing_ItemVo> steps;
    for (const auto& row : GameConfigData::Getactivity_battlepass_typeMo(int(type))) steps.push_back({row.id});
    return steps;
}

bool ZhangLing_UI::is_redTip() const {
    return std::ranges::any_of(
        rewards(), [](const ZhangLing_ItemVo& step) { return step.type() == Enum_RewardReceiveType::Finish; });
}

std::string ZhangLing_UI::zhanLingValue() const {
    if (type == Pass::ActivePoint_BattlePass) return std::to_string(state().battlePass_taskPoint);
    if (type == Pass::Tili_BattleBass) return std::to_string(state().battlePass_tili);
    // For stages the value is the name of the furthest one, not a number. With none passed, or no
    // row for it, the text is empty.
    const int passed = type == Pass::Gate_BattleBass ? UserProxy::player.gates.maxPassGateId() : 0;
    const sm_gate* gate = passed ? GameConfigData::GetgateMo(passed) : nullptr;
    return gate ? std::string(gate->gateName) : "";
}

std::int64_t ZhangLing_UI::ts() const {
    const std::int64_t begun = type == Pass::ActivePoint_BattlePass ? state().battlePass_activePoint_refersh_ts
        : type == Pass::Tili_BattleBass                             ? state().battlePass_tili_refersh_ts
                                                                    : 0;
    // A start of 0 means no season, and must not be turned into a date.
    return begun ? midnightAfter(begun, seasonDays) : 0;
}

bool ZhangLing_UI::isHasBuy() const { return ownsPass(state(), int(type)); }

int ZhangLing_UI::rmb() const {
    // Types other than these two fall to the last product.
    const int product = type == Pass::ActivePoint_BattlePass ? 8010 : type == Pass::Tili_BattleBass ? 8011 : 8009;
    const sm_shop* row = GameConfigData::GetshopMo(product);
    return row ? row->price : 0;
}

// The variable exists for its initializer, which sets the hook before the game asks for dots.
[[maybe_unused]] static const bool passesGiveDots = [] {
    RedTips::battlePass = [](int kind) { return ZhangLing_UI{Pass(kind)}.is_redTip(); };
    return true;
}();
