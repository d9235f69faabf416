/*
 * Claims top-up rewards from the server and works out which of them wait for the player. Both
 * claims share one answer type and one handler, which updates money, store and private state
 * before the caller hears of the rewards. The step and day objects hold just a threshold or a day
 * number; their status is worked out from the player's record at each call, so it follows a claim
 * without a refresh.
 */
#include "services/shop/pay_proxy.h"

#include "config/rows/gifts.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"

#include <algorithm>

// Initialising this constant hooks the check into RedTips at start-up, with no call from
// elsewhere. The lambda belongs to the class's scope, so it can name the static method without a
// prefix.
const bool PayProxy::joined = [] {
    RedTips::accumulateRecharge = isHasRedTip_AccumulateRecharge;
    return true;
}();

namespace {

struct FirstPay_ret {
    int gold = 0, cash = 0, accumulateYuanBao = 0;
    std::optional<Info_PrivateState> privateState;
    std::optional<Info_Store> store;
    std::vector<std::string> reward, reward_Gem, reward_equip;

    FIELDS(gold, cash, accumulateYuanBao, privateState, store, reward, reward_Gem, reward_equip)
};

}

// The handler for both claims. Its return type is deduced, so it must be defined above the methods
// that use it.
static auto taking(RewardAction done) {
    return [done = std::move(done)](const FirstPay_ret& ret) {
        takeMoney(player().baseInfo, ret);
        // Replaces the total and does not add to it, so the answer has to carry the whole sum.
        // Ins_Recharge measures its steps against this field.
        player().baseInfo.accumulateYuanBao = ret.accumulateYuanBao;
        take(player().store, ret.store);
        take(player().privateState, ret.privateState);
        done(rewards(ret));
    };
}

void PayProxy::m_GetFirstPayGift(RewardAction done) const {
    Post<FirstPay_ret>(CmdCode::pay_getfirstpaygift, {}, taking(std::move(done)));
}

void PayProxy::m_accumulateRecharge(int id, RewardAction done) const {
    Post<FirstPay_ret>(CmdCode::pay_accumulateRechargeRewardReceived, {id}, taking(std::move(done)));
}

void PayProxy::ResetFirstRechargeUI_OpenTip(Callback<> done) const {
    Post<Ret_null>(CmdCode::pay_resetFirstRechargeUI_OpenTip, {}, [=](const Ret_null&) {
        // The flag is cleared once the server has answered, not when the request goes out.
        player().privateState.firstRechargeUI_OpenTip = 0;
        done();
    });
}

std::vector<Ins_Recharge> PayProxy::GetAccumulateRecharge() {
    std::vector<Ins_Recharge> steps;
    // A step keeps just the threshold, which is also the key that Ins_Recharge::Mo uses to find
    // the row again.
    for (const sm_accumulaterecharge& row : GameConfigData::Ins().Accumulaterecharge()) steps.push_back({row.yuanbao});
    return steps;
}

bool PayProxy::isHasRedTip_AccumulateRecharge() {
    // `finish` means reached but not yet taken, so steps in progress and steps already drawn raise
    // no dot.
    return std::ranges::any_of(GetAccumulateRecharge(),
        [](const Ins_Recharge& step) { return step.type() == Enum_TaskCardStateType::finish; });
}

bool PayProxy::isHasRedTip_FirstRecharge() {
    return UserProxy::isUnlock_FunType(E_FunUnlockType::FirstRecharge) &&
        std::ranges::any_of(FirstRechargeUI().rewardList(), [](const FirstRechargeUI::rechargeReward& day) {
            // Both tests are needed: a day's `type` tells just taken from not taken, and says
            // NotCompleted for an open day as well as for one still to come.
            return day.receiveTag() && day.type() != Enum_RankRewardReceiveType::Draw;
        });
}

bool PayProxy::FirstRechargeUI_OpenTip() {
    return UserProxy::isUnlock_FunType(E_FunUnlockType::FirstRecharge) && state().firstRechargeUI_OpenTip == 1;
}

const sm_accumulaterecharge* Ins_Recharge::Mo() const { return GameConfigData::GetaccumulaterechargeMo(max_yuanbao); }
int Ins_Recharge::cur_yuanbao() const { return player().baseInfo.accumulateYuanBao; }

std::vector<ItemVo> Ins_Recharge::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_accumulaterecharge::reward));
}

// The record lists taken steps by their threshold. For a step of 100, a total of 60 gives `ing`; a
// total of 100 gives `finish`, or `drawed` once 100 is in the record.
Enum_TaskCardStateType Ins_Recharge::type() const {
    if (cur_yuanbao() < max_yuanbao) return Enum_TaskCardStateType::ing;
    return std::ranges::count(state().accumulateRechargeRewardRecord, max_yuanbao) ? Enum_TaskCardStateType::drawed
                                                                                   : Enum_TaskCardStateType::finish;
}

static bool isDrawn(int day) { return std::ranges::count(state().firstRechargeRewardRecord, day); }

const sm_firstrecharge_reward* FirstRechargeUI::rechargeReward::Mo() const {
    return GameConfigData::Getfirstrecharge_rewardMo(day);
}

// The tag is the highest open day: with 3, days 1 to 3 are open and day 4 is not.
bool FirstRechargeUI::rechargeReward::receiveTag() const { return state().firstRecharge_receiveTag >= day; }

std::vector<ItemVo> FirstRechargeUI::rechargeReward::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_firstrecharge_reward::reward));
}

Enum_RankRewardReceiveType FirstRechargeUI::rechargeReward::type() const {
    return isDrawn(day) ? Enum_RankRewardReceiveType::Draw : Enum_RankRewardReceiveType::NotCompleted;
}

std::string FirstRechargeUI::desc() const { return GameConfigData::Ins().globalsettings().FirstRechargeDesc; }

std::vector<FirstRechargeUI::rechargeReward> FirstRechargeUI::rewardList() const {
    std::vector<rechargeReward> days;
    for (const sm_firstrecharge_reward& row : GameConfigData::Ins().Firstrecharge_Reward()) days.push_back({row.day});
    return days;
}

// With a tag of 3 and days 1 and 2 taken, the loop stops at day 3 and gives Finish; once 3 is
// taken too, it gives Draw. A tag of 0 after a top-up skips the loop and gives Draw as well.
Enum_RankRewardReceiveType FirstRechargeUI::type() const {
    if (!player().baseInfo.charge_amt) return Enum_RankRewardReceiveType::NotCompleted;
    for (int day = 1; day <= state().firstRecharge_receiveTag; ++day)
        if (!isDrawn(day)) return Enum_RankRewardReceiveType::Finish;
    return Enum_RankRewardReceiveType::Draw;
}
