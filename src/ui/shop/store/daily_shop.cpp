// The shop's section with the offers of the day.

#include "core/log_helper.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/common/not_enough_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/store/shop_sections.h"
#include "ui/shop/store/shop_window.h"

#include <utility>

COMPONENT(UI_ShopMeirishangdian)

static constexpr Color affordable{183, 144, 86}, tooDear{255, 0, 0};
static constexpr const char* buyPanel = "Panel/BuyItemPanel";

static std::int64_t now() { return UserProxy::GetCurrentUnixTimeStamp(); }

static std::string placeOf(std::size_t number) { return "Item" + std::to_string(number); }
static bool hasPrice(const ShopUIData_Daily& offer) {
    return offer.costType() == EnumShopCost::Gold || offer.costType() == EnumShopCost::Cash;
}

// What the purse lacks for an offer, as an item the dialog can take. A price of 500 with 320 in
// hand gives a count of 180; zero or less means it can be paid. Anything but Gold is measured in
// cash.
static ItemVo missingFor(const ShopUIData_Daily& offer) {
    const Info_UserBase& purse = UserProxy::player.baseInfo;
    if (offer.costType() == EnumShopCost::Gold) return {int(EnumItemType::Gold), offer.costNum() - purse.gold};
    return {int(EnumItemType::Cash), offer.costNum() - purse.cash};
}

// A place is bound once, and asks at the tap what stands there: binding anew would forget the tap before.
void UI_ShopMeirishangdian::Init() {
    // The exchange returns the old value, so the loop runs on the first call only. The flag also
    // tells frame that the section has been filled.
    if (!std::exchange(initOver, true))
        for (std::size_t i = 0; has(placeOf(i)); ++i)
            onClick(placeOf(i) + "/ClickImage", [this, i] {
                // The offers are read again at the tap, so the handler stays right when the list
                // changes. A place beyond the end of the list does nothing.
                if (const auto offers = ShopUIData().shopUIData_DailyList(); i < offers.size()) take(offers[i]);
            });
    Refresh();
}

// Redraws without touching the tap handlers, which is why it can run as often as needed after Init
// has bound them.
void UI_ShopMeirishangdian::Refresh() const {
    std::size_t number = 0;
    for (const ShopUIData_Daily& offer : ShopUIData().shopUIData_DailyList())
        SetMeirishangdian(placeOf(number++), offer);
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
    // Puts back what showFree may have changed for an earlier offer in this place, before the cost
    // type is looked at.
    show(place + "/ClickImage");
    hide(place + "/Tips");
    // Free offers leave here, so the lines below set size and colour only for the others.
    if (offer.costType() == EnumShopCost::Free) return showFree(place, offer);
    // An unknown cost type is logged and its price left blank; the rest of the place is still
    // drawn.
    if (!hasPrice(offer)) LogHelper::LogError("costtype错误");
    Text& price = find<Text>(place + "/Price/Num");
    price.set(hasPrice(offer) ? "X" + std::to_string(offer.costNum()) : "");
    price.style.size = 41;
    // Red as soon as a single coin is missing; an exact match counts as affordable.
    price.style.color = missingFor(offer).count > 0 ? tooDear : affordable;
}

// Draws the three stages of a free offer: next is 0 when it is free at once, 1 when it costs an
// advert, and otherwise the time at which it opens again. Both the full redraw and the clock come
// through here, so the two cannot disagree.
void UI_ShopMeirishangdian::showFree(const std::string& place, const ShopUIData_Daily& offer) const {
    const std::int64_t next = offer.freeBuyType();
    const bool waits = next > 1;
    Text& price = find<Text>(place + "/Price/Num");
    price.set(waits ? "剩余:" + timeLeft(next - now(), "ms") : next == 1 ? "广告免费" : "免费");
    price.style.size = waits ? 28 : 41;
    price.style.color = white;
    show(place + "/Tips", offer.isCanBuy() && !waits);
    // Hidden only while an offer that can still be had is waiting. A sold-out one stays open to
    // taps, so that take can say so.
    show(place + "/ClickImage", !offer.isCanBuy() || !waits);
}

// Fills the purchase panel, which belongs to the shop window and not to this section; hence the
// lookups through pInit and the early return without a window.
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
    // The offer is copied, as the one passed in does not outlive the tap that opened the panel.
    // Binding at each opening makes the shared button buy the offer shown now.
    shop.onClick(panel + "BuyButton", [offer] {
        ShopProxy::Instance().BuyGift(EnumShopGift::Daily_Shop, offer.typeId, 0, [](const std::vector<ItemVo>& items) {
            showRewards(items);
            // Checked again because the window may have closed before the answer comes.
            if (UI_ShopWindow::pInit) UI_ShopWindow::pInit->hide(buyPanel);
            Shop::refresh();
        });
    });
    shop.show(buyPanel);
}

// Collects a free offer, straight away or after an advert. It plays the yuanbao effect instead of
// listing the rewards, and passes over the effect when the top bar is not there.
static void claim(int typeId) {
    ShopProxy::Instance().BuyGift(EnumShopGift::Daily_Shop, typeId, 0, [](const std::vector<ItemVo>&) {
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->GetYuanbaoEffect();
        Shop::refresh();
    });
}

// Decides what a tap does from the offer's present state. Sold out is tested first, so neither a
// price nor a free stage matters after that.
void UI_ShopMeirishangdian::take(const ShopUIData_Daily& offer) const {
    if (!offer.isCanBuy()) return UI_TipsWindow::InitFloatDialog("该商品已购完");
    if (hasPrice(offer)) {
        const ItemVo missing = missingFor(offer);
        // Something missing leads to the dialog with that very amount; otherwise the panel opens,
        // and nothing is bought until its button is pressed.
        return missing.count > 0 ? UI_RequiresItemDialogWindow::Open(missing) : OpenBuyEquipPanel(offer);
    }
    if (offer.costType() != EnumShopCost::Free) return;
    if (offer.freeBuyType() == 0) return claim(offer.typeId);
    // A larger value is a time still to come, and the tap then does nothing.
    if (offer.freeBuyType() == 1) Shop::watchAdvert("ClickAD_YuanBao", "1", [id = offer.typeId] { claim(id); });
}

void UI_ShopMeirishangdian::frame() {
    // Until Init has run once, the clock draws nothing.
    if (clock.isDue() && initOver) showClock();
}

// When the offers change, and when what is free can be had again.
void UI_ShopMeirishangdian::showClock() const {
    text("TimerText", "剩余:" + timeLeft(ShopProxy::GetDailyShopDownTs() - now(), "hms"));
    const auto offers = ShopUIData().shopUIData_DailyList();
    // Goes over each free offer wherever it stands, and stops at the end of the offers or of the
    // places, whichever comes first. Priced offers are left as Refresh drew them.
    for (std::size_t i = 0; i < offers.size() && has(placeOf(i)); ++i)
        if (offers[i].costType() == EnumShopCost::Free) showFree(placeOf(i), offers[i]);
}
