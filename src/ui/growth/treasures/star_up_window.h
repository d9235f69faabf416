#pragma once

#include "player/records/info_store.h"
#include "shell/windows/panel_helper.h"

#include <deque>

// Celebrates the stars that treasures have gained, one after the other; each tap leads to the next.
class UI_2026ShengxingWindow : public Window {
public:
    void Init(const Ins_FaBao& record);
    void AfterShow() const { show("Panel/ClickImage"); } // for an entrance that takes no taps until it is over

protected:
    void created() override;

private:
    void Show(const Ins_FaBao& record);
    void Close();

    std::deque<Ins_FaBao> FabaoLst; // those that wait
    bool bShow = false;
};
