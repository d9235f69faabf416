#pragma once

#include "engine/widgets/ui.h"

// The story that a new player sees first. When it ends, or is skipped, the first stage begins.
class NoviceTimeLineController : public Ui {
public:
    void Init();
    void PlayByIndex(int index); // there is one film, number 1
    void OpenSkipDialog() const;
    void CloseSkipDialog() const;
    void SkipTimeLine();
    void CloseFinish();
    void CloseAllTimeLine() { CloseFinish(); }
    void AfterClose() const;

protected:
    void created() override;
    void frame() override;

private:
    bool isPlaying = false;
    float _duration = 0;  // seconds until it counts as seen
    double CGEndTime = 0; // until the first battle is there
};
