#include "ui/shop/store/shop_window.h"

#include "core/log_helper.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "services/shop/shop_views.h"
#include "ui/common/scroll_to_middle.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/store/shop_sections.h"

COMPONENT(UI_ShopWindow)

static const std::string page = "Panel/ScrollView", content = page + "/Viewport/Content", cards = "Panel/MoonCardPanel",
                         pageTab = "Panel/TabPanel/UpgradeButton", cardTab = "Panel/TabPanel/MoonCardButton",
                         oddsPanel = "Panel/GailvPanel";

void UI_ShopWindow::Open(E_ShopIndex section) {
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->TabClick(ETabEnum::tabShop);
    PanelHelper::Instance().ShowPanel(
        "UI_ShopWindow", [section](Object& window) { window.get<UI_ShopWindow>()->GotoShopIndex(section); });
}

void UI_ShopWindow::created() {
    pInit = this;
    onClick(pageTab, [this] { OnTabUpgradeClick(); });
    onClick(cardTab, [this] { OnTabMoonCardClick(); });
    for (const char* way : {"/CloseButton", "/ClickImage"}) onClick(oddsPanel + way, [this] { hide(oddsPanel); });
    chooseTab(false);
}

void UI_ShopWindow::shown() {
    LogHelper::Log("onedable");
    Init();
}

void UI_ShopWindow::chooseTab(bool isMoonCard) const {
    show(pageTab + "/Active", !isMoonCard);
    show(cardTab + "/Active", isMoonCard);
    show(page, !isMoonCard);
    show(cards, isMoonCard);
}

// A section with other goods than it has room for keeps what it shows.
template<class Section> static void fill(const Ui& shop, const std::string& place, bool fits, const char* fault) {
    if (!fits) return LogHelper::LogError(fault);
    shop.find<Section>(content + place).Init();
}

void UI_ShopWindow::Init() {
    const ShopUIData shop;
    const std::size_t offers = shop.shopUIData_DailyList().size(), packs = shop.ShopUIData_GateGiftList().size(),
                      pools = shop.ShopUIData_JunBeiList().size(), supplies = shop.bujiBoxList().size();
    for (const std::size_t size : {offers, packs, pools, supplies}) LogHelper::Log(std::to_string(size));
    fill<UI_ShopMeirishangdian>(*this, "/meirishangdian", offers == 6, "每日报错");
    show(content + "/zhangjielibao", packs > 0);
    if (packs > 0) find<UI_ShopZhangjielibao>(content + "/zhangjielibao").Init();
    fill<UI_ShopSjunbei>(*this, "/sjunbei", pools > 0, "S军备报错");
    fill<UI_ShopBujixiang>(*this, "/bujixiang", supplies == 2, "补给箱报错");
    fill<UI_ShopBaoshixiang>(*this, "/baoshixiang", shop.ShopBoxList().size() == 2, "baoshi箱报错");
    fill<UI_ShopZhuangBeixiang>(*this, "/zhuangBeiXiang", shop.EquipShopBoxList().size() == 2, "zhuangebi箱报错");
    fill<UI_ShopTongqian>(*this, "/tongqian", shop.goldList().size() == 3, "金币商城报错");
    fill<UI_ShopYuanbao>(*this, "/yuanbao", shop.cashList().size() == 6, "yuanbao商城报错");
    if (shop.monthCardList().size() != 2) return LogHelper::LogError("月卡商城报错");
    find<UI_ShopZiyuanyueka>(cards + "/ziyuanyueka").Refresh();
    find<UI_ShopTequanyueka>(cards + "/tequanyueka").Refresh();
}

void UI_ShopWindow::Refresh() {
    Init();
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->Refresh();
}

void UI_ShopWindow::GotoShopIndex(E_ShopIndex eIndex) {
    shopIdex = eIndex;
    chooseTab(false);
    if (!isWaitingFor("NevigateItem"))
        later(
            0.4f, [this] { NevigateItem(); }, "NevigateItem");
}

void UI_ShopWindow::NevigateItem() {
    const auto& sections = locate(content).children();
    const std::size_t place = std::size_t(shopIdex);
    if (place < sections.size()) Nevigate(*widgetOf(*sections[place]), false);
}

void UI_ShopWindow::Nevigate(const Widget& item, bool rightnow) const {
    LogHelper::Log(item.object().name);
    ::Nevigate(find<ScrollView>(page), item.object(), rightnow ? 0 : 0.5f);
}

Vec2 UI_ShopWindow::ConvertLocalPosToWorldPos(const Widget& target) { return target.placing()(target.box().center()); }

void UI_ShopWindow::OpenGailvPanel(const std::string& odds) const {
    text(oddsPanel + "/Content", odds);
    show(oddsPanel);
}
