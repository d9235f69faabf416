/*
 * Reports the current user to the account server at intervals and acts on the age and played time
 * in the answer. frame counts the time, send signs and posts the report, and hear either stops the
 * reports or tells the player that the day's time is used up. The limit is applied here, to the
 * seconds the server has counted.
 */
#include "account/play_time_report.h"

#include "account/account_config.h"
#include "account/tarvo_game_sdk.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "account/user_manager.h"
#include "core/formats/data_error.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/clock.h"
#include "shell/dialogs/message_box.h"

namespace {

struct UserAgeAuditRet {
    std::string ageType; // "00": grown up
    int todayGameTime = 0;

    FIELDS(ageType, todayGameTime)
};

struct RealInfo_ret {
    int ret = 0;
    // May be missing, and such an answer is ignored.
    std::optional<UserAgeAuditRet> data;

    FIELDS(ret, data)
};

}

void PlayTimeReport::frame() {
    constexpr float spaceTime = 15;
    curTime += Clock::gameDelta();
    if (curTime < spaceTime) return;
    // Starts again from zero, so what a frame ran over is dropped: 15.01 seconds count as one
    // interval.
    curTime = 0;
    // send uses the current user without a check of its own.
    if (UserManager::GetInstance().GetCurUser()) send();
}

// Signed with a key that the account server shares.
void PlayTimeReport::send() {
    // The signature covers exactly this text, so a change in order or spelling changes it too.
    const std::string query =
        std::string("addTs=0&app=") + TarvoGameSDK::appid + "&pid=" + UserManager::GetInstance().GetCurUser()->account;
    TarvoGameSDKCallBack::NetRequest(ZizovEzavSDK::Config::realReport_url(),
        query + "&sign=" + ZizovEzavSDK::Config::CalcReportSgin(query),
        whileAlive([this](const std::string& status, const std::string& text) {
            if (isLogged) LogHelper::Log("fanhui:   " + status + " msg:   " + text);
            if (status == "succees" && object().visible()) hear(text);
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
    if (isLogged && info.data) LogHelper::Log("时间长短:" + std::to_string(info.data->todayGameTime));
    if (info.ret || !info.data) return;
    if (info.data->ageType == "00") {
        enabled = false;
    } else if (info.data->todayGameTime >= limit && UI_CueDialog::mInstance) {
        // 5399 seconds still pass, 5400 open the box. The game ends through its button, not by
        // itself.
        UI_CueDialog::mInstance->Open("根据国家相关规定，未成年玩家每日游戏时间不得超过1.5小时。", "",
            E_DialogType::OneButton, [] { EngineHelper::ExitGame(); });
    }
}
