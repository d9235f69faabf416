/*
 * Opens the login panel, logs the player out by way of the account server, and sends the results
 * as JSON text to the handler given to `SetCallBack`. `InitSDK` has to come before a panel is
 * shown, because it makes the canvas that panels are placed on.
 */
#include "account/soft_sdk_instance.h"

#include "account/panels/form_manager.h"
#include "account/tarvo_game_sdk.h"
#include "account/user_manager.h"

SoftSDKInstance& SoftSDKInstance::GetInstance() {
    if (!instance) Object::create("SoftSDKInstance")->add<SoftSDKInstance>();
    return *instance;
}

void SoftSDKInstance::created() {
    // A second component removes itself with its object, so `instance` stays the first one.
    if (instance) return object().destroy();
    instance = this;
    object().keep();
}

void SoftSDKInstance::SendCallBackMsg(const std::string& datat) const {
    // Without a handler the message is dropped.
    if (OnCallBackHandler) OnCallBackHandler(datat);
}

void SoftSDKInstance::InitSDK(const std::string& appId) {
    // The canvas is made even for the id test, which then gets no result message.
    const bool isThere = UIFormManager::GetInstance().InitCanvas();
    if (appId == "test") return;
    if (isThere)
        SendCallBackMsg({"initSuccees", "初始化成功", "tarvo"});
    else
        SendCallBackMsg({"initFail", "初始化失败", "tarvo"});
}

void SoftSDKInstance::LoginSDK(bool autoLogin) {
    UIFormManager::GetInstance().ShowUIForm(
        "LoginPanel", nullptr, {{"action", "star"}, {"autoLogin", autoLogin ? "True" : "False"}});
}

// Here the player is logged out in any case, whatever the account server says.
void SoftSDKInstance::LogOutSDK() {
    UserManager& users = UserManager::GetInstance();
    if (!users.GetCurUser()) return;
    // A copy, since the handler still needs the name when the answer comes and then clears the
    // current user.
    const std::string account = users.GetCurUser()->account;
    const auto wait = std::make_shared<Waiting>();
    users.Request("6008", {account, TarvoGameSDK::appid}, whileAlive([this, account, wait](const AccountReply&) {
        UserManager& users = UserManager::GetInstance();
        // The empty password deletes the stored one, while the account name and last login time
        // are kept.
        users.SetSaveUserData(account, "", users.GetSaveUser().lastLoginTime);
        users.ClearCurUser();
        UIFormManager::GetInstance().CloseUIForm("FloatPanel");
        SendCallBackMsg({"logoutSuccees", "登出成功", ""});
    }));
}

void SoftSDKInstance::ExitGame() { UIFormManager::GetInstance().OnEscape(); }
