/*
 * Chooses one variant of the account layer for the platform and carries out the game's requests
 * with it. The desktop variant uses the panels of `SoftSDKInstance`, Android passes calls to the
 * phone's host unless `plantName` is tarvo, and iOS shares the desktop login and logout. Results
 * come back through `TarvoGameSDKCallBack`, which hands them to `onSDKCallBack`, so that listener
 * must be set before `Init`: without it the start message is dropped.
 */
#include "account/tarvo_game_sdk.h"

#include "account/panels/form_manager.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "battle/stage/fight_snapshot.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "engine/app/application.h"
#include "engine/app/host.h"
#include "shell/settings/const.h"

#include <memory>
#include <stdexcept>

using ZizovEzavSDK::Platform;

static std::unique_ptr<TarvoGameSDK> instance;

// Sandbox and builds without an SDK come first and get the default variant on every system. Only a
// system that is none of the three named here falls back on the `platform` set beforehand.
static Platform choosePlatform() {
    if (GlobalConfig::is_SandBox || !GlobalConfig::is_SDK) return Platform::Default;
    if (Application::platform() == "Android") return Platform::Android;
    if (Application::platform() == "Windows") return Platform::Default;
    return Application::platform() == "iOS" ? Platform::IOS : TarvoGameSDK::platform;
}

static std::unique_ptr<TarvoGameSDK> variantFor(Platform platform) {
    switch (platform) {
    case Platform::Default:
        return std::make_unique<TarvoGameSDKDefault>();
    case Platform::Android:
        return std::make_unique<TarvoGameSDKAndroid>();
    case Platform::IOS:
        return std::make_unique<TarvoGameSDKIOS>();
    }
    // Reached only by a value outside the enum. The throw leaves `instance` empty, so the next
    // call chooses again.
    LogHelper::LogError("应用平台未知！");
    throw std::logic_error("there is no account layer for this platform");
}

TarvoGameSDK& TarvoGameSDK::Instance() {
    // `choosePlatform` reads the old `platform` before the choice is written over it.
    if (!instance) instance = variantFor(platform = choosePlatform());
    return *instance;
}

// The listener and `plantName` go with the variant, and a `platform` set by hand is lost too.
// References from an earlier `Instance` call must not be used after this.
void TarvoGameSDK::forget() {
    instance.reset();
    platform = Platform::Default;
}

// The message has action soft, so the dispatcher keeps it from the game and starts the own
// accounts with `plantName` tarvo. What the game hears is the initSuccees or initFail that follows
// from there.
void TarvoGameSDK::Init() { TarvoGameSDKCallBack::InitCallback().OnSDKCallBack({"soft", "initSuccees", "tarvo"}); }

void TarvoGameSDK::Login(bool autoLogin) {
    if (hasOwnAccounts()) SoftSDKInstance::GetInstance().LoginSDK(autoLogin);
}

void TarvoGameSDK::Login(const std::string&) {}

// The fight that waits to go on belongs to the account that leaves.
void TarvoGameSDK::Logout() {
    SoftSDKInstance::GetInstance().LogOutSDK();
    SSR::Clear();
}

void TarvoGameSDK::SubmitGameData(const TarvoGameExtraData&) {}
// Only offers the escape to the open panels; unlike `OnEscape`, it does not bring up the exit
// panel when none takes it.
void TarvoGameSDK::ExitGame(const TarvoGameExtraData*) { UIFormManager::GetInstance().OnEscapeTest(); }
void TarvoGameSDK::OpenUrl(const std::string& url) { UIFormManager::notice("打开网页：" + url); }

void TarvoGameSDK::CallOther(const std::string& funcName, const std::vector<std::string>&) {
    UIFormManager::notice("执行其他方法：" + funcName);
}

void TarvoGameSDK::Restar() { UIFormManager::notice("执行重新启动（Android）方法"); }
void TarvoGameSDK::FoceExit() { UIFormManager::notice("执行强行退出（Android）方法"); }

void TarvoGameSDKAndroid::SDKCall(const std::string& method, const std::vector<std::string>& param) {
    if (!Host::call(method, param)) LogHelper::LogError("the host does not know " + method);
}

// A failed query and an empty answer both give an empty text; only the log tells them apart.
template<> std::string TarvoGameSDKAndroid::SDKCall<std::string>(const std::string& method) {
    const auto answer = Host::ask(method);
    if (!answer) LogHelper::LogError("the host does not know " + method);
    return answer.value_or("");
}

template<> int TarvoGameSDKAndroid::SDKCall<int>(const std::string& method) {
    return StrParser::number<int>(SDKCall<std::string>(method));
}

void TarvoGameSDKAndroid::Init() {
    LogHelper::Log("newinit");
    // The dispatcher is the host's listener, so it has to exist before the host is told to start.
    TarvoGameSDKCallBack::InitCallback();
    SDKCall("initSDK");
}

void TarvoGameSDKAndroid::Login(bool autoLogin) {
    // `plantName` is filled in when a start message arrives; until then it is empty and the login
    // goes to the host.
    if (hasOwnAccounts()) return TarvoGameSDK::Login(autoLogin);
    SDKCall("loginSDK");
}

void TarvoGameSDKAndroid::Login(const std::string& plant) { SDKCall("loginSDK", {plant}); }

void TarvoGameSDKAndroid::Logout() {
    // Cleared at once, without waiting for the logout's result, and for the own accounts and
    // channels alike.
    SSR::Clear();
    if (hasOwnAccounts()) return SoftSDKInstance::GetInstance().LogOutSDK();
    SDKCall("logoutSDK");
}

void TarvoGameSDKAndroid::ExitGame(const TarvoGameExtraData* extraData) {
    if (hasOwnAccounts()) return SoftSDKInstance::GetInstance().ExitGame();
    // Only the presence of the data counts: with it the host gets an empty text, without it
    // noLogin. None of the fields are sent.
    SDKCall("exitGame", {extraData ? "" : "noLogin"});
}

void TarvoGameSDKAndroid::OpenUrl(const std::string& url) { SDKCall("openUrl", {url}); }

void TarvoGameSDKAndroid::CallOther(const std::string& funcName, const std::vector<std::string>& param) {
    // The host gets one flat list with the name in front: `share` with a and b is sent as share,
    // a, b.
    std::vector<std::string> arguments{funcName};
    arguments.insert(arguments.end(), param.begin(), param.end());
    SDKCall("doAction", arguments);
}

void TarvoGameSDKAndroid::Restar() { SDKCall("restar"); }
void TarvoGameSDKAndroid::FoceExit() { SDKCall("foceExit"); }

// Handled like the desktop's soft message, so the same panels and the same `plantName` follow.
void TarvoGameSDKIOS::Init() { TarvoGameSDKCallBack::InitCallback().OnSDKCallBack({"ios", "initSuccees", "tarvo"}); }

[[noreturn]] static void notImplemented(const std::string& operation) {
    throw std::logic_error(operation + " is not implemented on iOS");
}

void TarvoGameSDKIOS::SubmitGameData(const TarvoGameExtraData&) { notImplemented("SubmitGameData"); }
void TarvoGameSDKIOS::ExitGame(const TarvoGameExtraData*) { notImplemented("ExitGame"); }
void TarvoGameSDKIOS::OpenUrl(const std::string&) { notImplemented("OpenUrl"); }
void TarvoGameSDKIOS::CallOther(const std::string&, const std::vector<std::string>&) { notImplemented("CallOther"); }
