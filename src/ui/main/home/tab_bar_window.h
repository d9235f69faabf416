#pragma once

#include "shell/windows/main_scene.h"
#include "shell/windows/panel_helper.h"

// The bar at the bottom of the main scene. Each of its tabs has a window of its own; one of them is open.
class UI_BottomTabWindow : public Window {
public:
    static inline Handle<UI_BottomTabWindow> Instance;

    // Opens a tab, also a locked one, at one of its pages.
    void TabClick(ETabEnum Tabindex, int index = 0);
    void OpenTab() { TabClick(MainScene::chooseTab); } // the one that was open last
    void Refresh() const;                              // locks and red dots

protected:
    void created() override;
    void shown() override { bTap = false; }

private:
    void open(ETabEnum tab);
    void OnButtonEnable(ETabEnum tab) const;

    bool bTap = false; // the last change of tabs came from code
    int WindowsIndex = 0;
};
