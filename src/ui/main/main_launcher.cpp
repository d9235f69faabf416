#include "battle/world/shared_data.h"
#include "engine/widgets/template.h"
#include "shell/level_manager.h"
#include "shell/ui_loading_window.h"
#include "ui/main/ui_bottom_tab_window.h"

// Opens the windows of the main scene: the bars, the tab that was open last, and what the scene before wanted to show.
class MainLauncher : public Ui {
    void started() override {
        BattleSharedData::bBattle = false;
        PanelHelper& windows = PanelHelper::Instance();
        windows.LoadPanel("UI_EquipmentNewWindow"); // so that its tab opens at once
        windows.ShowPanel("UI_TopMessageWindow");
        windows.ShowPanel("UI_BottomTabWindow", [](Object& window) { window.get<UI_BottomTabWindow>()->OpenTab(); });
        const std::string next = std::exchange(LevelManager::pInit->mWindowName, {});
        if (!next.empty()) windows.ShowPanel(next);
        // With a main screen, that one knows when all is ready.
        if (!Templates::exists("UI_BaseMainWindow") && UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    }
};
COMPONENT(MainLauncher)
