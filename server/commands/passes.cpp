// The commands of battle passes, and of the packs that are on sale for some days.

#include "config/rows/passes.h"
#include "config/rows/settings.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

// Some kinds of packs are on offer for some days, one pack of each.
static void layOutPacks(Info_PrivateState& state) {
    const auto* sale = GameConfigData::Getsubfun_unlockMo(int(E_SubFunUnlockType::LimitTsSale));
    const int days = sale ? StrParser::TryParse<int>(sale->ts).value_or(1) : 1;
    if (state.nextDayLogin && tsDay(serverNow()) < tsDay(state.nextDayLogin) + days) return;
    state.nextDayLogin = serverNow();
    state.limitTsBuy_RandIds.clear();
    state.limitTsBuy_RewardRecord.clear();
    std::vector<int> kinds;
    for (const auto& pack : GameConfigData::Ins().Activity_Promopackinfo())
        if (!std::ranges::count(kinds, pack.type)) kinds.push_back(pack.type);
    for (int left = GameConfigData::Ins().globalsettings().activity_limitTsBuy_giftTypeNum; left && !kinds.empty();
         --left) {
        const auto kind = kinds.begin() + Chance::range(0, int(kinds.size()));
        const auto packs = GameConfigData::Getactivity_promopackinfo_typeMo(*kind);
        state.limitTsBuy_RandIds.push_back(Chance::oneOf(packs).typeId);
        kinds.erase(kind);
    }
}

// A season ends with all that was reached in it, and with the pass that was bought for it.
static void turnSeason(Info_PrivateState& state, E_SubFunUnlockType pass, int& begun, int& reached, int& bought) {
    if (begun && tsDay(serverNow()) < tsDay(begun) + seasonDays) return;
    begun = serverNow();
    reached = bought = 0;
    std::erase_if(state.battlePassRewardReceived,
        [key = std::to_string(int(pass)) + "-"](const std::string& taken) { return taken.starts_with(key); });
}

void turnDayOfOffers(PlayerRecord& record) {
    Info_PrivateState& state = record.player.privateState;
    layOutPacks(state);
    turnSeason(state, E_SubFunUnlockType::ActivePoint_BattlePass, state.battlePass_activePoint_refersh_ts,
        state.battlePass_taskPoint, state.battlePass_activePoint_cost_ts);
    turnSeason(state, E_SubFunUnlockType::Tili_BattleBass, state.battlePass_tili_refersh_ts, state.battlePass_tili,
        state.battlePass_tili_cost_ts);
}

void buyPass(PlayerRecord& record, int pass) {
    Info_PrivateState& state = record.player.privateState;
    if (pass == int(E_SubFunUnlockType::ActivePoint_BattlePass)) state.battlePass_activePoint_cost_ts = serverNow();
    if (pass == int(E_SubFunUnlockType::Tili_BattleBass)) state.battlePass_tili_cost_ts = serverNow();
    if (pass == int(E_SubFunUnlockType::Gate_BattleBass)) state.battlePass_gate_cost_ts = serverNow();
}

static Answer passRewarded(const Won& won) {
    return {{"gold", "cash", "tili", "tili_ts", "privateState", "store"}, toJson(won)};
}

static Answer buyPack(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const int id = call.arg(0);
    const auto* pack = GameConfigData::Getactivity_promopackinfoMo(id);
    require(pack && std::ranges::count(state.limitTsBuy_RandIds, id), ErrCode::user_shop_activeExpire);
    require(std::ranges::count(state.limitTsBuy_RewardRecord, id) < pack->limitNum, ErrCode::user_shop_LimitNum);
    for (const ItemVo& price : ItemVo::ParsItemContentStr(pack->cost)) pay(call.record, price);
    state.limitTsBuy_RewardRecord.push_back(id);
    return passRewarded(grant(call.record, pack->reward));
}

static Answer takePassStep(Call& call) {
    std::vector<std::string>& taken = call.player.privateState.battlePassRewardReceived;
    const sm_activity_battlepass* step = GameConfigData::Getactivity_battlepassMo(call.arg(0));
    require(step, ErrCode::paras_err);
    require(isPassStepReached(call.player, *step), ErrCode::ope_err);
    const bool isOwner = ownsPass(call.player.privateState, step->type);
    Won won;
    bool any = false;
    for (const auto& [track, reward] : {std::pair(1, &step->rewards_1), {2, &step->rewards_2}}) {
        if ((track == 2 && !isOwner) || std::ranges::count(taken, passKey(*step, track))) continue;
        taken.push_back(passKey(*step, track));
        won.add(grant(call.record, *reward));
        any = true;
    }
    require(any, ErrCode::active_hasgetted);
    return passRewarded(won);
}

void addPassCommands(Commands& commands) {
    commands[CmdCode::active_limitTsBuy] = buyPack;
    commands[CmdCode::active_battlePassDrawReward] = takePassStep;
}

}
