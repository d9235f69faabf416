/*
 * Fills the defeat window in three steps: the time of this fight on creation, the sound and the
 * settling as lost when shown, and the best time once the settled result arrives.
 */
#include "battle/stage/time_manager.h"
#include "core/time_texts.h"
#include "shell/audio.h"
#include "shell/pieces.h"
#include "ui/battle/battle_result.h"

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
