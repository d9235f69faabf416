#include "ui/battle/fight/fight_window.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/strength/damage_meter.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/field/battlefield.h"
#include "battle/world/helper.h"
#include "battle/world/hero/hero.h"
#include "battle/world/hit.h"
#include "battle/world/shared_data.h"
#include "config/rows/monsters.h"
#include "core/log_helper.h"
#include "core/texts/time_texts.h"
#include "engine/app/input.h"
#include "engine/clock.h"
#include "engine/scene/tween.h"
#include "engine/widgets/widget.h"
#include "engine/world/numbers.h"
#include "services/fights/fight_proxy.h"
#include "shell/settings/settings.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/pieces.h"
#include "ui/battle/boxes/gold_box_window.h"
#include "ui/battle/fight/joystick.h"
#include "ui/battle/fight/pause_window.h"
#include "ui/battle/fight/select_skill_window.h"

#include <algorithm>
#include <cmath>

COMPONENT(UI_BattleMainWindow)

static constexpr const char *expBar = "Panel/TopPanel/ExpSliderBG/ExpSlider",
                            *levelText = "Panel/TopPanel/ExpSliderBG/ExpSlider/LvText";

static float share(double part, double whole) { return whole > 0 ? float(part / whole) : 0; }

// What holds the fight beside the queue. A fallen hero does so also without a window, while the revival is paid for.
static bool isHeldDirectly() {
    if (GateManager::Instance().awaitsRevive()) return true;
    static constexpr std::array windows{"UI_BattlePauselWindow", "UI_TaskDialogWindow"};
    return std::ranges::any_of(
        windows, [](const char* name) { return PanelHelper::Instance().GetPanelShowState(name); });
}

void UI_BattleMainWindow::created() {
    pInit = this;
    current = this;
    if (LevelManager::pInit) LevelManager::pInit->startFight = whileAlive([this] { Init(); });
    ExitBoss();
    for (const char* pause : {"Panel/TopPanel/PauseButton", "PvPPanel/PauseButton"})
        onClick(pause, [this] { OnPauseButtonClick(); });
    text("Panel/TopPanel/Gold/NumText", 0);
    text("Panel/TopPanel/Monter/NumText", 0);
    SetLV(1);
    SetExpSlider(0);
    bindTestButtons();
}

// For the makers of the game: a skill, a skill box, and the measure of each skill's damage.
void UI_BattleMainWindow::bindTestButtons() {
    const auto bind = [this](const char* name, Action action) {
        const std::string button = std::string("Panel/TopPanel/") + name;
        show(button, Settings::debug());
        onClick(button, std::move(action));
    };
    const auto label = [this] {
        text("Panel/TopPanel/TestButton2/Text", SkillHitSystem::statisticsHurtState ? "停止采集" : "开始采集");
    };
    bind("TestButton", [this] { ShowSelectOneSkill([] {}); });
    bind("TestButton1", [this] { PickupSkillBox(); });
    bind("TestButton2", [label] {
        SkillInfoCollectHelper& statistics = SkillInfoCollectHelper::Instance();
        SkillHitSystem::statisticsHurtState ? statistics.StopCollect(true) : statistics.StartCollect();
        label();
    });
    label();
}

void UI_BattleMainWindow::shown() {
    const bool isDuel = BattleSharedData::IsPvPMode(), isWorldBoss = BattleSharedData::IsWorldBoss();
    show("Panel/TopPanel", !isDuel);
    show("PvPPanel", isDuel);
    show("Panel/TopPanel/Hurt", isWorldBoss);
    for (const char* block : {"GateName", "Gold", "Monter", "ExpSliderBG"})
        show(std::string("Panel/TopPanel/") + block, !isWorldBoss);
    if (isWorldBoss) ExitBoss();
    wordBossHurt = 0;
    if (!isWorldBoss) return;
    showHurt();
    FightProxy::Instance().WorldBoss_GetSelfRank(whileAlive([this](const Vo_WorldBoss_Main& view) {
        if (const sm_monster* boss = view.monsterMo()) text("Panel/TopPanel/Hurt/NameText", boss->name);
    }));
}

void UI_BattleMainWindow::hidden() {
    windowLst.clear();
    BattleSharedData::joystickInput = {};
}

void UI_BattleMainWindow::Init() {
    if (BattleSharedData::IsTowerMode()) return; // begins when its skills are chosen
    GateManager& gate = GateManager::Instance();
    gate.StartFight();
    text("Panel/TopPanel/GateName", "第" + std::to_string(gate.GateNum()) + "关:" + gate.GateName());
}

void UI_BattleMainWindow::SetLV(int lv) { text(levelText, lv); }
void UI_BattleMainWindow::ChallengeLevel(int lv) { text(levelText, std::to_string(lv) + "层"); }
void UI_BattleMainWindow::UpdateTimeText(int tsnow) { text("Panel/TopPanel/TimerText", minutesAndSeconds(tsnow)); }

// The world boss has no end: its damage stands in the same place.
void UI_BattleMainWindow::EnterBoss() { show("Panel/TopPanel/BossBG", !BattleSharedData::IsWorldBoss()); }

void UI_BattleMainWindow::SetExpSlider(float value) {
    stopTweens(find<Image>(expBar).object());
    find<Image>(expBar).amount = value;
}

void UI_BattleMainWindow::IncreasesExp(std::int64_t addExp) {
    LogHelper::Log("获取到的经验" + std::to_string(addExp));
    if (BattleSharedData::IsWorldBoss()) return;
    Image& bar = find<Image>(expBar);
    stopTweens(bar.object());
    tween(bar.object(), bar.amount, GateManager::Instance().curExpPercent(), 0.3f,
        [&bar](float amount) { bar.amount = amount; });
}

void UI_BattleMainWindow::UpGradeExp(int lv, Action picked) {
    LogHelper::Log("升级" + std::to_string(lv));
    AfterUpGradeExp();
    SetLV(lv);
    windowLst.push_back({"UI_BattleSelectSkillWindow", std::move(picked)});
}

void UI_BattleMainWindow::ShowSelectOneSkill(Action picked) {
    TimeManager::Instance().Pause(false);
    windowLst.push_back({"UI_BattleSelectSkillWindow", std::move(picked)});
}

void UI_BattleMainWindow::PickupSkillBox() {
    TimeManager::Instance().Pause(false);
    windowLst.push_back({"UI_2026JinnangWindow", {}});
}

void UI_BattleMainWindow::PickupNormalBox() {
    TimeManager::Instance().Pause(false);
    windowLst.push_back({"UI_BattleGoodsBoxWindow", {}});
}

void UI_BattleMainWindow::GameOver(bool win) {
    if (std::exchange(openGameOverWindow, true)) return;
    windowLst.push_back({win ? "UI_BattleWinWindow" : "UI_BattleFailedWindow", {}});
}

void UI_BattleMainWindow::ShowTianQi(int weather) {
    int number = 0;
    for (const char* effect : {"luoye", "luohua", "xiayu", "xiaxue"}) show(effect, ++number == weather);
}

// Showing an effect anew plays it from its start.
void UI_BattleMainWindow::flash(std::string_view effect) const {
    hide(effect);
    show(effect);
}

void UI_BattleMainWindow::BossBianShen(Action done) {
    if (!has("Boss_bianshen")) return done();
    show("Boss_bianshen");
    bianShenAC = std::move(done);
    bianShenTime = 3;
}

void UI_BattleMainWindow::countBanner() {
    if (bianShenTime <= 0) return;
    bianShenTime -= Clock::realDelta();
    if (bianShenTime > 0) return;
    hide("Boss_bianshen");
    if (const Action done = std::exchange(bianShenAC, {})) done();
}

Vec3 UI_BattleMainWindow::GetJoystickDirection() const {
    const Vec2 stick = find<Joystick>("Panel/Joystick").direction();
    const Vec2 way = unit(dot(stick, stick) >= 1e-10f ? stick : Input::direction());
    return {way.x, way.y, 0};
}

// What has not begun, or is over, cannot be given up.
void UI_BattleMainWindow::OnPauseButtonClick() {
    if (!GateManager::startFight() || openWindow || isHeldDirectly()) return;
    TimeManager::Instance().Pause(false);
    const bool isOpen = PanelHelper::Instance().ShowPanel(
        "UI_BattlePauselWindow", [](Object& window) { window.get<UI_BattlePauselWindow>()->Init(); });
    if (!isOpen) TimeManager::Instance().Resume(false);
}

void UI_BattleMainWindow::CloseUILstWindow() {
    openWindow = false;
    ResumeFight();
}

void UI_BattleMainWindow::ResumeFight() {
    if (!openWindow && !isHeldDirectly()) TimeManager::Instance().Resume(false);
}

void UI_BattleMainWindow::HideAllPanel() {
    isLeaving = true;
    hide("Panel/TopPanel");
    hide("PvPPanel");
}

void UI_BattleMainWindow::frame() {
    BattleSharedData::joystickInput = GetJoystickDirection();
    countBanner();
    if (std::exchange(PlayerMoveSystem::playerBehit, false)) {
        flash("shoushang");
        if (HeroActor::pInit) HeroActor::pInit->BeAttack();
    }
    // Whoever lets the fight go on knows only of its own window.
    if (!isLeaving && (openWindow || isHeldDirectly()) && !TimeScale::isPause()) TimeManager::Instance().Pause(false);
    if (counts.isDue()) refresh();
}

void UI_BattleMainWindow::showCount(const char* path, int& shown, int now) {
    if (shown == now) return;
    shown = now;
    text(path, now);
}

void UI_BattleMainWindow::refresh() {
    const GateManager& gate = GateManager::Instance();
    if (BattleSharedData::IsPvPMode())
        find<Image>("PvPPanel/PlayerHP/Slider").amount =
            share(double(playerAttribute.HP), double(playerAttribute.HPMax));
    if (BattleSharedData::IsWorldBoss() && SkillHitSystem::skillHurt != wordBossHurt) showHurt();
    openNext();
    showCount("Panel/TopPanel/Gold/NumText", curGold, gate.GetGold());
    showCount("Panel/TopPanel/Monter/NumText", curMonter, gate.GetMonsterNum());
    find<Image>("Panel/TopPanel/BossBG/BossSlider").amount =
        share(double(gate.GetBossHp()), double(gate.GetBossHpMax()));
    text("Panel/TopPanel/BossBG/NameText", gate.GetBossName());
    if (BattleSharedData::IsMainPlot() || BattleSharedData::IsMainChallenge())
        UpdateTimeText(TimeManager::Instance().TotalSeconds);
}

// Each bar stands for 5000 points; after the third one they begin anew.
void UI_BattleMainWindow::showHurt() {
    wordBossHurt = SkillHitSystem::skillHurt;
    text("Panel/TopPanel/Hurt/NumText", GeneralHelper::GetStringHurt(wordBossHurt));
    const double full = 5000;
    const int bars = 3, index = int(std::fmod(wordBossHurt / full, bars));
    for (int i = 0; i < bars; ++i) {
        const std::string bar = "Panel/TopPanel/Hurt/Bar" + std::to_string(i);
        show(bar, i <= index);
        find<Image>(bar).amount = i < index ? 1 : float(std::fmod(wordBossHurt, full) / full);
    }
}

void UI_BattleMainWindow::openNext() {
    if (openWindow || isLeaving || windowLst.empty() || isHeldDirectly()) return;
    TimeManager::Instance().Pause(false);
    openWindow = true;
    const WindowLstElement element = std::move(windowLst.front());
    windowLst.pop_front();
    open(element);
}

// A window that cannot be opened holds up neither the fight nor who waits for the answer.
void UI_BattleMainWindow::open(const WindowLstElement& element) {
    // Who has fallen, and doesn't rise, chooses no skill any more.
    const bool comesTooLate = element.callback && GateManager::Instance().m_GateBattlingInfo->hp < 1;
    const bool isOpen = !comesTooLate && PanelHelper::Instance().ShowPanel(element.Name, [&](Object& window) {
        if (auto* choice = window.get<UI_BattleSelectSkillWindow>()) choice->Init(element.callback);
        if (auto* box = window.get<UI_BattleGoodsBoxWindow>()) box->Init();
    });
    if (isOpen) return;
    if (element.callback) element.callback();
    CloseUILstWindow();
}
