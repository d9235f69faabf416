/*
 * Shows the gold packs and buys them, free, for an advert or for cash. The buy type of an offer
 * decides both how showOffer draws its box and what take does on a tap. Each path that buys ends
 * in buy, which plays the gold effect and refreshes the shop. The frame counter runs Init again at
 * intervals, so countdowns move and a box changes its look once its buy type does.
 */
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/user_proxy.h"
#include "shell/icon_manager.h"
#include "ui/main/ui_top_message_window.h"
#include "ui/shop/shop_sections.h"
#include "ui/shop/ui_requires_item_dialog_window.h"

COMPONENT(UI_ShopTongqian)

void UI_ShopTongqian::Init() {
    int place = 0;
    for (const ShopUIData_Gold& offer : ShopUIData().goldList())
        showOffer("Box" + std::to_string(place++) + "/", offer);
}

void UI_ShopTongqian::frame() {
    // Ten calls return early and the eleventh redraws all boxes.
    if (++seed <= 10) return;
    seed = 0;
    Init();
}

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
        // Only the id is captured, because the offer may no longer exist when the advert ends.
        return Shop::watchAdvert("ClickAD_JinBi", "1", [id = offer.typeId] { buy(id, 0); });
    case E_ShopBuyType::CostBuy:
        // The purse is read at the tap, so cash gained since the box was drawn counts. A price of
        // 100 with 70 in hand opens the dialog for 30 and buys nothing.
        if (const int missing = offer.price() - UserProxy::player.baseInfo.cash; missing > 0)
            return UI_RequiresItemDialogWindow::Open({int(EnumItemType::Cash), missing});
        return buy(offer.typeId, 1);
    // A box that is counting down ends here: its button keeps its handler, but a tap does nothing.
    default:
        return;
    }
}

static std::string clockText(std::int64_t seconds) {
    char text[40];
    // 3725 seconds split into 1, 2 and 5 and give "01:02:05"; 125 seconds have no full hour and
    // give "02:05".
    const int hours = int(seconds / 3600), minutes = int(seconds / 60 % 60), rest = int(seconds % 60);
    if (hours < 1)
        std::snprintf(text, sizeof text, "%02d:%02d", minutes, rest);
    else
        std::snprintf(text, sizeof text, "%02d:%02d:%02d", hours, minutes, rest);
    return text;
}

void UI_ShopTongqian::showOffer(const std::string& box, const ShopUIData_Gold& offer) const {
    const E_ShopBuyType type = offer.buyType();
    const bool isGift = type == E_ShopBuyType::MianFei || type == E_ShopBuyType::GuangGao;
    text(box + "Title", offer.desc());
    text(box + "Num", "X" + std::to_string(offer.prizeList().count));
    IconManager::Instance().SetIcon(find<Image>(box + "Icon"), IconPrefixConst::ItemIcon, offer.icon());
    // During the countdown only the button's picture is left out; the time is written on the text
    // beneath it.
    find<Image>(box + "BuyButton").drawn = type != E_ShopBuyType::DownTs;
    show(box + "BuyButton/Price/Cash", type == E_ShopBuyType::CostBuy);
    show(box + "Tips", isGift);
    Text& price = find<Text>(box + "BuyButton/Price/Num");
    price.style.size = isGift ? 41 : type == E_ShopBuyType::CostBuy ? 36 : 28;
    // The last branch takes whatever is neither free, for an advert nor for cash, and shows the
    // time left until downTs.
    price.set(type == E_ShopBuyType::MianFei  ? "免费"
            : type == E_ShopBuyType::GuangGao ? "广告免费"
            : type == E_ShopBuyType::CostBuy  ? std::to_string(offer.price())
                                              : clockText(offer.downTs() - UserProxy::GetCurrentUnixTimeStamp()));
    onClick(box + "BuyButton", [offer] { take(offer); });
}
