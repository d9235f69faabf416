#include "battle/world/helper.h"
#include "battle/world/hit.h"
#include "battle/world/shared_data.h"
#include "config/rows/heroes.h"
#include "engine/widgets/widget.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/main_scene.h"
#include "ui/battle/fight/battle_result.h"

#include <algorithm>

namespace {

// The fight is won. Before the world boss and in the tower every fight ends here.
class UI_BattleWinWindow : public BattleResult {
protected:
    void shown() override;
    void showSettled(const FightSettle&) override {}
    std::string nextWindow() const override { return BattleSharedData::IsWorldBoss() ? "UI_WordBossWindow" : ""; }

private:
    void showHero() const;
    void reportHurt();
};
COMPONENT(UI_BattleWinWindow)

}

void UI_BattleWinWindow::shown() {
    UIAudioManager::PlayUISound("zhandoushengli");
    text("Panel/GoldText", "");
    showHero();
    const bool isWorldBoss = BattleSharedData::IsWorldBoss();
    const bool isStoryChallenge =
        MainScene::chooseTab == ETabEnum::tapChallenge && MainScene::subWindow == eChallengeSubWindow::ZhuXian;
    show("Panel/ScrollView", !isWorldBoss && !isStoryChallenge);
    if (isStoryChallenge && !isWorldBoss) fitRows(0);
    show("Panel/Monster", !isWorldBoss);
    show("Panel/Hurt", isWorldBoss);
    isWorldBoss ? reportHurt() : settle(true);
}

void UI_BattleWinWindow::showHero() const {
    const sm_hero* row = heroWhoFought();
    if (!row) return;
    text("Panel/Name/NameText", row->name);
    IconManager::Instance().SetIcon(find<Image>("Panel/IconImage"), IconPrefixConst::RoleBody, row->imgBig);
}

// The server hears how much it was before the way out opens.
void UI_BattleWinWindow::reportHurt() {
    MainScene::subWindow = eChallengeSubWindow::WordBoss;
    const double total = SkillHitSystem::skillHurt;
    text("Panel/GateNumText", "世界BOSS");
    text("Panel/Hurt/HurtNum", GeneralHelper::GetStringHurt(total));
    text("Panel/Hurt/Best/BestHurtNum", GeneralHelper::GetStringHurt(total));
    hide("Panel/OKButton");
    const FightProxy& server = FightProxy::Instance();
    server.WorldBoss_GetSelfRank(whileAlive([this, total](const Vo_WorldBoss_Main& view) {
        const double best = std::max(double(view.selfRankInfo.score), total);
        text("Panel/Hurt/Best/BestHurtNum", GeneralHelper::GetStringHurt(best));
    }));
    const auto leave = [this](const char* notice) {
        return whileAlive([this, notice] {
            text("Panel/GoldText", notice);
            show("Panel/OKButton");
        });
    };
    server.WorldBoss_settle(std::int64_t(total), leave(""), leave("伤害没有送达服务器"));
}
