#include "battle/stage/waves/time_manager.h"
#include "core/texts/time_texts.h"
#include "shell/resources/audio.h"
#include "shell/windows/pieces.h"
#include "ui/battle/fight/battle_result.h"

namespace {

// The fight is lost; what was collected stays the player's.
class UI_BattleFailedWindow : public BattleResult {
protected:
    void created() override {
        BattleResult::created();
        text("Panel/TimeText", minutesAndSeconds(TimeManager::Instance().TotalSeconds));
    }
    void shown() override {
        UIAudioManager::PlayUISound("RenWuShiBai");
        settle(false);
    }
    void showSettled(const FightSettle& result) override {
        text("Panel/Best/BestTime", minutesAndSeconds(result.maxTs()));
    }
};
COMPONENT(UI_BattleFailedWindow)

}
