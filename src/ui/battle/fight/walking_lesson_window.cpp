#include "engine/clock.h"
#include "shell/windows/panel_helper.h"

namespace {

// Shows a new player how to walk, for three seconds of the fight.
class UI_NewbieStickWindow : public Window {
public:
    void Init(const std::function<void()>&) {} // showing it is enough

protected:
    void frame() override {
        const bool isChoosing = PanelHelper::Instance().GetPanelShowState("UI_BattleSelectSkillWindow");
        show("Panel", !isChoosing);
        if (isChoosing) return;
        closeTime -= Clock::gameDelta();
        if (closeTime <= 0) object().setActive(false);
    }

private:
    float closeTime = 3;
};
COMPONENT(UI_NewbieStickWindow)

}
