#include "ui/growth/treasures/exchange_window.h"

#include "config/rows/items.h"
#include "core/log_helper.h"
#include "player/proxies/user_proxy.h"
#include "services/shop/shop_proxy.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/celebrations.h"
#include "ui/main/home/top_bar_window.h"

COMPONENT(UI_2026ExchangeWindow)

static const std::string goldPanel = "Panel/GoldPanel", cashPanel = "Panel/CashPanel";

void UI_2026ExchangeWindow::Open(Page page, std::function<void()> closed) {
    PanelHelper::Instance().ShowPanel(
        "UI_2026ExchangeWindow", [=](Object& window) { window.get<UI_2026ExchangeWindow>()->Init(page, closed); },
        int(page));
}

void UI_2026ExchangeWindow::created() {
    for (const std::string& way :
        {std::string("Panel/ClickImage"), goldPanel + "/CloseButton", cashPanel + "/CloseButton"})
        onClick(way, [this] { Close(); });
}

// The bar at the top opens it with the page alone.
void UI_2026ExchangeWindow::BaseRefresh() {
    const int* page = std::any_cast<int>(&GetParameter());
    Init(page ? *page : int(Gold), {});
}

void UI_2026ExchangeWindow::Init(int type, std::function<void()> callback) {
    WindowType = type;
    GCallback = std::move(callback);
    Refresh(type);
}

void UI_2026ExchangeWindow::Refresh(int type) {
    if (type != Gold && type != Yuanbao) return LogHelper::LogError("类型错误 " + std::to_string(type));
    show(goldPanel, type == Gold);
    show(cashPanel, type == Yuanbao);
    type == Gold ? SetGold() : SetYuanbao();
}

void UI_2026ExchangeWindow::SetGold() {
    const std::vector<GoldExchangeVo> offers = ShopProxy::GetGoldExchangeVos();
    for (std::size_t i = 0; i < 3; ++i) {
        const std::string place = goldPanel + "/Box" + std::to_string(i);
        const sm_gold_exchange* row = i < offers.size() ? offers[i].Mo() : nullptr;
        show(place, row);
        if (!row) continue;
        text(place + "/Title", row->desc);
        text(place + "/Num", "X" + std::to_string(row->gold));
        text(place + "/BuyButton/Price/Num", row->cash);
        IconManager::Instance().SetIcon(find<Image>(place + "/Icon"), IconPrefixConst::ItemIcon, row->icon);
        onClick(place + "/BuyButton", [this, gold = row->gold, cash = row->cash] {
            if (UserProxy::player.baseInfo.cash < cash) return Refresh(Yuanbao);
            ShopProxy::Instance().gold_exchange(gold, whileAlive([this](const ItemVo& bought) {
                showRewards({bought});
                Refresh(WindowType);
                if (const auto bar = UI_TopMessageWindow::Instance) bar->GetGoldEffect();
                if (GCallback && !object().visible()) GCallback(); // whoever opened it has not seen the gold yet
            }));
        });
    }
}

void UI_2026ExchangeWindow::SetYuanbao() {
    const std::vector<ShopUIData_Cash> packs = ShopUIData().cashList();
    for (std::size_t i = 0; i < 6; ++i) {
        const std::string place = cashPanel + "/Item" + std::to_string(i);
        show(place, i < packs.size());
        if (i >= packs.size()) continue;
        const int bought = packs[i].rechargeNum();
        text(place + "/NameText", packs[i].desc());
        text(place + "/Num", "X" + std::to_string(packs[i].prizeList().count));
        show(place + "/zhekou", bought < 2);
        text(place + "/zhekou/Text", bought == 0 ? "首单双倍" : "赠送40%");
        IconManager::Instance().SetIcon(find<Image>(place + "/Icon"), IconPrefixConst::ItemIcon, packs[i].icon());
    }
}

void UI_2026ExchangeWindow::Close() {
    close();
    if (const auto next = GCallback) next();
}
