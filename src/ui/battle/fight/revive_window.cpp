#include "battle/stage/battle_screen.h"
#include "core/texts/str_parser.h"
#include "engine/widgets/animator.h"
#include "player/records/signed_in.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/click.h"
#include "shell/windows/panel_helper.h"

namespace {

// The hero has fallen: up again for money, at half strength for nothing, or not at all.
class UI_ResurrectionWindow : public Window, public ReviveOffer {
public:
    static inline Handle<UI_ResurrectionWindow> Instance;

    void Show(const std::string& price, BattleScreen::Action callcancel, BattleScreen::Action callbuy,
        BattleScreen::Action callfree) override;

protected:
    void created() override {
        Instance = this;
        runInRealTime(object());
    }

private:
    void bind(const char* button, const char* event, BattleScreen::Action action);
};
COMPONENT(UI_ResurrectionWindow)

}

void UI_ResurrectionWindow::Show(const std::string& price, BattleScreen::Action callcancel,
    BattleScreen::Action callbuy, BattleScreen::Action callfree) {
    const std::int64_t cash = SignedIn::player.baseInfo.cash;
    const bool canPay = cash >= StrParser::number<int>(price);
    text("Panel/Buy/Num", (canPay ? price : "<color=#ed5c1dff>" + price + "</color>") + "/" + std::to_string(cash));
    show("Panel/Buy", bool(callbuy));
    locate("Panel/Free").position.x = callbuy ? -locate("Panel/Buy").position.x : 0;
    bind("Panel/Buy", "FuHuo_YuanBao", std::move(callbuy));
    callfree ? bind("Panel/Free", "FuHuo_GuangGao", std::move(callfree)) : onClick("Panel/Free", [] {});
    bind("Panel/CloseButton", nullptr, std::move(callcancel));
    EventTriggerListener::Get(locate("Panel/Buy"), 0.5f).setInteractable(canPay);
}

// The offer is gone before the answer: it may come again at once, when a payment is refused.
void UI_ResurrectionWindow::bind(const char* button, const char* event, BattleScreen::Action action) {
    onClick(button, [this, event, action = std::move(action)] {
        const BattleScreen::Action chosen = action;
        close();
        if (event && chosen) StatHelper::tell("FuHuo", event, "1");
        if (chosen) chosen();
    });
}
