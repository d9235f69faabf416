/*
 * Collects a real name and an identity number and sends them as command 6003 for the current user.
 * Both are checked on leaving the field and again on submitting; acceptance marks the user as
 * verified and returns to the parent panel.
 */
#include "account/input_checks.h"
#include "account/panels/base_ui_form.h"
#include "account/panels/form_manager.h"
#include "account/tarvo_game_sdk.h"
#include "account/user_manager.h"
#include "core/platform.h"
#include "engine/widgets/controls.h"

static constexpr const char *nameInput = "BackPanel/RealNameInput", *numberInput = "BackPanel/RealNumInput";

namespace {

// Asks for the player's real name after a login, until the account server knows it.
class AuthenticationPanel : public BaseUIForm {
    void Init() override {
        checkOnLeaving(nameInput, RegexInspection::NameInspection);
        checkOnLeaving(numberInput, RegexInspection::IDCardInspection);
        onTap("BackPanel/SubmitButton", [this] { submit(); });
        // Ends the game instead of going back to the parent.
        onTap("BackPanel/BackButton", [] { EngineHelper::ExitGame(); });
    }

    void Display(BaseUIForm* _parent, const Data& data) override {
        // The panel object is reused, so the last entries would otherwise still be there.
        for (const char* field : {nameInput, numberInput}) find<InputField>(field).set("");
        showError("");
        BaseUIForm::Display(_parent, data);
    }

    void submit() {
        const std::string name = typed(nameInput), number = typed(numberInput);
        // There is one error line, so the first failing check stops the rest.
        if (!isRight(RegexInspection::NameInspection(name))) return;
        if (!isRight(RegexInspection::IDCardInspection(number))) return;
        const UserData* user = UserManager::GetInstance().GetCurUser();
        if (!user) return GoBackParent();
        ask("6003", {user->account, name, number, TarvoGameSDK::appid}, [this](const Json&) {
            UIFormManager::notice("实名认证完成！");
            // The user is looked up again because the reply comes later, when the earlier pointer
            // may no longer hold.
            if (UserData* user = UserManager::GetInstance().GetCurUser()) user->authentication = true;
            GoBackParent();
        });
    }
};
COMPONENT(AuthenticationPanel)

}
