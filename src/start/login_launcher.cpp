#include "start/login_launcher.h"

#include "core/log_helper.h"
#include "shell/dialogs/loading_window.h"
#include "shell/host/host_queries.h"
#include "shell/windows/panel_helper.h"

class LoginLauncher::Start : public Component {
    void started() override { instance->launch(); }
};

void LoginLauncher::create() {
    Object* object = Object::create("LoginLauncher");
    object->keep();
    instance = object->add<LoginLauncher>();
}

void LoginLauncher::addToScene() { Object::create("LoginStart")->add<Start>(); }

void LoginLauncher::ShowSplash(const std::string& platform) {
    LogHelper::Log("显示平台闪屏:" + platform);
    platformSplash = platform;
}

void LoginLauncher::launch() {
    // Who logs out while the main scene is still being made ready takes its cover along.
    if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    const bool isFirst = !std::exchange(bShowSplash, true);
    const bool showsSplash = isFirst && (!platformSplash.empty() || HostQueries::GetPlatStr() == "4399");
    PanelHelper::Instance().ShowPanel(showsSplash ? "UI_SplashWindow" : "UI_LoginWindow");
}
