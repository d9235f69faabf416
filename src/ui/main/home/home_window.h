#pragma once

#include "core/events/events.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/panel_helper.h"
#include "ui/main/stages/chapter_map.h"

#include <string>

// The hub of the main scene: the stage map, the buttons of the game's functions, and the quick sweep. When it is made,
// it first celebrates all that the player has reached since the last visit.
class UI_BaseMainWindow : public Window {
public:
    static inline Handle<UI_BaseMainWindow> Instance; // none outside of the main scene

    void RefreshTips(); // which buttons are there, and their red dots
    void RefreshUI();   // the stage, the map and the sweep
    std::string GetOnlineTime() const;
    void HideTiaoZhanRedPoint() const { hide("Panel/TiaoZhanPrizeButton/Tips"); }
    void ToMapChapter(int gateID) { map().toChapterOf(gateID); }
    void SetTaskInfo() const;
    // The map shows chapters: it has no single stage to select.
    void SelectGateByGateId(int) {}
    void SelectSomeIndex(int, bool) {}

protected:
    void created() override;
    void shown() override;
    void hidden() override;
    void frame() override;
    void destroyed() override;

private:
    ChapterMap& map() const { return find<ChapterMap>("Panel/GateChoosePanel"); }
    void ShowChapterUnlock(const ChapterUnlockEvent&) {} // the map reads it from the player's record
    void ShowLateResult(const LateResultEvent&) { showDay(); }
    void showGate() const;
    void showDay(); // what a new day changes, or a late result
    void askOnlineTime();
    void countOnlineTime();

    // After the sign-in and after each fight, in this order.
    void AfterInit();
    void IamReady();
    void LevelUP();
    void UnlockFunc();
    void UnlockSkill();
    void FirstRecharge();

    void sweep();
    void fightSweep();
    void enableSweep(bool isEnabled);
    void checkSweep();

    float onlineTime = 0; // until the next second of the clock
    int totalSeconds = 0; // today in the game
    FrameCounter sweepCheck;
    int fightSweepNum = 1;
    int daysSignedIn = 0; // as the screen shows it
};

// The red dots and locks of its buttons and of the tab bar, as far as these are there: who closes over them calls it.
void refreshMainScreen();
