#include "account/sdk_call_back.h"

#include "account/tarvo_game_sdk.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/app/application.h"
#include "player/task_proxy.h"
#include "player/user_proxy.h"
#include "shell/host_queries.h"
#include "shell/ui_tips_window.h"

void SDKCallBack::init(const TarvoGameCallbackData& data) {
    const std::string all = data.action + " " + data.msg + " " + data.data;
    LogHelper::Log("SDK回调:" + all);
    SDKCallBack& game = Instance();
    const auto tell = [&](const sdkcallbackdelegate& listener) {
        if (const auto running = listener) running(data); // it may stop listening meanwhile
    };
    if (data.action == "initSuccees") tell(game.InitCompelete);
    if (data.action == "loginSuccees") tell(game.LoginCompelete);
    if (data.action == "logoutSuccees") tell(game.LogoutCompelete);
    if (data.action == "guanggaoCalback") game.hearAdvert(data.data);
    if (data.action == "exitSuccees") {
        LogHelper::Log("退出时输出:" + all);
        EngineHelper::ExitGame();
    }
}

void SDKCallBack::hearAdvert(const std::string& result) {
    LogHelper::Log(result);
    const auto callback = std::exchange(guanggaoCallback, {});
    if (result != "PlayAdSuccess" || !callback) return;
    LogHelper::Log("已执行 " + result);
    TaskProc::Instance().LookGuangGao();
    callback(result);
}

void SDKCallBack::GuangGao(std::function<void(const std::string&)> callback) {
    if (UserProxy::player.privateState.isHonourCardValid()) {
        UI_TipsWindow::InitFloatDialog("特权月卡免广告直接获取奖励");
        return callback("chenggong");
    }
    SDKCallBack& game = Instance();
    game.guanggaoCallback = std::move(callback);
    if (HostQueries::CallJavaFunction("OnGuanggao", {TarvoGameSDK::Instance().plantName})) return;
    const auto refused = std::exchange(game.guanggaoCallback, {});
    // Only where nobody could show adverts is the reward for free.
    if (Application::platform() != "Android") refused("chenggong");
}
