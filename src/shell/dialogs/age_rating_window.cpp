#include "shell/windows/panel_helper.h"

namespace {

// The age rating of the game, read from the login window.
class UI_ShiLingTipsWindow : public ParameterWindow {
    void created() override {
        onClick("Panel/CloseButton", [this] { object().setActive(false); });
    }
};

}

COMPONENT(UI_ShiLingTipsWindow)
