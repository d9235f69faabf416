#pragma once

#include "shell/windows/panel_helper.h"

// The flip-card event: the board, its tasks and its shop.
class UI_VededivirorizWindow : public Window {
public:
    static inline Handle<UI_VededivirorizWindow> pInit;

    void RefreshTips() const;
    void askForTasks(); // a turned card counts for them, but its answer does not bring them
    void Close();

protected:
    void created() override;
    void shown() override;

private:
    void choose(int tab) const;
};
