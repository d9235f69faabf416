// The address at which a client can ask whether it is out of date. Nothing asks yet.

#include "engine/app/host.h"
#include "engine/http/http.h"
#include "shell/resources/resource_helper.h"
#include "shell/settings/settings.h"

std::string ResourceHelper::GetPlatStr() {
    const std::string channel = Host::ask("GetPlatformName").value_or("");
    if (channel == "taptap" || channel == "hykb") return "and";
    return channel == "yyb" || channel == "hw" || channel == "mi" ? "and_" + channel : "dev";
}

std::string ResourceHelper::RootPath() {
    const std::string platform = GetPlatStr();
    if (platform == "dev") return "/pema2019_dev";
    if (platform == "and_hw") return "/pema2019_hw";
    return platform == "and_yyb" ? "/pema2019_yyb" : "/pema2019";
}

std::string ResourceHelper::CheckDllUrl(const std::string& clientVer, const std::string& plat) {
    const std::string host = Settings::get(GetPlatStr() == "and_yyb" ? "yyb_server_host" : "server_host");
    return "https://" + host + RootPath() + "/Gameserver/Amfphp/service_call/InquireApi/CheckUpdateDLL.php?" +
        Http::formField("clientVer", clientVer) + "&" + Http::formField("plat", plat);
}
