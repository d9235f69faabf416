/*
 * Runs the login form: it collects account and password, sends them as command 6001 and, on
 * success, stores the user and opens the next panel. The edit strings hold what was typed, the
 * send strings what goes to the server, where the password is an MD5 digest. useSave decides
 * between them: while it is true, login sends the saved pair as it is. Display sets this state
 * anew each time, the field handlers clear useSave, and hear saves the pair that was accepted.
 */
#include "account/regex_inspection.h"
#include "account/soft_sdk_instance.h"
#include "account/tarvo_game_sdk.h"
#include "account/ui_form_manager.h"
#include "account/user_manager.h"
#include "engine/widgets/controls.h"

static constexpr const char *accountInput = "BackPanel/AccountInput", *passWordInput = "BackPanel/PassWordInput",
                            *errText = "BackPanel/ErrText";

// Signs in with an account of the maker's. The last one is filled in, and its password is as good as typed until
// somebody touches the fields.
class LoginPanel : public BaseUIForm {
    void Init() override {
        auto& account = find<InputField>(accountInput);
        auto& passWord = find<InputField>(passWordInput);
        // A saved password belongs to its account, so a change of the account empties the password
        // field.
        account.changed = [this, &passWord](const std::string&) {
            useSave = false;
            passWord.set("");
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
        leadTo("BackPanel/ResigerButton", "RegisterPanel", [this] {
            return Data{{"action", "regis"}, {"account", editAccount}};
        });
        leadTo("BackPanel/BackPassButton", "GetPassPanel", [this] {
            return Data{{"action", "getpass"}, {"account", editAccount}};
        });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        const auto is = [&](std::string_view key, std::string_view value) {
            const auto found = data.find(key);
            return found != data.end() && found->second == value;
        };
        // Only the action "star" brings the saved user back; any other leaves an empty record,
        // which clears both fields.
        const SaveUserData saved = is("action", "star") ? UserManager::GetInstance().GetSaveUser() : SaveUserData();
        find<InputField>(accountInput).set(saved.account);
        find<InputField>(passWordInput).set(saved.passWord);
        showError("");
        sendAccount = editAccount = saved.account;
        sendPassWord = editPassWord = saved.passWord;
        // Set after the fields are filled, so a changed handler that runs meanwhile cannot leave
        // it false.
        useSave = !saved.passWord.empty();
        BaseUIForm::Display(_parent, data);
        // Logs in at once only with a saved password; without one the panel waits for input.
        if (is("autoLogin", "True") && useSave) login();
    }

    bool OnEscape() override {
        // Has to come before the base method, which hides the panel and would make active() false.
        if (object().active()) SoftSDKInstance::GetInstance().SendCallBackMsg({"loginCancle", "登录取消", ""});
        return BaseUIForm::OnEscape();
    }

    void showError(const std::string& error) { text(errText, error); }

    void login() {
        if (!useSave) {
            std::string error = RegexInspection::AccountInspection(editAccount);
            if (error.empty()) error = RegexInspection::PassWordInspection(editPassWord);
            showError(error);
            if (!error.empty()) return;
            sendAccount = editAccount;
            // Only typed passwords are hashed here. The saved one is already a digest, and hashing
            // it again would give a different value.
            sendPassWord = RegexInspection::GetMD5Hash(editPassWord);
        }
        UserManager::GetInstance().Request("6001", {sendAccount, sendPassWord, TarvoGameSDK::appid},
            whileAlive([this](const AccountReply& reply) { hear(reply); }));
    }

    void hear(const AccountReply& reply) {
        if (!reply.accepted) return showError(reply.error);
        // An accepted reply without a JSON object has no uid to read, so it is shown as a network
        // error.
        if (!reply.result.object()) return showError("网络出错，请稍候再试！");
        // The pointer is null if the field is no truth value; the user then counts as not
        // verified.
        const bool* isVerified = reply.result["realname_verified"].truth();
        UserManager& users = UserManager::GetInstance();
        users.setNewUser(fromJson<std::string>(reply.result["uid"]), sendAccount, isVerified && *isVerified);
        // Keeps the digest that was just accepted, so the next login can send it unchanged.
        users.SetSaveUserData(sendAccount, sendPassWord, UserManager::localSeconds());
        // The null parent means that the next panel does not lead back to this one.
        UIFormManager::GetInstance().ShowUIForm("LoginSueccesPanel", nullptr, {{"action", "loginsue"}});
        Hiding();
    }

    std::string editAccount, editPassWord, sendAccount, sendPassWord;
    bool useSave = false;
};
COMPONENT(LoginPanel)
