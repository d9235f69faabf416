#include "shell/settings/const.h"

#include "core/log_helper.h"
#include "core/main_thread_dispatcher.h"
#include "core/platform.h"
#include "engine/http/http.h"
#include "shell/dialogs/tips_window.h"
#include "shell/host/host_queries.h"
#include "shell/settings/settings.h"

namespace Const {

std::string Plat() {
    LogHelper::Log("获取Plat:" + HostQueries::GetPlatStr());
    return HostQueries::GetPlatStr();
}

std::string Ver() {
    const auto version = HostQueries::ClientVer();
    return std::to_string(version.major) + "." + std::to_string(version.minor) + "." + std::to_string(version.build);
}

std::string RootPath() {
    const std::string channel = Plat();
    return channel == "taptap" ? "/kovu2026_tap" : "/kovu2026/" + channel;
}

std::string Server_URL() {
    const std::string host = Settings::get("server_host");
    return (Http::isLoopback(host) ? "http://" : "https://") + host + RootPath() + "/Gameserver/App/";
}

std::string StorageBase() { return Settings::get("storage_base"); }

std::string ConfigMsgpFileOssUrl() { return StorageBase() + "/kovu2026/" + Plat() + "/cfg/" + Ver() + "/Client.msgp"; }

std::string SensWordsFileOssUrl() { return StorageBase() + "/kovu2026/senswords.txt"; }

}

std::string GlobalConfig::mailAuthorizationCode() { return Settings::get("mail_authorization_code"); }

void Config_Debug::Open() {
    MainThreadDispatcher::RunInMainThread([] {
        const std::string address = Utils::GetActiveNetworkIPv4();
        UI_TipsWindow::InitFloatWaringDialog("已开启UDP调试通道! \r\n " + address + " : 7767");
    });
}
