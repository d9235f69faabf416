/*
 * Receives each message from the host, the channels and the own accounts, and decides whether to
 * act on it or pass it to the game. Messages from outside arrive as JSON and are parsed first.
 * Start messages lead to `startOwnAccounts`, which routes the panels' results back into
 * `OnSDKCallBack`, so a single start passes through here twice: first as an order, then as a
 * result. `NetRequest` stands apart and posts to the account server for other classes.
 */
#include "account/tarvo_game_sdk_call_back.h"

#include "account/play_time_report.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk.h"
#include "battle/stage/fight_snapshot.h"
#include "core/formats/data_error.h"
#include "core/formats/fields.h"
#include "core/log_helper.h"
#include "engine/http/http.h"
#include "engine/scene/scene.h"
#include "net/http_helper.h"
#include "player/proxies/system_proxy.h"
#include "shell/resources/game_cfg.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/main_scene.h"

// Gives a string without its quotes and any other value as JSON text, so the number 5 becomes 5
// and an object in `data` survives as text for the reader to parse.
static std::string textOf(const Json& value) {
    if (value.isNull()) return {};
    return value.string() ? *value.string() : value.text();
}

TarvoGameCallbackData TarvoGameCallbackData::parse(const std::string& json) {
    try {
        const Json message = Json::parse(json);
        return {textOf(message["action"]), textOf(message["msg"]), textOf(message["data"])};
    } catch (const DataError& error) {
        LogHelper::LogError(std::string("a message that is none: ") + error.what());
        // The empty action makes `OnSDKCallBack` drop the message, so bad text never reaches the
        // game.
        return {};
    }
}

std::string TarvoGameCallbackData::json() const {
    return Json(JsonObject{{"action", action}, {"data", data}, {"msg", msg}}).text();
}

TarvoGameSDKCallBack& TarvoGameSDKCallBack::InitCallback() {
    static constexpr const char* name = "(tarvosdk_callback)";
    // Found again by its name, so repeated calls give the same dispatcher; it is kept when scenes
    // change.
    Object* object = Scenes::find(name);
    if (!object) {
        object = Object::create(name);
        object->keep();
    }
    auto* dispatcher = object->get<TarvoGameSDKCallBack>();
    return dispatcher ? *dispatcher : *object->add<TarvoGameSDKCallBack>();
}

void TarvoGameSDKCallBack::hostSays(const std::string& method, const std::string& text) {
    if (method == "OnSDKCallBack") OnSDKCallBack(text);
    if (method == "CloseLog") CloseLog(text);
}

void TarvoGameSDKCallBack::CloseLog(const std::string& msg) {
    // Any text other than Close brings the default logger back.
    LogHelper::SetLogger(msg == "Close" ? nullptr : LogHelper::DefaultLogger);
}

void TarvoGameSDKCallBack::NetRequest(const std::string& url, const std::string& packet,
    std::function<void(const std::string&, const std::string&)> callback) {
    // The first character alone decides the type: a packet that starts with a brace is sent as
    // JSON, any other as form fields.
    const char* form = packet.starts_with('{') ? "application/json" : "application/x-www-form-urlencoded";
    HttpRequest request{.url = url, .body = packet, .contentType = form, .timeOut = 25};
    request.limit = 1 << 20;
    Http::send(std::move(request), [callback = std::move(callback)](const HttpReply& reply) {
        // An empty body counts as an error even when the request went well. Error texts have the
        // form kind@:@reason, with the kind wwwerror or timeout.
        if (reply.ok() && !reply.body.empty()) return callback("succees", reply.body);
        if (!reply.timedOut) return callback("err", "wwwerror@:@" + reply.reason);
        LogHelper::LogError("超时");
        callback("err", "timeout@:@网络超时");
    });
}

// The panels' messages come back here, and those of channels once more, in the form that the game knows.
void TarvoGameSDKCallBack::startOwnAccounts(const std::string& channel, const std::string& appId) {
    // The name and the callback have to be set before `InitSDK`, which sends its result during the
    // call; set later, they would miss it.
    TarvoGameSDK::Instance().plantName = channel;
    SoftSDKInstance& accounts = SoftSDKInstance::GetInstance();
    accounts.SetCallBack(whileAlive([this](const std::string& message) { OnSDKCallBack(message); }));
    accounts.InitSDK(appId);
}

// The channel has logged the player out by itself.
void TarvoGameSDKCallBack::leaveGame() {
    SSR::Clear(); // who comes next doesn't go on with this player's fight
    MainScene::chooseTab = ETabEnum::tapGate;
    GameCfg::isRelog = true;
    SystemProxy::HearbeatBehavor::Instance().Stop();
    HttpHelper::Instance().giveUpLogin();
    // Without a level manager the state above is still reset, but no level is loaded.
    if (LevelManager::pInit) LevelManager::pInit->LoadLevel(E_Level::Login, "1Login");
}

void TarvoGameSDKCallBack::hearChannel(const TarvoGameCallbackData& message) {
    const auto& [action, msg, data] = message;
    const bool isWhole = action == "SDK"; // the other kind only starts and logs in
    if (isWhole) LogHelper::Log("SDK");
    // The channel's data serves both as `plantName` and as the app id.
    if (msg == "initSuccees") return startOwnAccounts(data, data);
    if (msg == "loginSuccees" || (isWhole && msg == "guanggaoCalback"))
        return SoftSDKInstance::GetInstance().SendCallBackMsg({msg, action, data});
    // The game's listener is not told of this logout; the login level is loaded directly.
    if (isWhole && msg == "logoutSuccees") leaveGame();
}

// Of players with accounts of ours; channels look after their own.
void TarvoGameSDKCallBack::reportPlayTime(bool isOn) const {
    if (!istarvo) return;
    auto* report = object().get<PlayTimeReport>();
    // Added at the first login or logout and afterwards only switched on and off.
    if (!report) report = object().add<PlayTimeReport>();
    report->isLogged = true;
    report->enabled = isOn;
}

void TarvoGameSDKCallBack::OnSDKCallBack(const TarvoGameCallbackData& message) {
    const auto& [action, msg, data] = message;
    LogHelper::Log("new sdk call back:" + message.json());
    const auto& game = TarvoGameSDK::Instance().onSDKCallBack;
    // Checked before anything else, so without a listener even the start messages have no effect.
    if (!game) return LogHelper::LogError("没有设置回调监听！");
    if (action.empty()) return;
    if (action == "soft" || action == "ios") {
        istarvo = true;
        // The data tarvo becomes an empty app id, while test stays test and makes `InitSDK` finish
        // without a result. Either way `plantName` gets the data unchanged.
        if (msg == "initSuccees") startOwnAccounts(data, data == "tarvo" ? "" : data);
        return;
    }
    if (action == "SDK" || action == "huawei") return hearChannel(message);
    if (action == "loginSuccees") LogHelper::Log("登录成功!");
    if (action == "logoutSuccees") LogHelper::Log("登出成功!");
    // Play time is switched before the game hears of the login or logout.
    if (action == "loginSuccees" || action == "logoutSuccees") reportPlayTime(action == "loginSuccees");
    game(message);
}
