// The shop's sections whose prices are money: yuanbao and month cards.

#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/item_cells.h"
#include "ui/shop/store/shop_sections.h"

COMPONENT(UI_ShopYuanbao)
COMPONENT(UI_ShopZiyuanyueka)
COMPONENT(UI_ShopTequanyueka)

void UI_ShopYuanbao::SetYuanbaoData() const {
    int place = 0;
    for (const ShopUIData_Cash& offer : ShopUIData().cashList()) {
        const std::string item = "Item" + std::to_string(place++) + "/";
        if (offer.price() > 0) text(item + "BuyButton/Num", std::to_string(offer.price()) + "元");
        show(item + "zhekou", offer.isDouble());
        text(item + "NameText", offer.desc());
        text(item + "Num", "X" + std::to_string(offer.prizeList().count));
        text(item + "Extra", offer.recharge_extraDesc());
        IconManager::Instance().SetIcon(find<Image>(item + "Icon"), IconPrefixConst::ItemIcon, offer.icon());
    }
}

void ShopMonthCard::Refresh() const {
    if (const auto cards = ShopUIData().monthCardList(); place < cards.size()) SetData(cards[place]);
}

void ShopMonthCard::SetData(const ShopUIData_MonthCard& card) const {
    text("Name", card.name());
    text("Desc", card.desc());
    const auto fill = [&](const std::string& cell, const std::vector<ItemVo>& items, std::size_t which) {
        show(cell, which < items.size());
        if (which < items.size()) showItem(find<Widget>(cell), items[which]);
    };
    fill("BuyItem", card.buy_reward(), 0);
    fill("BuyItem1", card.buy_reward(), 1);
    for (std::size_t i = 0; i < 4; ++i) fill("SongItem" + std::to_string(i), card.daily_reward(), i);
    const bool isActive = card.shouldBuyOrRecharge();
    show("Weishengxiao", !isActive);
    show("Yishengxiao", isActive);
    text("Yishengxiao/Days", "剩余" + std::to_string(card.LeftDays()) + "天");
    show("BuyButton", !isActive);
    text("BuyButton/Text", std::to_string(card.price()) + "元");
}
