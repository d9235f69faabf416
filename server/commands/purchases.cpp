// The commands that buy stamina and gold.

#include "config/rows/items.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"
#include "server/progress.h"

namespace StandIn {

using StrParser::number;

static Answer staminaBought(PlayerRecord& record, int amount) {
    grant(record, {{int(EnumItemType::Tili), amount}});
    count(record, Counted::StaminaBought);
    return {{"baseInfo", "privateState", "task"}, JsonObject{{"tili", amount}}};
}

// For cash (0) or for an advert (1), each so many times a day.
static Answer buyStamina(Call& call) {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    Info_PrivateState& state = call.player.privateState;
    if (call.arg(0) == 0) {
        const auto& offer = StrParser::Parser(settings.BuyTiliCost).CommaInt(); // price and amount
        require(offer.size() == 2, ErrCode::err_const_no);
        require(state.buyTiliNum < number<int>(settings.BuyTili_DailyMaxNum), ErrCode::user_shop_buyTiliNumLimit);
        pay(call.record, {int(EnumItemType::Cash), offer[0]});
        ++state.buyTiliNum;
        return staminaBought(call.record, offer[1]);
    }
    require(state.guanggaoGetTiliNum < number<int>(settings.GuanggaoGetTili_DailyMaxNum),
        ErrCode::user_shop_GuanggaoGetTiliNumLimit);
    require(serverNow() - state.guanggaoGetTili_ts >= secondsBetweenAdverts, ErrCode::user_shop_DownTsLimit);
    ++state.guanggaoGetTiliNum;
    state.guanggaoGetTili_ts = serverNow();
    return staminaBought(call.record, number<int>(settings.GuanggaoGetTili));
}

static Answer exchangeGold(Call& call) {
    const sm_gold_exchange* offer = GameConfigData::Getgold_exchangeMo(call.arg(0));
    require(offer, ErrCode::err_const_no);
    pay(call.record, {int(EnumItemType::Cash), offer->cash});
    grant(call.record, {{int(EnumItemType::Gold), offer->gold}});
    return {{"gold", "cash"}};
}

void addPurchaseCommands(Commands& commands) {
    commands[CmdCode::shop_BuyTili] = buyStamina;
    commands[CmdCode::shop_gold_exchange] = exchangeGold;
}

}
