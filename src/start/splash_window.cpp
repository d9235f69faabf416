#include "engine/clock.h"
#include "shell/windows/panel_helper.h"

namespace {

// The channel's picture, for two and a half seconds.
class UI_SplashWindow : public ParameterWindow {
    void shown() override { timer = 2.5f; }

    void frame() override {
        timer -= Clock::gameDelta();
        if (timer > 0) return;
        PanelHelper::Instance().ShowPanel("UI_LoginWindow");
        close();
    }

    float timer = 0;
};
COMPONENT(UI_SplashWindow)

}
