#pragma once

#include "engine/widgets/ui.h"

// The story that a new player sees first. When it ends, or is skipped, the first stage begins.
class NoviceTimeLineController : public Ui {
public:
    void Init();
    void CloseFinish();

protected:
    void created() override;
    void frame() override;

private:
    void SkipTimeLine();
    void AfterClose() const;

    bool isPlaying = false;
    double CGEndTime = 0; // until the first battle is there
};
