/*
 * Fills a list of purchasable goods and sends a purchase when a row's button is tapped. Opening
 * the window draws the rows through UpdateInfo and starts a countdown that repeats this while the
 * window runs. A purchase goes out by the offer's typeId, and its answer shows the rewards and
 * draws the rows again with the new counts. The window keeps no offers itself: each fill builds a
 * new view of the mall.
 */
#include "core/texts/time_texts.h"
#include "engine/clock.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "services/shop/yuanbao_mall.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"

namespace {

// Goods for yuanbao, each so many times a day.
class UI_YuanBaoShopWindow : public Window {
protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    void UpdateInfo();
    void SetItem(Widget& row, const YanBaoBuyItemActive_UI::rewardVo& offer);
    void buy(const YanBaoBuyItemActive_UI::rewardVo& offer);

    // Seconds until the next fill. A purchase redraws the rows without restarting it.
    float updateTime = 0;
};

}

COMPONENT(UI_YuanBaoShopWindow)

static constexpr float secondsBetweenLooks = 30;

void UI_YuanBaoShopWindow::created() {
    for (const char* way : {"Panel/CloseButton", "Panel/Image"}) onClick(way, [this] { close(); });
}

void UI_YuanBaoShopWindow::shown() {
    updateTime = secondsBetweenLooks;
    UpdateInfo();
}

void UI_YuanBaoShopWindow::frame() {
    updateTime -= Clock::gameDelta();
    // shown() also sets the countdown back to 30; without that the rows would be rebuilt in every
    // frame once it had run out.
    if (updateTime <= 0) shown();
}

void UI_YuanBaoShopWindow::UpdateInfo() {
    const YanBaoBuyItemActive_UI mall;
    const std::int64_t left = mall.refershTs() - UserProxy::GetCurrentUnixTimeStamp();
    text("Panel/shop/TimerText", "剩余:" + timeLeft(left, "hm"));
    rows("Panel/shop/ScrollView", mall.rewardList(), [this](Widget& row, const auto& offer) { SetItem(row, offer); });
}

void UI_YuanBaoShopWindow::SetItem(Widget& row, const YanBaoBuyItemActive_UI::rewardVo& offer) {
    const std::vector<ItemVo> goods = offer.reward();
    const bool isLeft = offer.curBuyNum() < offer.maxBuyNum();
    // A price of 0 reads as free and hides both currency icons below, whatever costType says.
    row.text("BuyButton/NumText", offer.costNum() ? std::to_string(offer.costNum()) : "免费");
    row.show("BuyButton/Gold", offer.costNum() && offer.costType() == int(EnumItemType::Gold));
    row.show("BuyButton/Cash", offer.costNum() && offer.costType() == int(EnumItemType::Cash));
    row.show("Tips", offer.isExsitRedTip());
    // Of several goods just the first is drawn and named. The check keeps an empty list from being
    // read at goods[0].
    if (!goods.empty()) showItem(row.find<Widget>("Item"), goods[0]);
    row.text("NameText", goods.empty() ? "" : goods[0].name());
    row.text("BuyNumText", "购买" + std::to_string(offer.curBuyNum()) + "/" + std::to_string(offer.maxBuyNum()));
    // With 2 of 3 bought the button shows; at 3 of 3 Yishouqing takes its place.
    row.show("BuyButton", isLeft);
    row.show("Yishouqing", !isLeft);
    // The handler holds its own copy of the offer, because the reference is no longer valid when
    // the tap comes.
    row.onClick("BuyButton", [this, offer] { buy(offer); });
}

void UI_YuanBaoShopWindow::buy(const YanBaoBuyItemActive_UI::rewardVo& offer) {
    ActiveProc::Instance().YanBaoBuyItemActive_DrawReward(
        offer.typeId, whileAlive([this](const std::vector<ItemVo>& items) {
            showRewards(items);
            UpdateInfo();
            if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
        }));
}
