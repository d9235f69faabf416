/*
 * Sends the shop's purchases to the server, stores what the answers bring, and decides whether the
 * shop shows a red dot. The handlers write to the player's record first and call `done` last, so
 * callbacks see the state after the purchase. The red dot asks the view objects of the shop, which
 * read the same record, and so needs no bookkeeping of its own.
 */
#include "services/shop/shop_proxy.h"

#include "config/rows/items.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/dates.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"

#include <algorithm>

// Runs while static objects are initialised and hands the check to RedTips, so that the dot works
// without a set-up call.
const bool ShopProxy::joined = [] {
    RedTips::shop = isHasRedTip_Shops;
    return true;
}();

namespace {

struct Buy_ret {
    int gold = 0, cash = 0;
    std::optional<Info_PrivateState> privateState;
    std::optional<Info_Store> store;
    std::vector<std::string> reward_equip;
    std::optional<Info_Task> task;
    std::vector<std::string> reward, reward_Gem;

    FIELDS(gold, cash, privateState, store, reward_equip, task, reward, reward_Gem)
};

}

// `type` and `typeId` together name the offer. Tasks are taken along with money and goods, since
// the answer may bring them changed too.
void ShopProxy::BuyGift(EnumShopGift type, int typeId, int buyNum, RewardAction done) const {
    Post<Buy_ret>(CmdCode::shop_BuyGift, {type, typeId, buyNum}, [=](const Buy_ret& ret) {
        takeMoney(player().baseInfo, ret);
        take(player().store, ret.store);
        take(player().privateState, ret.privateState);
        take(player().task, ret.task);
        done(rewards(ret));
    });
}

namespace {

struct BuyTili_ret {
    int tili = 0;
    std::optional<Info_UserBase> baseInfo;
    std::optional<Info_PrivateState> privateState;
    std::optional<Info_Task> task;

    FIELDS(tili, baseInfo, privateState, task)
};

}

void ShopProxy::BuyTili(int type, Callback<const ItemVo&> done) const {
    Post<BuyTili_ret>(CmdCode::shop_BuyTili, {type}, [=](const BuyTili_ret& ret) {
        take(player().baseInfo, ret.baseInfo);
        take(player().privateState, ret.privateState);
        take(player().task, ret.task);
        // `ret.tili` serves just for the item handed to `done`; the player's record is updated
        // from `baseInfo`.
        done(ItemVo(int(EnumItemType::Tili), ret.tili));
    });
}

void ShopProxy::shop_GateGift_ShowGateId(int gateId, Callback<> done) const {
    Post<Ret_null>(CmdCode::shop_GateGift_ShowGateId, {gateId}, [=](const Ret_null&) {
        // Set after the server's answer. ShopUIData_GateGift::isShow goes by this id, and 0 makes
        // it fall back to the first pack.
        player().privateState.shop_gateGift_showGateId = gateId;
        done();
    });
}

namespace {

struct Gold_Exchange_Ret {
    int gold = 0, cash = 0;
    FIELDS(gold, cash)
};

}

void ShopProxy::gold_exchange(int gold, Callback<const ItemVo&> done) const {
    Post<Gold_Exchange_Ret>(CmdCode::shop_gold_exchange, {gold}, [=](const Gold_Exchange_Ret& ret) {
        takeMoney(player().baseInfo, ret);
        // The item shows the amount asked for. The answer's own `gold` goes to the player's money
        // and is not what `done` hears.
        done(ItemVo(int(EnumItemType::Gold), gold));
    });
}

std::vector<GoldExchangeVo> ShopProxy::GetGoldExchangeVos() {
    std::vector<GoldExchangeVo> offers;
    for (const sm_gold_exchange& row : GameConfigData::Ins().Gold_Exchange()) offers.push_back({row.gold, row.cash});
    return offers;
}

std::int64_t ShopProxy::GetDailyShopDownTs() { return nextMidnight(); }

static bool isGift(E_ShopBuyType type) { return type == E_ShopBuyType::MianFei || type == E_ShopBuyType::GuangGao; }

bool ShopProxy::isHasRedTip_Shops() {
    // This is an offer's id, not its type; ShopUIData_Daily::isCanBuy has a constant of the same
    // name that is a type.
    constexpr int freeOffer = 10001;
    if (!UserProxy::isUnlock_FunType(E_FunUnlockType::Shop)) return false;
    const ShopUIData_Daily daily{freeOffer};
    // The row is checked first because `buyType` calls an offer free as long as it is not recorded
    // as taken, even if the table has no such offer.
    if (daily.Mo() && isGift(daily.buyType())) return true;
    for (const int id : {1, 2, 3, 4})
        if (const ShopUIData_GemBox box{id}; box.Mo() && !box.lastFreeReceiveTs()) return true;
    return std::ranges::any_of(
        ShopUIData().goldList(), [](const ShopUIData_Gold& offer) { return isGift(offer.buyType()); });
}
