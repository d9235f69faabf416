#pragma once

#include "services/activities/battle_passes.h"
#include "shell/windows/panel_helper.h"

// The activity hub's tab of a battle pass: a ladder of steps. What only its owners get is locked for others.
class BattlePassTab : public Window {
public:
    void Refresh(); // in place, when something has changed

protected:
    BattlePassTab(E_SubFunUnlockType pass, const char* thanks) : pass{pass}, thanks(thanks) {}
    void shown() override;

private:
    using Step = ZhangLing_UI::ZhangLing_ItemVo;

    Routine IECreateItem();
    void SetData(const Step& step, int index);
    void SetRefreshData(const Step& step, int index);
    void showHead() const;
    void showPlace(const Ui& row, const Step& step, int index) const;
    void claim(int step);

    ZhangLing_UI pass;
    const char* thanks; // what its owners have
};
