// A battle screen of the plainest kind: a joystick, a pause and the number of kills. No fight opens it yet.
#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "engine/app/input.h"
#include "shell/windows/panel_helper.h"
#include "ui/battle/fight/joystick.h"

namespace {

class UI_BattleCanvas : public Window {
public:
    Vec2 joystickMovement;

protected:
    void created() override {
        onClick("TopLeftPanel/btn_Pause", [this] { togglePause(); });
    }

    void frame() override {
        text("TopLeftPanel/Exp/TextExp", "怪物数量：" + std::to_string(GateManager::Instance().GetMonsterNum()));
        if (TimeScale::isPause()) return;
        const Vec2 stick = find<Joystick>("BottomLeftPanel/Joystick").direction();
        joystickMovement = stick == Vec2{} ? Input::direction() : stick;
    }

private:
    // The caption tells what the last tap has done; the first one lets the fight go on.
    void togglePause() {
        bPause = !bPause;
        bPause ? TimeManager::Instance().Resume(false) : TimeManager::Instance().Pause(false);
        text("TopLeftPanel/btn_Pause/Text", bPause ? "继续" : "暂停");
    }

    bool bPause = false;
};
COMPONENT(UI_BattleCanvas)

}
