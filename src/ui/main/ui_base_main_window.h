#pragma once

#include "shell/panel_helper.h"
#include "ui/main/chapter_map.h"

#include <string>

// The hub of the main scene: the stage map, the buttons of the game's functions, and the quick sweep. When it is made,
// it first celebrates all that the player has reached since the last visit.
class UI_BaseMainWindow : public Window {
public:
    static inline Handle<UI_BaseMainWindow> Instance; // none outside of the main scene

    void RefreshTips(); // which buttons are there, and their red dots
    void RefreshUI();   // the map and the sweep
    std::string GetOnlineTime() const;
    void HideTiaoZhanRedPoint() const { hide("Panel/TiaoZhanPrizeButton/Tips"); }
    void ToMapChapter(int gateID) { find<ChapterMap>("Panel/GateChoosePanel").toChapterOf(gateID); }

protected:
    void created() override;
    void shown() override;
    void frame() override;
    void destroyed() override;

private:
    void showGate() const;
    void SetTaskInfo() const;
    void askOnlineTime();
    void countOnlineTime();

    void IamReady();
    void goOn();

    void sweep();
    void fightSweep();
    void enableSweep(bool isEnabled);
    void checkSweep();

    float onlineTime = 0; // until the next second of the clock
    int totalSeconds = 0; // today in the game
    int seed = 0;         // frames since the sweep was looked at
    int fightSweepNum = 1;
};
