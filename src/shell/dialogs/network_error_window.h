#pragma once

#include "shell/windows/panel_helper.h"

#include <functional>
#include <string>

// Says that the network failed, with an OK and a close button. Later calls replace texts and actions.
class UI_NetWorkErrorWindow : public Window {
public:
    using Done = std::function<void()>;
    static inline Handle<UI_NetWorkErrorWindow> pInit;

    static void InitDialog(const std::string& title, const std::string& content, Done okAC, Done closeAC = {});

protected:
    void created() override;

private:
    void leave(const Done& action);
    Done _okAC, _closeAC;
};
