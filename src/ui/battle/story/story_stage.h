// What stands on the stage of a story scene: the box with the words, the speakers' figures and the background.
#pragma once

#include "config/enums.h"
#include "engine/widgets/ui.h"

#include <functional>
#include <string>

enum class ETaskDialogShowType { Default, Balck, Hide, GradualShow, GradualHide, Die };

// The box: it types a line in real time, under the name of who speaks.
class CMPT_TaskDialog : public Ui {
public:
    // `printTime`: seconds a character; up to 0.01 the line comes at once.
    void SetContentText(const std::string& words, ETaskDialogPosType posType, float printTime);
    bool PrintAll(); // whether the line was complete already
    void SetSpeakerName(const std::string& name) const;
    std::string GetSpeakerName() const;
    void CleanContent() const { text("content", ""); }
    void SetDialogShakeLevel(int) const {}

private:
    Routine DelayTimeRun(double seconds, std::function<void()> action);
    void Printing();

    std::u16string _dialogue;
    std::size_t _nowCount = 0; // units shown so far; one more than all when the line is complete
    float _printTime = 0.1f;
    double _oldPrintTime = 0; // when the line began
    bool isNameRight = false;
};

// A figure that stays on its side of the stage from line to line.
class CMPT_SpeakerAnimator : public Ui {
public:
    std::string speakerName;

    void PlayAnim(std::string_view state) const;
    void SetShowStaus(ETaskDialogShowType showType) const;
    void SetPosType(ETaskDialogPosType) const {}
};

class CMPT_BackgroundAnimator : public Ui {
public:
    void PlayAnim(std::string_view state) const;
};
