#include "shell/dialogs/network_error_window.h"

COMPONENT(UI_NetWorkErrorWindow)

// The first opening is under way. It ends with the call that opens the window, whether there was one to open or not.
static bool process = false;

void UI_NetWorkErrorWindow::InitDialog(const std::string& title, const std::string& content, Done okAC, Done closeAC) {
    if (!pInit && process) return;
    process = !pInit;
    PanelHelper::Instance().ShowPanel("UI_NetWorkErrorWindow", [&](Object& window) {
        pInit = window.get<UI_NetWorkErrorWindow>();
        pInit->_okAC = okAC;
        pInit->_closeAC = closeAC;
        pInit->text("Panel/TitleText", title.empty() ? "网络错误" : title);
        pInit->text("Panel/ContentText", content);
    });
    process = false;
}

void UI_NetWorkErrorWindow::created() {
    onClick("Panel/OKButton", [this] { leave(_okAC); });
    onClick("Panel/CloseButton", [this] { leave(_closeAC); });
}

void UI_NetWorkErrorWindow::leave(const Done& action) {
    const Done next = action;
    close();
    if (next) next();
}
