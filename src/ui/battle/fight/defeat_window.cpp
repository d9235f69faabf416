#include "battle/stage/waves/time_manager.h"
#include "battle/world/shared_data.h"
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
        if (!BattleSharedData::IsMainChallenge() && !BattleSharedData::IsPvPMode()) return;
        // These keep neither finds nor times. What is left moves to the middle.
        for (const char* kept : {"Panel/Comfort", "Panel/Best"}) hide(kept);
        for (const char* left : {"Panel/TimeCaption", "Panel/TimeText"}) locate(left).position.x = 0;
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
