/*
 * Fills one line of a shop from an offer: price and icon, the exchanges left, the reward and, by
 * the offer's state, either the sold-out mark or the button. The exchange itself is left to the
 * callback that the caller passes in.
 */
#include "ui/shop/activities/exchange_row.h"

#include "config/rows/items.h"
#include "engine/widgets/graphic.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/item_cells.h"

void showExchangeOffer(const Ui& row, const Ins_ExchangeItem& offer, std::function<void()> exchange) {
    const Enum_ItemExchange state = offer.type();
    if (const sm_item* cost = offer.costItem.itemMo())
        IconManager::Instance().SetIcon(row.find<Image>("IconBG/Icon"), IconPrefixConst::ItemIcon, cost->icon);
    row.text("IconBG/count", "x" + std::to_string(offer.costItem.count));
    row.text("exchangeCount", "剩余兑换<color=#94d598>" + std::to_string(offer.canExchangeNum) + "</color>次");
    row.text("Name", offer.reward.name());
    showItem(row.find<Widget>("ItemPrefab"), offer.reward);
    row.show("Geted", state == Enum_ItemExchange::SellOut);
    row.show("btnExchange", state != Enum_ItemExchange::SellOut);
    // A grey button keeps its taps from the panel behind it, which they would close.
    const bool canPay = state == Enum_ItemExchange::CanExchange;
    row.find<Image>("btnExchange").grey = !canPay;
    // canPay is fixed when the row is drawn, so the caller has to draw the rows anew after an
    // exchange.
    row.onClick("btnExchange", [canPay, exchange = std::move(exchange)] {
        if (canPay) exchange();
    });
}
