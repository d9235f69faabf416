/*
 * Replaces the password of the current user after checking the old one, the new one and its
 * repetition. The current user is looked up both when the panel is to be shown and when it is
 * submitted. On success the saved pair is renewed, so the next login fills in the new password.
 */
#include "account/input_checks.h"
#include "account/panels/base_ui_form.h"
#include "account/panels/form_manager.h"
#include "account/user_manager.h"
#include "engine/widgets/controls.h"

static constexpr const char *oldPass = "BackPanel/OldPassInput", *newPass = "BackPanel/PassInput",
                            *newPassAgain = "BackPanel/PassAginInput";

namespace {

// Changes the password of the account that is signed in, which stays signed in.
class ResetPassPanel : public BaseUIForm {
    void Init() override {
        checkOnLeaving(oldPass, RegexInspection::OldPassWordInspection);
        checkOnLeaving(newPass, RegexInspection::PassWordInspection);
        checkRepeated(newPass, newPassAgain);
        onTap("BackPanel/SubmitButton", [this] { submit(); });
        onTap("BackPanel/BackButton", [this] { GoBackParent(); });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        for (const char* field : {oldPass, newPass, newPassAgain}) find<InputField>(field).set("");
        showError("");
        // Returns before the base Display, so the panel does not appear without a user.
        if (!UserManager::GetInstance().GetCurUser()) return UIFormManager::notice("用户尚未登录！");
        BaseUIForm::Display(_parent, data);
    }

    // The server compares the old password as it was typed.
    void submit() {
        const std::string old = typed(oldPass), passWord = typed(newPass);
        if (!isRight(RegexInspection::OldPassWordInspection(old))) return;
        if (!isRight(RegexInspection::PassWordInspection(passWord))) return;
        if (!isRepeated(newPass, newPassAgain)) return;
        const UserData* user = UserManager::GetInstance().GetCurUser();
        // The user may have logged out since the panel was shown.
        if (!user) return GoBackParent();
        // The account is copied, since the user behind the pointer may be gone when the answer
        // comes.
        const std::string account = user->account, digest = RegexInspection::GetMD5Hash(passWord);
        ask("6006", {account, digest, old}, [=, this](const Json&) {
            UIFormManager::notice("密码修改成功！");
            UserManager& users = UserManager::GetInstance();
            // A changed password is no login, so the former login time is read back and kept.
            users.SetSaveUserData(account, digest, users.GetSaveUser().lastLoginTime);
            GoBackParent();
        });
    }
};
COMPONENT(ResetPassPanel)

}
