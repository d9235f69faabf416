#include "battle/stage/waves/time_manager.h"
#include "battle/world/shared_data.h"
#include "config/rows/heroes.h"
#include "core/texts/time_texts.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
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
        showHero();
        settle(false);
    }
    void showSettled(const FightSettle& result) override {
        text("Panel/Best/BestTime", minutesAndSeconds(result.maxTs()));
    }

private:
    // Each "hero_fox" has a "hero_downcast_fox".
    void showHero() const {
        const std::string_view hero = "hero";
        const sm_hero* row = heroWhoFought();
        if (!row || !row->imgBig.starts_with(hero)) return;
        IconManager::Instance().SetIcon(
            find<Image>("Panel/Hero"), IconPrefixConst::RoleBody, "hero_downcast" + row->imgBig.substr(hero.size()));
    }
};
COMPONENT(UI_BattleFailedWindow)

}
