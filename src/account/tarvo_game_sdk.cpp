#include "account/tarvo_game_sdk.h"

#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk_call_back.h"
#include "account/ui_form_manager.h"
#include "battle/stage/ssr.h"
#include "core/log_helper.h"
#include "engine/app/application.h"
#include "engine/app/host.h"
#include "shell/const.h"

#include <memory>

static std::unique_ptr<TarvoGameSDK> choose() {
    using Platform = TarvoGameSDK::Platform;
    const bool usesHost = GlobalConfig::is_SDK && !GlobalConfig::is_SandBox;
    if (usesHost && Application::platform() == "Android") {
        TarvoGameSDK::platform = Platform::Android;
        return std::make_unique<TarvoGameSDKAndroid>();
    }
    if (usesHost && Application::platform() == "iOS") {
        TarvoGameSDK::platform = Platform::IOS;
        return std::make_unique<TarvoGameSDKIOS>();
    }
    return std::make_unique<TarvoGameSDKDefault>();
}

TarvoGameSDK& TarvoGameSDK::Instance() {
    static const std::unique_ptr<TarvoGameSDK> instance = choose();
    return *instance;
}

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
void TarvoGameSDK::ExitGame(const TarvoGameExtraData*) { UIFormManager::GetInstance().OnEscapeTest(); }
void TarvoGameSDK::OpenUrl(const std::string&) {}
void TarvoGameSDK::CallOther(const std::string&, const std::vector<std::string>&) {}

void TarvoGameSDKAndroid::SDKCall(const std::string& method, const std::vector<std::string>& param) {
    if (!Host::call(method, param)) LogHelper::LogError("the host does not know " + method);
}

void TarvoGameSDKAndroid::Init() {
    LogHelper::Log("newinit");
    TarvoGameSDKCallBack::InitCallback();
    SDKCall("initSDK");
}

void TarvoGameSDKAndroid::Login(bool autoLogin) {
    if (hasOwnAccounts()) return TarvoGameSDK::Login(autoLogin);
    SDKCall("loginSDK");
}

void TarvoGameSDKAndroid::Login(const std::string& plant) { SDKCall("loginSDK", {plant}); }

void TarvoGameSDKAndroid::Logout() {
    if (hasOwnAccounts()) return TarvoGameSDK::Logout();
    SSR::Clear();
    SDKCall("logoutSDK");
}

void TarvoGameSDKAndroid::ExitGame(const TarvoGameExtraData* extraData) {
    if (hasOwnAccounts()) return SoftSDKInstance::GetInstance().ExitGame();
    SDKCall("exitGame", {extraData ? "" : "noLogin"});
}

void TarvoGameSDKAndroid::OpenUrl(const std::string& url) { SDKCall("openUrl", {url}); }

void TarvoGameSDKAndroid::CallOther(const std::string& funcName, const std::vector<std::string>& param) {
    std::vector<std::string> arguments{funcName};
    arguments.insert(arguments.end(), param.begin(), param.end());
    SDKCall("doAction", arguments);
}

void TarvoGameSDKAndroid::Restar() { SDKCall("restar"); }
void TarvoGameSDKAndroid::FoceExit() { SDKCall("foceExit"); }

void TarvoGameSDKIOS::Init() { TarvoGameSDKCallBack::InitCallback().OnSDKCallBack({"ios", "initSuccees", "tarvo"}); }
