#include "battle/world/shared_data.h"
#include "shell/dialogs/loading_window.h"
#include "shell/windows/level_manager.h"
#include "ui/common/celebrations.h"
#include "ui/growth/heroes/evolve_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/activities/activity_hub_window.h"

namespace {

// Opens the windows of the main scene: the bars, the tab that was open last, and what the scene before wanted to show.
// The loading screen stays until the tab's window is ready.
class MainLauncher : public Ui {
public:
    // Each leads on to the next. Nothing begins this chain: the main screen has one of its own.
    static void LevelUP() { Celebrations::level(UnlockFunc); }
    static void UnlockFunc() { Celebrations::functions(UnlockSkill); }
    static void UnlockSkill() {
        Celebrations::skills([] {});
    }

private:
    void started() override {
        BattleSharedData::bBattle = false;
        PanelHelper& windows = PanelHelper::Instance();
        windows.LoadPanel("UI_EquipmentNewWindow"); // so that its tab opens at once
        windows.ShowPanel("UI_EvolveWindow");       // its path is long: it is made now
        UI_EvolveWindow::pInit->Create([&windows] { windows.ClosePanel("UI_EvolveWindow"); });
        windows.ShowPanel("UI_AllActiveWindow"); // so are its tabs
        UI_AllActiveWindow::pInit->Create([&windows] { windows.ClosePanel("UI_AllActiveWindow"); });
        windows.ShowPanel("UI_TopMessageWindow");
        windows.ShowPanel("UI_BottomTabWindow", [](Object& window) { window.get<UI_BottomTabWindow>()->OpenTab(); });
        const std::string next = std::exchange(LevelManager::pInit->mWindowName, {});
        if (!next.empty()) windows.ShowPanel(next);
        // The stage map takes its time and tells when it is ready; all other tabs are there at once.
        const bool isThere = MainScene::chooseTab != ETabEnum::tapGate;
        if (isThere && UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    }
};
COMPONENT(MainLauncher)

}
