/*
 * Speech lines are queued here and typed out one after another by a single coroutine. ShowPlot
 * opens the window when there is no instance and passes the line to Show, which starts UpdatePlot
 * unless it is already running. The routine drains the queue and hides the panel at the end, while
 * Hide empties the queue and stops the routine midway.
 */
#include "ui/battle/story/fight_talk_window.h"

#include "battle/stage/battle_screen.h"
#include "core/texts/utf16.h"
#include "engine/clock.h"
#include "engine/widgets/graphic.h"
#include "shell/resources/icon_manager.h"

COMPONENT(UI_PlotDialogWindow)

[[maybe_unused]] static const bool isKnownToTheStage = [] {
    showSpeech = UI_PlotDialogWindow::ShowPlot;
    return true;
}();

void UI_PlotDialogWindow::ShowPlot(const std::string& icon, const std::string& name, const std::string& content) {
    // Opening the panel should run created(), which sets pIns; if pIns is still empty after that,
    // the line is dropped.
    if (!pIns) PanelHelper::Instance().ShowPanel("UI_PlotDialogWindow");
    if (pIns) pIns->Show(icon, name, content);
}

void UI_PlotDialogWindow::HidePlot() {
    if (pIns) pIns->Hide();
}

void UI_PlotDialogWindow::Show(const std::string& icon, const std::string& name, const std::string& content) {
    plotInfos.push_back({icon, name, content});
    if (pRoutine.running()) return;
    show("Panel");
    pRoutine = run(UpdatePlot());
}

void UI_PlotDialogWindow::Hide() {
    plotInfos.clear();
    pRoutine.stop();
    hide("Panel");
}

// Characters come faster than frames may: each is due at its own moment after the start of the line.
Routine UI_PlotDialogWindow::UpdatePlot() {
    constexpr double printTime = 0.02, holdTime = 2;
    while (!plotInfos.empty()) {
        const PlotInfo line = std::move(plotInfos.front());
        plotInfos.pop_front();
        IconManager::Instance().SetIcon(find<Image>("Panel/Icon"), IconPrefixConst::RoleIcon, line.icon);
        text("Panel/Name", line.name);
        text("Panel/Content", "");
        const std::u16string content = toUtf16(line.content);
        const auto waitAfter = [start = Clock::gameTime()](
                                   std::size_t typed) { return start + double(typed) * printTime - Clock::gameTime(); };
        for (std::size_t typed = 1; typed <= content.size(); ++typed) {
            text("Panel/Content", firstUnits(content, typed));
            if (waitAfter(typed) > 0) co_await seconds(waitAfter(typed));
        }
        co_await seconds(waitAfter(content.size()) + holdTime);
    }
    hide("Panel");
}
