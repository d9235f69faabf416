// The shop's section that sells gold.

#include "core/texts/time_texts.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/store/shop_sections.h"

#include <utility>

COMPONENT(UI_ShopTongqian)

static void buy(int typeId, int number) {
    ShopProxy::Instance().BuyGift(EnumShopGift::Gold_Shop, typeId, number, [](const std::vector<ItemVo>&) {
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->GetGoldEffect();
        Shop::refresh();
    });
}

static void take(const ShopUIData_Gold& offer) {
    switch (offer.buyType()) {
    case E_ShopBuyType::MianFei:
        return buy(offer.typeId, 0);
    case E_ShopBuyType::GuangGao:
        return Shop::watchAdvert("ClickAD_JinBi", "1", [id = offer.typeId] { buy(id, 0); });
    case E_ShopBuyType::CostBuy:
        return buy(offer.typeId, 1);
    default:
        return;
    }
}

static std::string boxOf(std::size_t number) { return "Box" + std::to_string(number); }

// A button is bound once, and asks at the tap how its offer can be had: binding anew would forget the tap before.
void UI_ShopTongqian::Init() {
    if (!std::exchange(initOver, true))
        for (std::size_t i = 0; has(boxOf(i)); ++i)
            onClick(boxOf(i) + "/BuyButton", [i] {
                if (const auto offers = ShopUIData().goldList(); i < offers.size()) take(offers[i]);
            });
    Refresh();
}

void UI_ShopTongqian::frame() {
    if (clock.isDue() && initOver) Refresh();
}

void UI_ShopTongqian::SetTongqianData() const {
    std::size_t number = 0;
    for (const ShopUIData_Gold& offer : ShopUIData().goldList()) showOffer(boxOf(number++) + "/", offer);
}

void UI_ShopTongqian::showOffer(const std::string& box, const ShopUIData_Gold& offer) const {
    const E_ShopBuyType type = offer.buyType();
    const bool isGift = type == E_ShopBuyType::MianFei || type == E_ShopBuyType::GuangGao;
    text(box + "Title", offer.desc());
    text(box + "Num", "X" + std::to_string(offer.prizeList().count));
    IconManager::Instance().SetIcon(find<Image>(box + "Icon"), IconPrefixConst::ItemIcon, offer.icon());
    find<Image>(box + "BuyButton").drawn = type != E_ShopBuyType::DownTs;
    show(box + "BuyButton/Price/Cash", type == E_ShopBuyType::CostBuy);
    show(box + "Tips", isGift);
    Text& price = find<Text>(box + "BuyButton/Price/Num");
    price.style.size = isGift ? 41 : type == E_ShopBuyType::CostBuy ? 36 : 28;
    price.set(type == E_ShopBuyType::MianFei  ? "免费"
            : type == E_ShopBuyType::GuangGao ? "广告免费"
            : type == E_ShopBuyType::CostBuy  ? std::to_string(offer.price())
                                              : shortCountdown(offer.downTs() - UserProxy::GetCurrentUnixTimeStamp()));
}
