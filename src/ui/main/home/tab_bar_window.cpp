/*
 * Switches between the windows of the main scene, driven by one table that ties each tab to its
 * button, window and function. Clicks and TabClick() meet in open(), which records the choice in
 * MainScene, marks the button, shows the tab's window and closes the others. Since the choice
 * lives in MainScene and not in the bar, OpenTab() can return to it later. Refresh() sets locks
 * and red dots, and runs at each change of tabs too.
 */
#include "ui/main/home/tab_bar_window.h"

#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/windows/click.h"

COMPONENT(UI_BottomTabWindow)

struct Tab {
    ETabEnum tab;
    const char *button, *window;
    E_FunUnlockType function; // that opens it, and whose red dot it shows
    // If false, the function is never asked for a lock and serves at most for the red dot.
    bool isLockable;
};

static constexpr Tab tabs[]{
    {ETabEnum::tabShop, "ShopButton", "UI_ShopWindow", E_FunUnlockType::Shop, true},
    {ETabEnum::tapEquip, "EquipButton", "UI_EquipmentNewWindow", E_FunUnlockType::Equip, true},
    {ETabEnum::tapGate, "GateButton", "UI_BaseMainWindow", E_FunUnlockType::None, false},
    {ETabEnum::tapChallenge, "TiaozhanButton", "UI_ChallengeWindow", E_FunUnlockType::Challange, true},
    {ETabEnum::tapQiling, "QilingButton", "UI_EvolveWindow", E_FunUnlockType::Qiling, true},
    {ETabEnum::tapFabao, "FabaoButton", "UI_2026FabaoWindow", E_FunUnlockType::FaBao, false},
};

// With the child "/Lock" the shop gives "Panel/BottomPanel/Buttons/ShopButton/Lock".
static std::string pathOf(const Tab& tab, const char* child = "") {
    return std::string("Panel/BottomPanel/Buttons/") + tab.button + child;
}

void UI_BottomTabWindow::created() {
    Instance = this;
    for (const Tab& tab : tabs) onClick(pathOf(tab), [this, which = tab.tab] { open(which); });
}

void UI_BottomTabWindow::TabClick(ETabEnum Tabindex, int index) {
    // Set before open(), which reads it to keep the challenge that the caller has put into
    // MainScene::subWindow.
    bTap = true;
    WindowsIndex = index;
    // A value outside this range leads to the stage map.
    const bool isKnown = Tabindex >= ETabEnum::tabShop && Tabindex <= ETabEnum::tapFabao;
    open(isKnown ? Tabindex : ETabEnum::tapGate);
}

void UI_BottomTabWindow::open(ETabEnum tab) {
    // Who opens the challenges from code has said which of them.
    if (tab != ETabEnum::tapFabao && !(tab == ETabEnum::tapChallenge && bTap))
        MainScene::subWindow = eChallengeSubWindow::None;
    MainScene::chooseTab = tab;
    OnButtonEnable(tab);
    PanelHelper& windows = PanelHelper::Instance();
    for (const Tab& other : tabs)
        if (other.tab == tab) windows.ShowPanel(other.window, {}, WindowsIndex);
    // Closes all others, whichever was open, so that the previous tab need not be known.
    for (const Tab& other : tabs)
        if (other.tab != tab) windows.ClosePanel(other.window);
    // It belongs to no tab in the table, so the loop above does not reach it.
    windows.ClosePanel("UI_EquipmentComposeWindow");
}

void UI_BottomTabWindow::OnButtonEnable(ETabEnum chosen) const {
    // Must come first: it sets the red dots anew and would bring back the one hidden below.
    Refresh();
    for (const Tab& tab : tabs) {
        const bool isChosen = tab.tab == chosen;
        // Only the button's own image goes: the object must stay visible, since ActiveImage is its
        // child.
        find<Image>(pathOf(tab)).drawn = !isChosen;
        show(pathOf(tab, "/ActiveImage"), isChosen);
        if (isChosen && (chosen == ETabEnum::tapChallenge || chosen == ETabEnum::tapFabao)) hide(pathOf(tab, "/Tips"));
    }
}

static bool isOpen(const Tab& tab) { return !tab.isLockable || UserProxy::isUnlock_FunType(tab.function); }

static bool wantsAttention(const Tab& tab) {
    if (tab.tab == ETabEnum::tapGate) return false;
    if (tab.tab == ETabEnum::tapQiling)
        return FightProxy::isHasRedTip_Qiling() || UserProxy::Instance().isQilingRedTip_Fashushu_FengYin();
    return UserProxy::isHasRedTip_Fun(tab.function);
}

void UI_BottomTabWindow::Refresh() const {
    for (const Tab& tab : tabs) {
        const bool isUnlocked = isOpen(tab);
        EventTriggerListener::Get(find<Widget>(pathOf(tab)).object(), 0.5f).setInteractable(isUnlocked);
        show(pathOf(tab, "/Lock"), !isUnlocked);
        // A locked tab shows no red dot, whatever its function reports.
        show(pathOf(tab, "/Tips"), isUnlocked && wantsAttention(tab));
    }
}
