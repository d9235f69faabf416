#include "account/panels/form_manager.h"
#include "account/panels/panel_listeners.h"
#include "account/play_time_report.h"
#include "engine/widgets/animator.h"
#include "shell/host/host_queries.h"
#include "shell/settings/settings.h"

#include <algorithm>

namespace {

// The small button that stays over the game of who has signed in with an account of ours. It is dragged along the edges
// of the screen, and opens a menu.
class FloatPanel : public BaseUIForm {
public:
    FloatPanel() { curUIType = UIType::Float; }

private:
    void Init() override {
        object().add<PlayTimeReport>();
        DragUtils& button = find<DragUtils>("ButtonPanel/MainImage");
        button.OnClickHandler = [this] { IsOpenPanl(!isOpenPanl); };
        button.OnBeginDragHandler = [this] {
            if (isOpenPanl) IsOpenPanl(false);
        };
        button.OnEndDragHandler = [this] { rest(); };
        onTap("ButtonPanel/Image0", [this] {
            HostQueries::CallJavaFunction("openUrl", {Settings::get("web_site")});
            IsOpenPanl(false);
        });
        leadFrom("ButtonPanel/Image2", "ResetPassPanel");
        leadFrom("ButtonPanel/Image3", "CloseFloatPanel");
        // Its canvas lies just before that of the game's own question, and behind all windows that want the key.
        find<BackKey>("Exit").pressed = [] { UIFormManager::GetInstance().OnEscape(); };
    }

    // Its menu is closed whenever it comes back.
    void Display(BaseUIForm* _parent, const Data& data) override {
        isOpenPanl = false;
        BaseUIForm::Display(_parent, data);
    }

    Widget& place() const { return find<Widget>("ButtonPanel"); }

    void leadFrom(std::string_view item, const std::string& panel) {
        onTap(item, [this, panel] {
            UIFormManager::GetInstance().ShowUIForm(panel);
            IsOpenPanl(false);
        });
    }

    void IsOpenPanl(bool isOpen) {
        isOpenPanl = isOpen;
        find<Animator>("ButtonPanel")
            .play(std::string(isOpen ? "Open" : "Close") + "AnimationOn" + (isOnLeft ? "Left" : "Right"));
    }

    // Where it was dropped, at the nearer edge, and never above or below the screen.
    void rest() {
        const Box screen = find<Widget>().box();
        const float half = place().width() / 2, middle = (screen.min.x + screen.max.x) / 2;
        const Vec2 at = place().localPosition();
        isOnLeft = at.x <= middle;
        const float y = std::clamp(at.y, screen.min.y + half, screen.max.y - half);
        place().setLocalPosition({isOnLeft ? screen.min.x + half : screen.max.x - half, y});
    }

    bool isOnLeft = true, isOpenPanl = false;
};
COMPONENT(FloatPanel)

}
