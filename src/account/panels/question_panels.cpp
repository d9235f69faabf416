/*
 * Two questions with a yes and a no, where each answer hides the panel. Yes hides the floating
 * button in the first, and in the second reports the exit.
 */
#include "account/panels/form_manager.h"
#include "account/soft_sdk_instance.h"

namespace {

// Asks before the floating button is hidden until the next login.
class CloseFloatPanel : public BaseUIForm {
    void Init() override {
        onTap("BackPanel/TrueButton", [this] {
            UIFormManager::GetInstance().CloseUIForm("FloatPanel");
            Hiding();
        });
        onTap("BackPanel/CancelButton", [this] { Hiding(); });
    }
};
COMPONENT(CloseFloatPanel)

// Asks before the game ends.
class ExitGamePanel : public BaseUIForm {
    void Init() override {
        onTap("BackPanel/TrueButton", [this] {
            // Only sends the message; ending the game is left to whoever receives it.
            SoftSDKInstance::GetInstance().SendCallBackMsg({"exitSuccees", "游戏退出", ""});
            Hiding();
        });
        onTap("BackPanel/CancelButton", [this] { Hiding(); });
        onTap("BackPanel/BackButton", [this] { GoBackParent(); });
    }
};
COMPONENT(ExitGamePanel)

}
