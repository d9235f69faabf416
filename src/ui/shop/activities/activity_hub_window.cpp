#include "ui/shop/activities/activity_hub_window.h"

#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/activities/battle_pass_tab.h"

#include <algorithm>

COMPONENT(UI_AllActiveWindow)

using Fun = E_FunUnlockType;
using Sub = E_SubFunUnlockType;

struct UI_AllActiveWindow::Tab {
    Sub function;
    const char *button, *panel;
};

const UI_AllActiveWindow::Tab UI_AllActiveWindow::tabs[]{
    {Sub::AccumulateRecharge, "AccumulateRechargeButton", "AccumulateRecharge"},
    {Sub::Day7_Sign, "SignIn7DayButtoon", "SignIn7Day"},
    {Sub::Day7_Happy, "7DayButtoon", "7Day"},
    {Sub::DailyTask, "MissonButtoon", "Misson"},
    {Sub::LimitTsSale, "LimitedTimeShopButtoon", "LimitedTimeShop"},
    {Sub::ActivePoint_BattlePass, "WudaolichengButtoon", "Wudaolicheng"},
    {Sub::Tili_BattleBass, "XiuxingzhiluButtoon", "Xiuxingzhilu"},
    {Sub::Gate_BattleBass, "TongguanwendieButtoon", "Tongguanwendie"},
};

void UI_AllActiveWindow::Open(Fun function) {
    const std::vector<Sub> open = UserProxy::GetSubFunUnlockInfo(function, true);
    Sub first = Sub::DailyTask;
    if (function == Fun::Experience) first = Sub::Gate_BattleBass;
    if (function == Fun::Happy_7Day)
        first = std::ranges::count(open, Sub::Day7_Happy) ? Sub::Day7_Happy : Sub::LimitTsSale;
    PanelHelper::Instance().ShowPanel(
        "UI_AllActiveWindow", [=](Object& window) { window.get<UI_AllActiveWindow>()->Init(function, first); });
}

void UI_AllActiveWindow::created() {
    pInit = this;
    onClick("Panel/CloseButton", [this] { Close(); });
    for (const Tab& tab : tabs) onClick(std::string("Panel/Bottom/") + tab.button, [this, &tab] { open(tab); });
}

void UI_AllActiveWindow::Create(std::function<void()> callback) { later(0.5f, std::move(callback)); }

void UI_AllActiveWindow::Init(Fun type, Sub subtype) {
    if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->Jiandan();
    activeType = type;
    RefreshUI();
    SelectContent(subtype);
}

// Daily and weekly tasks share a tab.
static Sub tabOf(Sub function) { return function == Sub::WeekTask ? Sub::DailyTask : function; }

void UI_AllActiveWindow::RefreshUI() const {
    const std::vector<Sub> open = UserProxy::GetSubFunUnlockInfo(activeType, true);
    for (const Tab& tab : tabs)
        show(std::string("Panel/Bottom/") + tab.button, std::ranges::count(open, tab.function, tabOf));
    RefreshTips();
}

void UI_AllActiveWindow::RefreshTips() const {
    for (const Tab& tab : tabs) {
        const bool waits = UserProxy::isHasRedTip_SubFun(tab.function) ||
            (tab.function == Sub::DailyTask && UserProxy::isHasRedTip_SubFun(Sub::WeekTask));
        show(std::string("Panel/Bottom/") + tab.button + "/Tips", waits);
    }
}

void UI_AllActiveWindow::SelectContent(Sub subtype) const {
    for (const Tab& tab : tabs)
        if (tab.function == tabOf(subtype)) open(tab);
}

void UI_AllActiveWindow::open(const Tab& chosen) const {
    for (const Tab& tab : tabs) {
        const std::string button = std::string("Panel/Bottom/") + tab.button;
        find<Image>(button).drawn = &tab != &chosen;
        show(button + "/Active", &tab == &chosen);
        if (&tab != &chosen) hide(std::string("Panel/Content/") + tab.panel);
    }
    // Hidden and shown again, it fills itself and opens with its animation.
    hide(std::string("Panel/Content/") + chosen.panel);
    show(std::string("Panel/Content/") + chosen.panel);
}

void UI_AllActiveWindow::Refresh(Sub subtype) const {
    for (const Tab& tab : tabs)
        if (tab.function == subtype)
            if (auto* pass = find<Widget>(std::string("Panel/Content/") + tab.panel).object().get<BattlePassTab>())
                pass->Refresh();
}

void UI_AllActiveWindow::Close() {
    if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->Fuza();
    refreshMainScreen();
    close();
}
