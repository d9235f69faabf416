#pragma once

#include "battle/stage/battle_screen.h"
#include "engine/vec.h"
#include "shell/windows/panel_helper.h"
#include "ui/battle/story/story_stage.h"

struct sm_plot;

// As the parameter of the window, it names the scene that begins when the window is shown.
struct DialogDataInfo {
    int sceneType = 0, gateId = 0, stageIndex = 0;
    std::string param;
    int noviceIndex = 0;
    BattleScreen::Action closeAC;
};
struct TaskDialogDataInfo : DialogDataInfo {}; // opens nothing

// A scene of the story, line by line: a tap completes the line that is being typed, the next one goes on. It can be
// left at any moment. The fight stands still meanwhile, so everything here runs in real time.
class UI_TaskDialogWindow : public ParameterWindow, public StoryDialog {
public:
    static inline Handle<UI_TaskDialogWindow> pInit;
    static UI_TaskDialogWindow* Instance() { return pInit.get(); }

    // Figures on the left and on the right. No scene puts any there yet: whoever speaks is drawn in the centre.
    Handle<CMPT_SpeakerAnimator> speaker_one, speaker_two;

    void Init(int gateId, int stageIndex, BattleScreen::Action closeAC) override;
    void Next(bool isClear);
    void ClickNext();
    void Close();
    // Moves and lights the figures at the sides for a line. False: the line is left to the figure in the centre.
    bool SetSpeakerShowType(const sm_plot& line, ETaskDialogPosType posType, const std::string& speakerName);

    void PlayerFinishEvent() { Next(false); }
    void PlayCloseAnim() { Close(); }
    void ShowOrHideText() { Close(); }
    void AutoClose() { close(); } // tells nobody
    void SetShowText(bool isShown) const { task_dialog->show("", isShown); }
    void CloseTitles() const { object().setActive(true); }

protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    Routine beginWhenShown(DialogDataInfo scene);
    const sm_plot* row(int number) const;
    void SetBlackBox(bool open) const;
    void SetBackgroundInfo(const sm_plot& line);
    Routine checkoutBackground();
    void SetSpeakerInfo(const sm_plot& line, ETaskDialogPosType posType);
    void showFigure(const sm_plot& line) const;

    CMPT_TaskDialog* task_dialog = nullptr;
    Handle<CMPT_BackgroundAnimator> background;
    Vec2 pos_point_left, pos_point_center, pos_point_right;
    int mGateId = 0, _stageIndex = 0, mCurNum = 0;
    BattleScreen::Action _closeAC;
    bool first = true, isKeyEvent = false, isClose = false, isPlaying = false;
};
