/*
 * Shows speech during a fight, one queued line at a time. The stage gets ShowPlot through
 * showSpeech, set during static initialisation. ShowPlot makes sure there is a window, and Show
 * queues the line and starts UpdatePlot if it is idle. The routine hides the panel once the queue
 * is empty.
 */
#include "battle/stage/battle_screen.h"
#include "core/utf16.h"
#include "engine/widgets/graphic.h"
#include "shell/icon_manager.h"
#include "shell/panel_helper.h"

#include <deque>

// Somebody speaks while the fight goes on. Lines wait for each other; while the fight stands still, so do they.
class UI_PlotDialogWindow : public ParameterWindow {
public:
    static inline Handle<UI_PlotDialogWindow> pIns;
    static void ShowPlot(const std::string& icon, const std::string& name, const std::string& content);

    void Show(const std::string& icon, const std::string& name, const std::string& content);
    void Hide();

protected:
    void created() override { pIns = this; }

private:
    struct PlotInfo {
        std::string icon, name, content;
    };
    Routine UpdatePlot();

    std::deque<PlotInfo> plotInfos;
    RoutineRef pRoutine;
};
COMPONENT(UI_PlotDialogWindow)

[[maybe_unused]] static const bool isKnownToTheStage = [] {
    showSpeech = UI_PlotDialogWindow::ShowPlot;
    return true;
}();

void UI_PlotDialogWindow::ShowPlot(const std::string& icon, const std::string& name, const std::string& content) {
    if (!pIns) PanelHelper::Instance().ShowPanel("UI_PlotDialogWindow");
    if (pIns) pIns->Show(icon, name, content);
}

void UI_PlotDialogWindow::Show(const std::string& icon, const std::string& name, const std::string& content) {
    plotInfos.push_back({icon, name, content});
    // The running routine looks at the queue again after each line and will find this one; a
    // second routine would type into the same text.
    if (pRoutine.running()) return;
    show("Panel");
    pRoutine = run(UpdatePlot());
}

void UI_PlotDialogWindow::Hide() {
    plotInfos.clear();
    pRoutine.stop();
    hide("Panel");
}

Routine UI_PlotDialogWindow::UpdatePlot() {
    while (!plotInfos.empty()) {
        // The line is moved into the coroutine's own frame, so it outlasts the waits below
        // whatever Show appends to the queue meanwhile.
        const PlotInfo line = std::move(plotInfos.front());
        plotInfos.pop_front();
        IconManager::Instance().SetIcon(find<Image>("Panel/Icon"), IconPrefixConst::RoleIcon, line.icon);
        text("Panel/Name", line.name);
        const std::u16string content = toUtf16(line.content);
        for (std::size_t typed = 1; typed <= content.size(); ++typed) {
            text("Panel/Content", firstUnits(content, typed));
            co_await seconds(0.02);
        }
        // The pause follows the last character's wait, so 50 characters stay for at least 3 s in
        // all.
        co_await seconds(2);
    }
    hide("Panel");
}
