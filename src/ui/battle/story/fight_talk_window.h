#pragma once

#include "shell/windows/panel_helper.h"

#include <deque>

// Somebody speaks while the fight goes on. Lines wait for each other; while the fight stands still, so do they.
class UI_PlotDialogWindow : public ParameterWindow {
public:
    static inline Handle<UI_PlotDialogWindow> pIns;
    static void ShowPlot(const std::string& icon, const std::string& name, const std::string& content);
    static void HidePlot();

    void Init() { pIns = this; }
    void Show(const std::string& icon, const std::string& name, const std::string& content);
    void Hide();

protected:
    void created() override { Init(); }

private:
    struct PlotInfo {
        std::string icon, name, content;
    };
    Routine UpdatePlot();

    std::deque<PlotInfo> plotInfos;
    RoutineRef pRoutine;
};
