/*
 * Fills the victory window with the current hero and then splits by the kind of fight. Against the
 * world boss it shows the damage dealt and leaves out settling; otherwise it settles the fight as
 * won. nextWindow names the boss window in the first case and is empty in the second.
 */
#include "battle/world/helper.h"
#include "battle/world/hit.h"
#include "battle/world/shared_data.h"
#include "config/heroes.h"
#include "engine/widgets/widget.h"
#include "player/signed_in.h"
#include "player/vo_hero.h"
#include "shell/audio.h"
#include "shell/icon_manager.h"
#include "shell/main_scene.h"
#include "ui/battle/battle_result.h"

// The fight is won. Before the world boss and in the tower every fight ends here.
class UI_BattleWinWindow : public BattleResult {
protected:
    void shown() override;
    void showSettled(const FightSettle&) override {}
    std::string nextWindow() const override { return BattleSharedData::IsWorldBoss() ? "UI_WordBossWindow" : ""; }

private:
    void showHero() const;
    void showHurt() const;
};
COMPONENT(UI_BattleWinWindow)

void UI_BattleWinWindow::shown() {
    UIAudioManager::PlayUISound("zhandoushengli");
    text("Panel/GoldText", "");
    showHero();
    const bool isWorldBoss = BattleSharedData::IsWorldBoss();
    const bool isStoryChallenge =
        MainScene::chooseTab == ETabEnum::tapChallenge && MainScene::subWindow == eChallengeSubWindow::ZhuXian;
    // The damage replaces both list and monster before the world boss. A story challenge hides the
    // list but keeps the monster.
    show("Panel/ScrollView", !isWorldBoss && !isStoryChallenge);
    show("Panel/Monster", !isWorldBoss);
    show("Panel/Hurt", isWorldBoss);
    isWorldBoss ? showHurt() : settle(true);
}

void UI_BattleWinWindow::showHero() const {
    const auto hero = SignedIn::player.CurHero();
    const sm_hero* row = hero ? hero->Mo() : nullptr;
    // Without a current hero or a row for it, name and picture stay as the window has them.
    if (!row) return;
    text("Panel/Name/NameText", row->name);
    IconManager::Instance().SetIcon(find<Image>("Panel/IconImage"), IconPrefixConst::RoleBody, row->imgBig);
}

void UI_BattleWinWindow::showHurt() const {
    // This is shared state of MainScene, and shown() has already tested it by the time it changes
    // here.
    MainScene::subWindow = eChallengeSubWindow::WordBoss;
    text("Panel/GateNumText", "世界BOSS");
    text("Panel/Hurt/HurtNum", GeneralHelper::GetStringHurt(SkillHitSystem::skillHurt));
    hide("Panel/Hurt/Best");
}
