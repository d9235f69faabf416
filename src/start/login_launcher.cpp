#include "core/log_helper.h"
#include "engine/app/host.h"
#include "engine/scene/object.h"
#include "shell/host_queries.h"
#include "shell/panel_helper.h"
#include "shell/ui_loading_window.h"

// Opens the first window of the login scene. The first time in a run, one channel shows its own picture before it.
class LoginLauncher : public Component, public HostListener {
    void started() override {
        // Who logs out while the main scene is still being made ready takes its cover along.
        if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
        const std::string platform = platformSplash.empty() ? HostQueries::GetPlatStr() : platformSplash;
        const bool showsSplash = !bShowSplash && (platform == "4399" || !platformSplash.empty());
        bShowSplash = true;
        PanelHelper::Instance().ShowPanel(showsSplash ? "UI_SplashWindow" : "UI_LoginWindow");
    }

    void hostSays(const std::string& method, const std::string& text) override {
        if (method != "ShowSplash") return;
        LogHelper::Log("显示平台闪屏:" + text);
        platformSplash = text;
    }

    static inline bool bShowSplash = false; // it had its turn
    std::string platformSplash;             // a channel that asks for it
};
COMPONENT(LoginLauncher)
