#pragma once

#include "services/battle_passes.h"
#include "shell/panel_helper.h"

// The activity hub's tab of a battle pass: a ladder of steps. What only its owners get is locked for others.
class BattlePassTab : public Window {
public:
    void Refresh(); // in place, when something has changed

protected:
    BattlePassTab(E_SubFunUnlockType pass, const char* thanks) : pass{pass}, thanks(thanks) {}
    void shown() override;

private:
    void showStep(const Ui& row, const ZhangLing_UI::ZhangLing_ItemVo& step, bool isFirst, bool isLast);
    void claim(int step);

    ZhangLing_UI pass;
    const char* thanks; // what its owners have
};
