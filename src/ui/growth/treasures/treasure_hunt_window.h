#pragma once

#include "services/growth/treasure_hunts.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/panel_helper.h"

// The treasure hunt: draws magic treasures from a pool that changes, or from the one that stays.
class UI_2026XunbaoWindow : public Window {
public:
    static void OpenPermanent();

    void Init();
    void SetSanJieTYpe(int type) { WindowType = type; } // the pool that the next fill opens

protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    bool isLimited() const { return WindowType == 1; }
    Treasurehunt_Vo pool(bool limited) const;
    void Close();
    void SetLimitData();
    void SetPermanentData();
    void fillPool(bool limited); // what both have
    void SwitchTab(int index);
    void showFreeDraw(bool limited) const;

    void press(int draws);
    void draw(int draws, bool isBought = false);
    void OpenBuyPanel(int missing, int draws);
    void buy(int draws);
    void OpenGailvPanel();

    // After the prizes, new treasures are celebrated, and then new stars.
    void UnlockFabao() const;
    void Shengxing() const;

    int WindowType = 1;                        // the pool that is open: 1 the limited one, 2 the other
    const sm_activity_time* edition = nullptr; // of the limited one, when it was shown
    FaBaoUnlock_UpSatr_Vo unlockupstarvo;
    FrameCounter clock;
};
