/*
 * Turns account and advert messages into what the game does next: it tells the login window's
 * listeners, remembers the player's name and whether a login is needed, or starts the game over.
 * `init` sorts messages by their action, while the methods ending in SDK take results whose action
 * is a code. The listeners decide the course: a login goes to `LoginCompelete` while that is set,
 * otherwise the panels are unloaded and the HotUpdate level is loaded. `GuangGao` stores a single
 * callback, which `hearAdvert` takes out again when the result comes.
 */
#include "account/sdk_call_back.h"

#include "account/tarvo_game_sdk.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "core/log_helper.h"
#include "core/platform.h"
#include "engine/files/files.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/host/host_queries.h"
#include "shell/host/third_party_delegates.h"
#include "shell/resources/game_cfg.h"
#include "shell/settings/local_settings.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/panel_helper.h"

static std::string wordsOf(const TarvoGameCallbackData& data) { return data.action + " " + data.msg + " " + data.data; }

// A copy of the listener, which may stop listening meanwhile.
static void tell(SDKCallBack::sdkcallbackdelegate listener, const TarvoGameCallbackData& data) {
    if (listener) listener(data);
}

void SDKCallBack::init(const TarvoGameCallbackData& data) {
    TarvoGameSDKCallBack::InitCallback();
    LogHelper::Log("SDK回调:" + wordsOf(data));
    SDKCallBack& game = Instance();
    if (data.action == "initSuccees") {
        LogHelper::Log("init成功，准备init");
        tell(game.InitCompelete, data);
    }
    if (data.action == "loginSuccees") {
        LogHelper::Log("login成功，准备init");
        tell(game.LoginCompelete, data);
    }
    if (data.action == "logoutSuccees") tell(game.LogoutCompelete, data);
    // For adverts the outcome stands in `data`, such as PlayAdSuccess; the action only tells that
    // the message is about an advert.
    if (data.action == "guanggaoCalback") game.hearAdvert(data.data);
    if (data.action == "exitSuccees") ExitCalback(data);
}

void SDKCallBack::ExitGame() { EngineHelper::ExitGame(); }

void SDKCallBack::ExitCalback(const TarvoGameCallbackData& data) {
    LogHelper::Log("退出时输出:" + wordsOf(data));
    ExitGame();
}

static void beginAnew() {
    if (LevelManager::pInit)
        LevelManager::pInit->LoadLevel(E_Level::HotUpdate, "UpdateRes", "", {}, SwitchType::LoadingScreen);
}

void SDKCallBack::InitCompeletSDK(const TarvoGameCallbackData& data) const {
    Preferences::set("NeedLogin", 1);
    tell(InitCompelete, data);
}

void SDKCallBack::LoginCompeletSDK(const TarvoGameCallbackData& data) const {
    LogHelper::Log("code: " + data.action + "msg: " + data.msg + "--data: " + data.data);
    // Any code but 0 goes to the listener as it is, before a name or preference is touched.
    if (data.action != "0") return tell(LoginCompelete, data);
    const std::string channel = Preferences::getText("SDK"), way = Preferences::getText("LoginSDK");
    if (channel == "yyb" && !way.empty()) Preferences::set("LoginYYBSDK", way);
    if (channel.empty()) return LogHelper::Log("sdk获取名称失败");
    // Channel yyb and data 42 give the name yyb-42, so equal ids from two channels stay apart.
    const std::string userName = channel + "-" + data.data;
    UserProxy::Instance().userName = userName;
    LocalSettings::setDefaultUserName(userName);
    GameCfg::SaveLocalSettings();
    // With a listener the login goes on from here, so none is needed later; without one the game
    // starts over with NeedLogin at 1.
    Preferences::set("NeedLogin", LoginCompelete ? 0 : 1);
    if (LoginCompelete) return tell(LoginCompelete, data);
    PanelHelper::Instance().UnloadAllPanel();
    beginAnew();
}

void SDKCallBack::LogoutCompeleteSDK(const TarvoGameCallbackData& data) const {
    LogHelper::Log("登出时输出:" + wordsOf(data));
    // Forgotten whatever the code says, while only code 0 asks for a new login and starts the game
    // over.
    Preferences::set("LoginYYBSDK", "");
    if (data.action == "0") {
        Preferences::set("NeedLogin", 1);
        SwitchAccount();
    }
    tell(LogoutCompelete, data);
}

void SDKCallBack::SwitchAccount() const {
    if (LoginCompelete) return;
    PanelHelper::Instance().UnloadAllPanel();
    ThridDelegateHelper::Instance().TriggerLogOutChatEvent();
    beginAnew();
}

void SDKCallBack::hearAdvert(const std::string& result) {
    LogHelper::Log(result);
    const bool isWatched = result == "PlayAdSuccess";
    // Any other text leaves the callback waiting for a real result.
    if (!isWatched && result != "GetAdFail" && result != "PlayAdFail" && result != "PlayAdSkip") return;
    // Taken out before it is called, so a repeated result finds nothing to reward, and the
    // callback may itself ask for the next advert. A failed or skipped advert drops it as well.
    const auto callback = std::exchange(guanggaoCallback, {});
    if (!isWatched || !callback) return;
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
    // Stored before the host is asked, so an answer that arrives during the call already finds it.
    // A second request replaces a callback that still waits.
    game.guanggaoCallback = std::move(callback);
    if (HostQueries::CallJavaFunction("OnGuanggao", {TarvoGameSDK::Instance().plantName})) return;
    std::exchange(game.guanggaoCallback, {})("chenggong"); // where nobody can show one, the reward is for free
}
