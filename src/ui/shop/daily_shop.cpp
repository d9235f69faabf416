/*
 * Fills the places of the daily offers, keeps their countdowns running and sends the purchases.
 * Init draws the offers first and showClock after them, because showClock finishes the free offer
 * in the first place, which SetMeirishangdian leaves without price text or tap handler. A priced
 * offer opens a purchase panel in the shop window, or a dialog naming what is missing. A purchase
 * that succeeds ends in Shop::refresh, which has the shop window draw itself anew.
 */
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/user_proxy.h"
#include "shell/ui_tips_window.h"
#include "ui/main/celebrations.h"
#include "ui/main/item_cells.h"
#include "ui/main/ui_top_message_window.h"
#include "ui/shop/shop_sections.h"
#include "ui/shop/ui_requires_item_dialog_window.h"
#include "ui/shop/ui_shop_window.h"

COMPONENT(UI_ShopMeirishangdian)

static constexpr Color affordable{183, 144, 86}, tooDear{255, 0, 0};
static constexpr const char* buyPanel = "Panel/BuyItemPanel";

static std::int64_t now() { return UserProxy::GetCurrentUnixTimeStamp(); }

void UI_ShopMeirishangdian::Init() {
    int place = 0;
    for (const ShopUIData_Daily& offer : ShopUIData().shopUIData_DailyList())
        SetMeirishangdian("Item" + std::to_string(place++), offer);
    showClock();
}

void UI_ShopMeirishangdian::SetMeirishangdian(const std::string& place, const ShopUIData_Daily& offer) const {
    text(place + "/NameText", Shop::nameOf(offer.prize()));
    showItem(find<Widget>(place + "/ItemPrefab"), offer.prize());
    // The number serves as a condition: a discount of zero hides the badge.
    show(place + "/zhekou", offer.discount());
    text(place + "/zhekou/Text", std::to_string(offer.discount()) + "折");
    show(place + "/duigou", !offer.isCanBuy());
    show(place + "/Price", offer.isCanBuy());
    show(place + "/Price/Gold", offer.costType() == EnumShopCost::Gold);
    show(place + "/Price/Cash", offer.costType() == EnumShopCost::Cash);
    // A sold-out place only answers with a notice. A free offer matches neither branch, since
    // showClock binds the tap of the one in the first place.
    if (!offer.isCanBuy())
        onClick(place + "/ClickImage", [] { UI_TipsWindow::InitFloatDialog("该商品已购完"); });
    else if (offer.costType() != EnumShopCost::Free)
        showPrice(place, offer);
}

void UI_ShopMeirishangdian::showPrice(const std::string& place, const ShopUIData_Daily& offer) const {
    const bool isGold = offer.costType() == EnumShopCost::Gold;
    const Info_UserBase& purse = UserProxy::player.baseInfo;
    // What the purse lacks: a price of 500 with 320 in hand gives 180, a red price and a dialog
    // asking for 180. Zero or less means the offer can be paid.
    const int missing = offer.costNum() - (isGold ? purse.gold : purse.cash);
    Text& price = find<Text>(place + "/Price/Num");
    price.set("X" + std::to_string(offer.costNum()));
    price.style.color = missing > 0 ? tooDear : affordable;
    // The capture copies the offer, as the list it comes from is a temporary in Init.
    onClick(place + "/ClickImage", [=, this] {
        if (missing <= 0) return OpenBuyEquipPanel(offer);
        UI_RequiresItemDialogWindow::Open({int(isGold ? EnumItemType::Gold : EnumItemType::Cash), missing});
    });
}

// The panel belongs to the shop window and not to this section, so its widgets are looked up
// through pInit, and without a window there is nothing to open.
void UI_ShopMeirishangdian::OpenBuyEquipPanel(const ShopUIData_Daily& offer) const {
    if (!UI_ShopWindow::pInit) return;
    const std::string panel = std::string(buyPanel) + "/BuyItemPanel/";
    const UI_ShopWindow& shop = *UI_ShopWindow::pInit;
    const ItemVo prize = offer.prize();
    showItem(shop.find<Widget>(panel + "ItemPrefab"), prize);
    shop.text(panel + "TitleImage/TitleText", Shop::nameOf(prize));
    shop.text(panel + "Num", "X" + std::to_string(prize.count));
    shop.show(panel + "BuyButton/Gold", offer.costType() == EnumShopCost::Gold);
    shop.show(panel + "BuyButton/Cash", offer.costType() == EnumShopCost::Cash);
    shop.text(panel + "BuyButton/Price", "X" + std::to_string(offer.costNum()));
    for (const char* way : {"ClickImage", "CloseButton"}) shop.onClick(panel + way, [&shop] { shop.hide(buyPanel); });
    // Bound anew at each opening, so the one shared button buys the offer that was opened last.
    shop.onClick(panel + "BuyButton", [offer] {
        ShopProxy::Instance().BuyGift(EnumShopGift::Daily_Shop, offer.typeId, 0, [](const std::vector<ItemVo>& items) {
            showRewards(items);
            // The window is looked up again because the answer comes later and the window may have
            // closed meanwhile.
            if (UI_ShopWindow::pInit) UI_ShopWindow::pInit->hide(buyPanel);
            Shop::refresh();
        });
    });
    shop.show(buyPanel);
}

static void claim(int typeId) {
    ShopProxy::Instance().BuyGift(EnumShopGift::Daily_Shop, typeId, 0, [](const std::vector<ItemVo>&) {
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->GetYuanbaoEffect();
        Shop::refresh();
    });
}

void UI_ShopMeirishangdian::frame() {
    // Ten calls return early and the eleventh redraws, which spares the texts a rebuild on every
    // frame.
    if (++seed <= 10) return;
    seed = 0;
    showClock();
}

// When the offers change, and when the free one can be had again.
void UI_ShopMeirishangdian::showClock() const {
    text("TimerText", "剩余:" + Shop::spelled(ShopProxy::GetDailyShopDownTs() - now(), 3));
    const auto offers = ShopUIData().shopUIData_DailyList();
    // Only the first place is treated as free; with any other cost type there, the section's own
    // timer is all that is updated.
    if (offers.empty() || offers[0].costType() != EnumShopCost::Free) return;
    const ShopUIData_Daily free = offers[0];
    const std::int64_t next = free.freeBuyType();
    // Zero in next means free at once, 1 means free for an advert, and anything larger is the time
    // at which it opens again.
    const bool isOpen = free.isCanBuy() && next <= 1;
    show("Item0/Tips", isOpen);
    // Leaves the sold-out notice bound by SetMeirishangdian in place.
    if (!free.isCanBuy()) return;
    Text& price = find<Text>("Item0/Price/Num");
    // With next 125 seconds ahead, two units are spelled, minutes and seconds: "02分05秒".
    price.set(!next ? "免费" : next == 1 ? "广告免费" : "剩余:" + Shop::spelled(next - now(), 2));
    price.style.size = isOpen ? 41 : 28;
    // Hidden during the wait, so the handler bound below can only be reached when next is 0 or 1.
    show("Item0/ClickImage", isOpen);
    onClick("Item0/ClickImage", [id = free.typeId, isForAdvert = next == 1] {
        if (!isForAdvert) return claim(id);
        Shop::watchAdvert("ClickAD_YuanBao", "1", [id] { claim(id); });
    });
}
