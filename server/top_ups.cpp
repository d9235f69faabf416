#include "config/gifts.h"
#include "config/shops.h"
#include "config/store.h"
#include "core/dates.h"
#include "server/belongings.h"
#include "server/progress.h"
#include "server/shop.h"

#include <algorithm>

void countTopUp(PlayerRecord& record, int yuanbao) {
    Info_UserBase& base = record.player.baseInfo;
    if (!base.charge_amt) record.player.privateState.firstRecharge_receiveTag = 1;
    base.charge_amt += yuanbao;
    base.accumulateYuanBao += yuanbao;
}

void turnDayOfTopUps(PlayerRecord& record) {
    Info_PrivateState& state = record.player.privateState;
    const int today = tsDay(serverNow()), days = int(GameConfigData::Ins().Firstrecharge_Reward().size());
    if (record.player.baseInfo.charge_amt)
        state.firstRecharge_receiveTag = std::min(state.firstRecharge_receiveTag + 1, days);
    else if (record.ever.get(int(Counted::DaysSignedIn)) == 1)
        state.firstRechargeUI_OpenTip = 1; // once, on the second day
    for (const auto& [card, end] : {std::pair(1, state.monthCardShop_ts), {2, state.honourCardShop_ts}})
        if (const sm_shop_monthcard* row = GameConfigData::Getshop_monthcardMo(card); row && tsDay(end) >= today)
            grant(record, row->daily_reward);
}

static Answer rewarded(const Won& won) {
    return {{"gold", "cash", "tili", "tili_ts", "accumulateYuanBao", "privateState", "store", "heros"}, toJson(won)};
}

// All open days at once.
static Answer drawFirstTopUp(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    std::vector<int>& drawn = state.firstRechargeRewardRecord;
    Won won;
    const std::size_t before = drawn.size();
    for (const sm_firstrecharge_reward& day : GameConfigData::Ins().Firstrecharge_Reward()) {
        if (day.day > state.firstRecharge_receiveTag || std::ranges::count(drawn, day.day)) continue;
        drawn.push_back(day.day);
        won.add(grant(call.record, day.reward));
    }
    require(drawn.size() > before, ErrCode::active_hasgetted);
    return rewarded(won);
}

static Answer forgetTip(Call& call) {
    call.player.privateState.firstRechargeUI_OpenTip = 0;
    return {};
}

static Answer drawAccumulated(Call& call) {
    std::vector<int>& drawn = call.player.privateState.accumulateRechargeRewardRecord;
    const sm_accumulaterecharge* step = GameConfigData::GetaccumulaterechargeMo(call.arg(0));
    require(step, ErrCode::paras_err);
    require(call.player.baseInfo.accumulateYuanBao >= step->yuanbao, ErrCode::ope_err);
    require(!std::ranges::count(drawn, step->yuanbao), ErrCode::active_hasgetted);
    drawn.push_back(step->yuanbao);
    return rewarded(grant(call.record, step->reward));
}

void addTopUpCommands(Commands& commands) {
    commands[CmdCode::pay_getfirstpaygift] = drawFirstTopUp;
    commands[CmdCode::pay_resetFirstRechargeUI_OpenTip] = forgetTip;
    commands[CmdCode::pay_accumulateRechargeRewardReceived] = drawAccumulated;
}
