/*
 * Judges an event shop's offers against what the player's store holds now, for the offer lists of
 * the flip cards and the turntable.
 */
#include "services/activities/exchange_offers.h"

#include "player/proxies/user_proxy.h"

Enum_ItemExchange Ins_ExchangeItem::type() const {
    // Sold out wins over affordable: with 0 times left the player's currency is not even looked
    // at.
    if (!canExchangeNum) return Enum_ItemExchange::SellOut;
    const bool isAffordable = UserProxy::player.store.GetItemNum(costItem.typeId) >= costItem.count;
    return isAffordable ? Enum_ItemExchange::CanExchange : Enum_ItemExchange::NotExchange;
}

ItemVo firstItem(std::string_view items) {
    const std::vector<ItemVo> parsed = ItemVo::ParsItemContentStr(items);
    return parsed.empty() ? ItemVo() : parsed[0];
}

bool canExchangeAny(const std::vector<Ins_ExchangeItem>& offers) {
    return std::ranges::any_of(
        offers, [](const Ins_ExchangeItem& offer) { return offer.type() == Enum_ItemExchange::CanExchange; });
}
