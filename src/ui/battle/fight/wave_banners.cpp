#include "battle/stage/battle_screen.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "shell/resources/audio.h"
#include "shell/windows/panel_helper.h"

namespace {

// Tells that something is coming, and goes by itself, also while the fight stands still.
class PassingBanner : public Window, public WaveBanner {
public:
    void Init(int) override { invsec = 2.4f; }

protected:
    void created() override { runInRealTime(object()); }
    void frame() override {
        invsec -= Clock::realDelta();
        if (invsec <= 0) close();
    }

private:
    float invsec = 2.4f;
};

}

class UI_BattleWarningWindow : public PassingBanner {};
COMPONENT(UI_BattleWarningWindow)

namespace {

class UI_BattleBossWarningWindow : public PassingBanner {
public:
    void Init(int itype) override {
        UIAudioManager::PlayUISound("BossChuChang");
        PassingBanner::Init(itype);
    }
};
COMPONENT(UI_BattleBossWarningWindow)

}
