#include "core/texts/time_texts.h"
#include "player/proxies/user_proxy.h"
#include "shell/windows/pieces.h"
#include "ui/shop/activities/sign_in_days.h"

namespace {

// The seven days of the sign-in in a window of their own. Nothing opens it yet.
class UI_NewUser7DayWindow : public SignInDays {
    void created() override {
        onClick("Panel/ClickImage", [this] { close(); });
    }
    void shown() override {
        showDays(false);
        const std::int64_t left = Day7_SignUI().endTs() - UserProxy::GetCurrentUnixTimeStamp();
        text("Panel/Timer/TimerText", "剩余:" + timeLeft(left, "dhm"));
    }
};
COMPONENT(UI_NewUser7DayWindow)

}
