/*
 * Runs a short greeting in two stages and then hands the player to the game. Display starts the
 * clock; when the time is up, frame plays the closing animation, shows the floating button and
 * reports the login. A later frame hides the panel once that animation has finished. Switching
 * accounts is possible only in the first stage.
 */
#include "account/panels/form_manager.h"
#include "account/soft_sdk_instance.h"
#include "account/user_manager.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"

namespace {

// Greets the player for two seconds, in which another account can still be chosen.
class LoginSueccesPanel : public BaseUIForm {
    static constexpr int showTime = 2;

    void Init() override {
        onTap("BackPanel/SwitchButton", [this] { switchAccount(); });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        // Any other action shows the panel without restarting the clock.
        if (valueOf(data, "action") == "loginsue") {
            const UserData* user = UserManager::GetInstance().GetCurUser();
            account = user ? user->account : "";
            text("BackPanel/UserText", account);
            disTime = Clock::sinceStart();
            isEnd = false;
            isShow = true;
        }
        BaseUIForm::Display(_parent, data);
        find<Animator>("BackPanel").play("LoginOAnimation");
    }

    // Takes the key and does nothing, so the exit question stays away during the greeting.
    bool OnEscape() override { return object().active(); }

    void frame() override {
        const UserData* user = UserManager::GetInstance().GetCurUser();
        // Stands before the step that starts the animation, so its progress is first looked at a
        // frame later.
        if (isEnd && find<Animator>("BackPanel").progress() >= 1) {
            Hiding();
            if (user && !user->authentication) UIFormManager::GetInstance().ShowUIForm("AuthenticationPanel");
        }
        // Shown at 10.0, it begins to close in the first frame at 12.0 or after.
        if (!isShow || Clock::sinceStart() - disTime < showTime) return;
        isShow = false;
        isEnd = true;
        find<Animator>("BackPanel").play("LoginCAnimation");
        if (!user) return; // logged out meanwhile
        UIFormManager::GetInstance().ShowUIForm("FloatPanel");
        SoftSDKInstance::GetInstance().SendCallBackMsg({"loginSuccees", "登录成功", user->userId});
    }

    void switchAccount() {
        if (isEnd) return; // the game has been told who plays
        Hiding();
        UserManager::GetInstance().ClearCurUser();
        // The empty password leaves the account filled in on the login form but makes the player
        // type the password.
        UserManager::GetInstance().SetSaveUserData(account, "", "");
        UIFormManager::GetInstance().ShowUIForm("LoginPanel", nullptr, {{"action", "star"}});
    }

    std::string account;
    double disTime = 0;
    bool isShow = false, isEnd = false;
};
COMPONENT(LoginSueccesPanel)

}
