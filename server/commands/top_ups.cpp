// What payments bring: yuanbao, month cards, and the gifts that thank for them.

#include "config/rows/gifts.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/dates.h"
#include "server/belongings.h"
#include "server/commands/shop.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

static void countTopUp(PlayerRecord& record, int yuanbao) {
    Info_UserBase& base = record.player.baseInfo;
    if (!base.charge_amt) record.player.privateState.firstRecharge_receiveTag = 1;
    base.charge_amt += yuanbao;
    base.accumulateYuanBao += yuanbao;
}

void topUp(PlayerRecord& record, int yuanbao) {
    record.player.baseInfo.cash += yuanbao;
    countTopUp(record, yuanbao);
}

// The first purchase of a pack doubles it, later ones bring a little more.
bool buyYuanbaoPack(PlayerRecord& record, int id) {
    const sm_shop_cash* pack = GameConfigData::Getshop_cashMo(id);
    if (!pack) return false;
    std::vector<int>& bought = record.player.privateState.cashShopReceived;
    const std::vector<ItemVo> goods = ItemVo::ParsItemContentStr(pack->reward);
    grant(record, goods);
    grant(record, std::ranges::count(bought, id) ? pack->extra_reward : pack->reward);
    bought.push_back(id);
    countTopUp(record, goods.empty() ? 0 : goods[0].count);
    return true;
}

// A card that still runs is prolonged.
bool buyMonthCard(PlayerRecord& record, int id) {
    constexpr int days = 30, yuanbaoOfYuan = 10;
    const sm_shop_monthcard* card = GameConfigData::Getshop_monthcardMo(id);
    if (!card || (id != 1 && id != 2)) return false;
    turnDay(record); // it gives nothing for the days before
    Info_PrivateState& state = record.player.privateState;
    int& end = id == 1 ? state.monthCardShop_ts : state.honourCardShop_ts;
    end = std::max(end, serverNow()) + days * int(daySeconds);
    countTopUp(record, card->price * yuanbaoOfYuan);
    grant(record, card->buy_reward);
    return true;
}

void turnDayOfTopUps(PlayerRecord& record) {
    Info_PrivateState& state = record.player.privateState;
    const int today = tsDay(serverNow()), days = int(GameConfigData::Ins().Firstrecharge_Reward().size());
    if (record.player.baseInfo.charge_amt)
        state.firstRecharge_receiveTag = std::min(state.firstRecharge_receiveTag + 1, days);
    else if (record.ever.get(int(Counted::DaysSignedIn)) == 1)
        state.firstRechargeUI_OpenTip = 1; // once, on the second day
    // By letter, because the day may turn with a command whose answer brings nothing.
    for (const auto& [card, end] : {std::pair(1, state.monthCardShop_ts), {2, state.honourCardShop_ts}})
        for (int day = record.day + 1; day <= std::min(today, tsDay(end)); ++day) // those without a sign-in too
            if (const sm_shop_monthcard* row = GameConfigData::Getshop_monthcardMo(card))
                sendLetter(record,
                    {.sender_name = "店小二",
                        .title = std::string(row->name) + "每日奖励",
                        .content = "客官，今天的份例送到了，请收好。",
                        .appendix = row->daily_reward});
}

static Answer topUpRewarded(const Won& won) {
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
    return topUpRewarded(won);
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
    return topUpRewarded(grant(call.record, step->reward));
}

void addTopUpCommands(Commands& commands) {
    commands[CmdCode::pay_getfirstpaygift] = drawFirstTopUp;
    commands[CmdCode::pay_resetFirstRechargeUI_OpenTip] = forgetTip;
    commands[CmdCode::pay_accumulateRechargeRewardReceived] = drawAccumulated;
}

}
