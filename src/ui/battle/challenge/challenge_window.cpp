#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/wave_manager.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/events/event_manager.h"
#include "core/events/events.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/main_scene.h"
#include "ui/battle/challenge/hard_stage_panels.h"
#include "ui/battle/challenge/start_challenge.h"

#include <algorithm>

namespace {

// The page of the challenge tab: passed stages at harder tiers, and the tower, which is climbed layer by layer.
class UI_ChallengeWindow : public Window {
    void created() override;
    void shown() override;
    void hidden() override;

    void ShowLateResult(const LateResultEvent&);
    void Init() const;
    void showEntries(bool areShown) const;
    void openList() const;
};
COMPONENT(UI_ChallengeWindow)

}

static const std::string story = "Panel/ZhuXianEntry", tower = "Panel/TiaoZhanEntry", list = "Panel/ZhuXianListPanel";

// Each start takes one of the day's chances.
static void climb() {
    const Ins_TowerGateInfo& state = UserProxy::player.gates.TowerGate;
    if (state.CurLayer > WaveManager::MaxTowerLayer()) return UI_TipsWindow::InitFloatDialog("已达到最高层!");
    if (state.TodayChanNum == 0) return UI_TipsWindow::InitFloatDialog("挑战次数不足!");
    const int gateId = GateManager::TowerGateId();
    countChallenge("TiaoZhan_YaoWuCHongXian", std::to_string(gateId));
    MainScene::subWindow = eChallengeSubWindow::YaoWu;
    startChallenge(gateId, state.CurLayer, E_FightModel::Tower);
}

void UI_ChallengeWindow::created() {
    find<UI_ZhuXianListPanel>(list).Init(find<UI_ZhuXianStartPanel>("Panel/ZhuXianStartPanel"));
    onClick(tower + "/BGImage", climb);
    onClick(story + "/BGImage", [this] { openList(); });
    onClick(list + "/Close", [this] { showEntries(true); });
    const auto bindRules = [this](const std::string& entry, const std::string& rules) {
        onClick(entry + "/RuleButton", [this, rules] { show(rules); });
        for (const char* way : {"", "/Close"}) onClick(rules + way, [this, rules] { hide(rules); });
    };
    bindRules(story, "Panel/ZhuxianRulePanel");
    bindRules(tower, "Panel/TiaozhanRulePanel");
}

// One comes back from a fight to where it was started.
void UI_ChallengeWindow::shown() {
    if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    Init();
    if (MainScene::subWindow == eChallengeSubWindow::WordBoss) PanelHelper::Instance().ShowPanel("UI_WordBossWindow");
    showEntries(MainScene::subWindow != eChallengeSubWindow::ZhuXian);
    EventManager::Subscribe(this, &UI_ChallengeWindow::ShowLateResult);
}

void UI_ChallengeWindow::hidden() { EventManager::Unsubscribe(this, &UI_ChallengeWindow::ShowLateResult); }

void UI_ChallengeWindow::ShowLateResult(const LateResultEvent&) {
    Init();
    find<UI_ZhuXianListPanel>(list).refresh();
}

void UI_ChallengeWindow::Init() const {
    const Ins_TowerGateInfo& state = UserProxy::player.gates.TowerGate;
    text(tower + "/CengShuImage/Text",
        "第" + std::to_string(std::min(state.CurLayer, WaveManager::MaxTowerLayer())) + "层");
    text(tower + "/CountText",
        "今日剩余次数:" + std::to_string(state.TodayChanNum) + "/" +
            std::to_string(GameConfigData::Ins().globalsettings().tower_daily_chanceNum));
    show(tower + "/Tips", UserProxy::isHasRedTip_Fun(E_FunUnlockType::YaoWuChongXian));
}

void UI_ChallengeWindow::showEntries(bool areShown) const {
    show(story, areShown);
    show(story + "/Tips", FightProxy::isHasRedTip_Challange());
    show(tower, UserProxy::isUnlock_FunType(E_FunUnlockType::YaoWuChongXian));
    show(list, !areShown);
    for (const char* panel : {"Panel/TiaozhanRulePanel", "Panel/ZhuxianRulePanel", "Panel/ZhuXianStartPanel"})
        hide(panel);
}

void UI_ChallengeWindow::openList() const {
    FightProxy::Instance().ResetChallange_RedMask();
    showEntries(false);
    hide(tower);
}
