/*
 * Fills the shop's page and its month cards, and scrolls the page to a section on request. Init()
 * hands the work to one component per section after checking that the number of goods matches its
 * places. Open() switches to the shop's tab, shows the window and passes the section to
 * GotoShopIndex(), which waits a moment before NevigateItem() finds the section and Nevigate()
 * scrolls to it.
 */
#include "ui/shop/ui_shop_window.h"

#include "core/log_helper.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "services/shop_views.h"
#include "ui/main/ui_bottom_tab_window.h"
#include "ui/shop/shop_sections.h"

#include <algorithm>

COMPONENT(UI_ShopWindow)

static const std::string page = "Panel/ScrollView", content = page + "/Viewport/Content", cards = "Panel/MoonCardPanel",
                         pageTab = "Panel/TabPanel/UpgradeButton", cardTab = "Panel/TabPanel/MoonCardButton";

void UI_ShopWindow::Open(E_ShopIndex section) {
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->TabClick(ETabEnum::tabShop);
    PanelHelper::Instance().ShowPanel(
        "UI_ShopWindow", [section](Object& window) { window.get<UI_ShopWindow>()->GotoShopIndex(section); });
}

void UI_ShopWindow::created() {
    pInit = this;
    onClick(pageTab, [this] { chooseTab(false); });
    onClick(cardTab, [this] { chooseTab(true); });
    chooseTab(false);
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
    const bool hasPacks = !shop.ShopUIData_GateGiftList().empty(), hasArmament = !shop.ShopUIData_JunBeiList().empty();
    show(content + "/zhangjielibao", hasPacks);
    // An empty list hides either section, but just the armament is also logged as an error,
    // through the fill() below.
    show(content + "/sjunbei", hasArmament);
    if (hasPacks) find<UI_ShopZhangjielibao>(content + "/zhangjielibao").Init();
    fill<UI_ShopSjunbei>(*this, "/sjunbei", hasArmament, "S军备报错");
    // The numbers are the places these sections have. With 5 daily goods this one is logged and
    // skipped, and the following ones are still filled.
    fill<UI_ShopMeirishangdian>(*this, "/meirishangdian", shop.shopUIData_DailyList().size() == 6, "每日报错");
    fill<UI_ShopBujixiang>(*this, "/bujixiang", shop.bujiBoxList().size() == 2, "补给箱报错");
    fill<UI_ShopBaoshixiang>(*this, "/baoshixiang", shop.ShopBoxList().size() == 2, "baoshi箱报错");
    fill<UI_ShopZhuangBeixiang>(*this, "/zhuangBeiXiang", shop.EquipShopBoxList().size() == 2, "zhuangebi箱报错");
    fill<UI_ShopTongqian>(*this, "/tongqian", shop.goldList().size() == 3, "金币商城报错");
    fill<UI_ShopYuanbao>(*this, "/yuanbao", shop.cashList().size() == 6, "yuanbao商城报错");
    const auto monthCards = shop.monthCardList();
    // A wrong count leaves the function. Anything added after the cards would be skipped with
    // them.
    if (monthCards.size() != 2) return LogHelper::LogError("月卡商城报错");
    find<UI_ShopYueka>(cards + "/ziyuanyueka").SetData(monthCards[0]);
    find<UI_ShopYueka>(cards + "/tequanyueka").SetData(monthCards[1]);
}

void UI_ShopWindow::Refresh() {
    Init();
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->Refresh();
}

void UI_ShopWindow::GotoShopIndex(E_ShopIndex eIndex) {
    shopIdex = eIndex;
    // The sections are on the page, so the month cards have to give way first.
    chooseTab(false);
    // A second call within the 0.4 seconds starts no second timer. It has already replaced
    // shopIdex, so the waiting one goes to the newer section.
    if (!isWaitingFor("NevigateItem"))
        later(
            0.4f, [this] { NevigateItem(); }, "NevigateItem");
}

void UI_ShopWindow::NevigateItem() {
    const auto& sections = locate(content).children();
    // The enum value serves as the child's index: bujixiang is 3 and means the fourth child. The
    // enum must keep the order of the children; a value past the last child does nothing.
    const std::size_t place = std::size_t(shopIdex);
    if (place < sections.size()) Nevigate(*widgetOf(*sections[place]));
}

// The section comes to the middle, as far as the page goes.
void UI_ShopWindow::Nevigate(const Widget& item) const {
    const Widget& all = find<Widget>(content);
    const float view = find<Widget>(page + "/Viewport").height(), room = all.height() - view;
    // A page no taller than its viewport cannot scroll, and room is a divisor below.
    if (room <= 0) return;
    const float middle = item.localPosition().y + (0.5f - item.pivot().y) * item.height();
    // How far the page must move down from its top to bring the section's middle to the middle of
    // the view. For a page of 2000 with its pivot at the top, a view of 800 and a middle at -1000
    // this is 1000 - 400 = 600.
    const float fromTop = (1 - all.pivot().y) * all.height() - middle - view / 2;
    ScrollView& scroll = find<ScrollView>(page);
    // The scroll position is 1 at the top and 0 at the bottom: 600 of a room of 1200 gives 0.5.
    // The clamp holds the first and last sections at the ends of the page.
    scroll.glideTo({scroll.position().x, std::clamp(1 - fromTop / room, 0.f, 1.f)}, 0.5f);
}
