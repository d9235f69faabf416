#include "core/texts/time_texts.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/pieces.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/store/shop_sections.h"

namespace {

// Stamina for yuanbao, or for an advert with a pause after it. Both so many times a day.
class UI_BuyTiliWindow : public Window {
protected:
    void created() override;
    void shown() override { Init(); }
    void frame() override;

private:
    void Init();
    void SetData() {}
    void showPause() const;
    void buy();
    void watch();
    void send(int type);

    FrameCounter clock;
};

}

COMPONENT(UI_BuyTiliWindow)

void UI_BuyTiliWindow::created() {
    for (const char* way : {"Panel", "Panel/CloseButton"})
        onClick(way, [this] {
            if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
            close();
        });
    onClick("Panel/BuyButton", [this] { buy(); });
    onClick("Panel/MianfeiButton", [this] { watch(); });
}

void UI_BuyTiliWindow::Init() {
    const BuyTiliVo offer;
    text("Panel/BuyNumText", "剩余" + std::to_string(offer.tili_buy_RemainNum()) + "次");
    text("Panel/FreeNumText", "剩余" + std::to_string(offer.tili_guanggao_RemainNum()) + "次");
    text("Panel/tili1/Text", "X" + std::to_string(offer.tili_guanggao()));
    text("Panel/tili2/Text", "X" + std::to_string(offer.tili_buy()));
    text("Panel/BuyButton/Price", offer.tili_buy_cost());
    showPause();
}

void UI_BuyTiliWindow::frame() {
    if (clock.isDue()) showPause();
}

void UI_BuyTiliWindow::showPause() const {
    const BuyTiliVo offer;
    const bool canWatch = offer.buyType() == 2;
    const std::int64_t left = offer.guangGao_downTs() - UserProxy::GetCurrentUnixTimeStamp();
    show("Panel/MianfeiButton", canWatch);
    show("Panel/TimerText", !canWatch);
    if (!canWatch) text("Panel/TimerText", "剩余:" + minutesAndSeconds(left));
}

void UI_BuyTiliWindow::buy() {
    const BuyTiliVo offer;
    if (offer.tili_buy_RemainNum() < 1) return UI_TipsWindow::InitFloatDialog("购买次数用完");
    if (UserProxy::player.baseInfo.cash < offer.tili_buy_cost()) return UI_TipsWindow::InitFloatDialog("元宝不足");
    send(0);
}

void UI_BuyTiliWindow::watch() {
    if (BuyTiliVo().tili_guanggao_RemainNum() < 1) return UI_TipsWindow::InitFloatDialog("购买次数用完");
    Shop::watchAdvert("ClickAD_Tili", "1", whileAlive([this] { send(1); }));
}

void UI_BuyTiliWindow::send(int type) {
    ShopProxy::Instance().BuyTili(type, whileAlive([this](const ItemVo&) {
        UI_TipsWindow::InitFloatDialog("购买成功");
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->GetTiliEffect();
        Init();
    }));
}
