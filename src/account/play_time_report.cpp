#include "account/play_time_report.h"

#include "account/regex_inspection.h"
#include "account/tarvo_game_sdk.h"
#include "account/user_manager.h"
#include "core/data_error.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "shell/settings.h"
#include "shell/ui_cue_dialog.h"

struct UserAgeAuditRet {
    std::string ageType; // "00": grown up
    int todayGameTime = 0;

    FIELDS(ageType, todayGameTime)
};

struct RealInfo_ret {
    int ret = 0;
    std::optional<UserAgeAuditRet> data;

    FIELDS(ret, data)
};

void PlayTimeReport::frame() {
    constexpr float spaceTime = 15;
    curTime += Clock::gameDelta();
    if (curTime < spaceTime) return;
    curTime = 0;
    if (UserManager::GetInstance().GetCurUser()) send();
}

// Signed with a key that the account server shares.
void PlayTimeReport::send() {
    const std::string query =
        std::string("addTs=0&app=") + TarvoGameSDK::appid + "&pid=" + UserManager::GetInstance().GetCurUser()->account;
    HttpRequest request;
    request.url = Settings::get("account_server") + "/sdk/WebServer/Amfphp/service_call/InquireApi/ReportGTS.php";
    request.body = query + "&sign=" + RegexInspection::GetMD5Hash(query + Settings::get("report_key"));
    request.contentType = "application/x-www-form-urlencoded";
    request.timeOut = 25;
    request.limit = 1 << 16;
    Http::send(std::move(request), whileAlive([this](const HttpReply& reply) {
        if (reply.ok() && object().visible()) hear(reply.body);
    }));
}

void PlayTimeReport::hear(const std::string& answer) {
    constexpr int limit = 5400; // seconds a day
    RealInfo_ret info;
    try {
        fromJson(Json::parse(answer), info);
    } catch (const DataError& error) {
        return LogHelper::LogError(std::string("the played time was not understood: ") + error.what());
    }
    if (info.ret || !info.data) return;
    if (info.data->ageType == "00") {
        enabled = false;
    } else if (info.data->todayGameTime >= limit && UI_CueDialog::mInstance) {
        UI_CueDialog::mInstance->Open("根据国家相关规定，未成年玩家每日游戏时间不得超过1.5小时。", "",
            E_DialogType::OneButton, [] { EngineHelper::ExitGame(); });
    }
}
