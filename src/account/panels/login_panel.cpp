/*
 * Takes an account and password, or the saved pair, to the account server and makes the answer the
 * current user. Display decides where the pair comes from, the field handlers record what is
 * typed, and login sends it. The pair that was sent is kept apart from the edited one, because
 * welcome saves it only after the server has answered. The success panel then takes over.
 */
#include "account/input_checks.h"
#include "account/panels/form_manager.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk.h"
#include "account/user_manager.h"
#include "engine/widgets/controls.h"

static constexpr const char *accountInput = "BackPanel/AccountInput", *passWordInput = "BackPanel/PassWordInput";

namespace {

// Signs in with an account of the maker's. The last one is filled in, and its password is as good as typed until
// somebody touches the fields.
class LoginPanel : public BaseUIForm {
    void Init() override {
        auto& account = find<InputField>(accountInput);
        auto& passWord = find<InputField>(passWordInput);
        // Another account makes the saved password worthless, so it is dropped from the field as
        // well as from the flag.
        account.changed = [this, &passWord](const std::string&) {
            useSave = false;
            passWord.set("");
            editPassWord.clear();
        };
        account.ended = [this](const std::string& text) {
            editAccount = text;
            showError(RegexInspection::AccountInspection(text));
        };
        passWord.masked = true;
        passWord.changed = [this](const std::string&) { useSave = false; };
        passWord.ended = [this](const std::string& text) {
            editPassWord = text;
            showError(RegexInspection::PassWordInspection(text));
        };
        onTap("BackPanel/LoginButton", [this] { login(); });
        leadTo("BackPanel/PrivacyText", "PolicyPanel");
        // The data is built at the tap, so the number typed so far goes along. The other form uses
        // it only if the action is its own.
        leadTo("BackPanel/ResigerButton", "RegisterPanel", [this] {
            return Data{{"action", "regis"}, {"account", editAccount}};
        });
        leadTo("BackPanel/BackPassButton", "GetPassPanel", [this] {
            return Data{{"action", "getpass"}, {"account", editAccount}};
        });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        // Without "star" an empty SaveUserData clears both fields and useSave.
        const bool fillsIn = valueOf(data, "action") == "star";
        const SaveUserData saved = fillsIn ? UserManager::GetInstance().GetSaveUser() : SaveUserData();
        find<InputField>(accountInput).set(saved.account);
        find<InputField>(passWordInput).set(saved.passWord);
        showError("");
        sendAccount = editAccount = saved.account;
        sendPassWord = editPassWord = saved.passWord;
        // The saved password is already a digest, as welcome stores what was sent. That is why
        // login must not hash or inspect it while this flag holds.
        useSave = !saved.passWord.empty();
        BaseUIForm::Display(_parent, data);
        if (valueOf(data, "autoLogin") == "True" && useSave) login();
    }

    bool OnEscape() override {
        // Hidden forms are asked about the back key too; without this test they would report a
        // cancelled login.
        if (object().active()) SoftSDKInstance::GetInstance().SendCallBackMsg({"loginCancle", "登录取消", ""});
        return BaseUIForm::OnEscape();
    }

    void login() {
        if (!useSave) {
            if (!isRight(RegexInspection::AccountInspection(editAccount))) return;
            if (!isRight(RegexInspection::PassWordInspection(editPassWord))) return;
            sendAccount = editAccount;
            sendPassWord = RegexInspection::GetMD5Hash(editPassWord);
        }
        // The answer comes later and welcome reads sendAccount and sendPassWord then, so they must
        // still be those of this request.
        ask("6001", {sendAccount, sendPassWord, TarvoGameSDK::appid}, [this](const Json& result) { welcome(result); });
    }

    void welcome(const Json& result) {
        if (!result.object()) return showError(AccountReply::failure);
        // Anything but a plain true, a missing entry included, counts as not verified and later
        // brings up the authentication panel.
        const bool* isVerified = result["realname_verified"].truth();
        UserManager& users = UserManager::GetInstance();
        // Must come before the next panel is shown, whose Display reads the current user.
        users.setNewUser(fromJson<std::string>(result["uid"]), sendAccount, isVerified && *isVerified);
        users.SetSaveUserData(sendAccount, sendPassWord, UserManager::localSeconds());
        UIFormManager::GetInstance().ShowUIForm("LoginSueccesPanel", nullptr, {{"action", "loginsue"}});
        Hiding();
    }

    std::string editAccount, editPassWord, sendAccount, sendPassWord;
    bool useSave = false;
};
COMPONENT(LoginPanel)

}
