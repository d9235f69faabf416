#include "ui/main/home/home_window.h"

#include "account/sdk_call_back.h"
#include "config/rows/settings.h"
#include "config/rows/tasks.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/events/event_manager.h"
#include "core/texts/time_texts.h"
#include "engine/clock.h"
#include "engine/templates/template.h"
#include "engine/widgets/animator.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "services/activities/active_proc.h"
#include "services/fights/fight_proxy.h"
#include "services/shop/pay_proxy.h"
#include "shell/dialogs/loading_window.h"
#include "shell/dialogs/tips_window.h"
#include "shell/settings/settings.h"
#include "shell/windows/click.h"
#include "ui/common/celebrations.h"
#include "ui/main/home/story_task_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/main/stages/stage_list_window.h"
#include "ui/main/stages/stage_reward_window.h"
#include "ui/shop/activities/activity_hub_window.h"

COMPONENT(UI_BaseMainWindow)

using Fun = E_FunUnlockType;

namespace {

// What a button opens, which function of the game it belongs to, and whether that one hides it while it is locked.
struct Feature {
    const char *button, *window;
    Fun function = Fun::None;
    bool isLockable = false;
};

}

static constexpr Feature features[]{
    {"SettingButton", "UI_SettingWindow"},
    {"AnnounButton", "UI_AnnouncementWindow", Fun::Announcement},
    {"MailButton", "UI_MailWindow", Fun::Mail},
    {"ButtonLeftPanel/YuanBaoShopButton", "UI_YuanBaoShopWindow", Fun::YuanBaoBuyItemInfos, true},
    {"Guankayulan", "UI_GateRewardWindow"},
    {"ButtonRightPanel/Xianshihuodong", "UI_AllActiveWindow", Fun::Happy_7Day, true},
    {"ButtonRightPanel/Huodong", "UI_AllActiveWindow", Fun::ActiveTask, true},
    {"Paihangbang", "UI_RankWindow", Fun::Rank, true},
    {"ButtonLeftPanel/Shouchong", "UI_FirstRechargeWindow", Fun::FirstRecharge, true},
    {"ButtonLeftPanel/TiaoShi", "UI_TiaoShiWindow"},
    {"ButtonRightPanel/ZhuanPan", "UI_LuckTurntableWindow", Fun::Lottery, true},
    {"ButtonRightPanel/Xiantu", "UI_AllActiveWindow", Fun::Experience, true},
    {"BeiBao", "UI_PacketageWindow"},
    {"EverydayTask", "UI_EverydayTaskWindow"},
    {"ButtonLeftPanel/ZaiXian", "UI_OnlineRewardsWindow", Fun::OnlineInfos, true},
    {"ButtonRightPanel/WordBoss", "UI_WordBossWindow", Fun::WorldBoss, true},
    {"ButtonLeftPanel/Duiduipeng", "UI_VededivirorizWindow", Fun::FlipCardLottery, true},
    {"TiaoZhanPrizeButton", "UI_GateListPrizesWindow"},
    {"ButtonLeftPanel/Yueka", "UI_MonthlyCardWindow"},
    {"Sanjiexunbao", "UI_2026XunbaoWindow"},
};

static const std::string panel = "Panel/", sweepButton = "Panel/NewSaodangButton",
                         sweepText = "Panel/NewSaodangButton/SaodangNumText",
                         onlineClock = "Panel/ButtonLeftPanel/ZaiXian/txt_Time";
static constexpr int endless = 99999999;

static void openWindow(const std::string& window, Fun function) {
    if (window == "UI_AllActiveWindow") return UI_AllActiveWindow::Open(function);
    PanelHelper::Instance().ShowPanel(window, [](Object& opened) {
        if (auto* preview = opened.get<UI_GateRewardWindow>()) preview->Init();
    });
}

void UI_BaseMainWindow::created() {
    Instance = this;
    Celebrations::begins = true;
    UserProxy::Instance().SetAnimation(1);
    for (const Feature& feature : features)
        onClick(panel + feature.button, [&feature] { openWindow(feature.window, feature.function); });
    show("Panel/ButtonLeftPanel/TiaoShi", Settings::debug());
    onClick(sweepButton, [this] { sweep(); });
    onClick("Panel/TaskInfo/ClickImage", [] {
        PanelHelper::Instance().ShowPanel(
            "UI_TaskInfoWindow", [](Object& opened) { opened.get<UI_TaskInfoWindow>()->Init(); });
    });
    text(onlineClock, "");
    later(0.3f, [this] { AfterInit(); });
}

void UI_BaseMainWindow::destroyed() { Celebrations::begins = false; }

void UI_BaseMainWindow::shown() {
    find<Animator>("Panel").play("ui_mai_open");
    showDay();
    EventManager::Subscribe(this, &UI_BaseMainWindow::ShowChapterUnlock);
    EventManager::Subscribe(this, &UI_BaseMainWindow::ShowLateResult);
}

void UI_BaseMainWindow::hidden() {
    EventManager::Unsubscribe(this, &UI_BaseMainWindow::ShowChapterUnlock);
    EventManager::Unsubscribe(this, &UI_BaseMainWindow::ShowLateResult);
}

void UI_BaseMainWindow::showDay() {
    daysSignedIn = player().privateState.day7_accumulate;
    askOnlineTime();
    RefreshUI();
    refreshMainScreen();
}

void UI_BaseMainWindow::showGate() const {
    const GateInfoVo gate{player().gates.CurrentGateId};
    text("Panel/GateName/NameText", gate.name());
    text("Panel/GateChoosePanel/HightScore", gate.isPass() ? "已通关" : survivalTime(gate.maxTs()));
    const int preview = player().GetPreviewGateIndex(); // 0 when all are passed
    show("Panel/Guankayulan", preview);
    text("Panel/Guankayulan/Num", "第" + std::to_string(preview) + "关");
}

// The task of the main story, as long as there is one.
void UI_BaseMainWindow::SetTaskInfo() const {
    const Ins_TaskStep_Active* task = TaskProc::GetTaskInfo();
    const sm_activeTask* row = task ? task->Mo() : nullptr;
    show("Panel/TaskInfo", row);
    if (!row) return;
    const std::string progress = "(" + std::to_string(task->cur) + "/" + std::to_string(task->max()) + ")";
    text("Panel/TaskInfo/TaskText", std::string(row->name) + progress);
    show("Panel/TaskInfo/Tips", task->isFinish());
}

void UI_BaseMainWindow::RefreshTips() {
    TaskProc::Instance().RefreshTaskInfo(whileAlive([this] { SetTaskInfo(); }));
    SetTaskInfo();
    for (const Feature& feature : features) {
        const std::string button = panel + feature.button;
        if (feature.isLockable) show(button, UserProxy::isUnlock_FunType(feature.function));
        if (feature.function != Fun::None) show(button + "/Tips", UserProxy::isHasRedTip_Fun(feature.function));
    }
    show(sweepButton, UserProxy::isUnlock_FunType(Fun::SweepBotton));
    show("Panel/TiaoZhanPrizeButton/Tips", UserProxy::isGateRewardRed_Main());
    show("Panel/EverydayTask/Tips", UserProxy::isHasRedTip_SubFun(E_SubFunUnlockType::DailyTask));
}

void UI_BaseMainWindow::RefreshUI() {
    showGate();
    map().build();
    const int passed = player().gates.maxPassGateNumId();
    const bool canSweep = player().gates.UnlockedGatesMaxId && passed > 0;
    enableSweep(canSweep);
    text(sweepButton + "/MaxGateText", canSweep ? "第" + std::to_string(passed) + "关" : "第一关");
    if (!canSweep) return text(sweepText, "关卡通关后可解锁扫荡功能");
    const bool isEndless = player().privateState.isHonourCardValid();
    fightSweepNum =
        isEndless ? endless : GameConfigData::Ins().globalsettings().sweepMaxNum - player().gates.fightSweepNum;
    show(sweepText, !isEndless);
    text(sweepText, "本日免费扫荡次数剩余:" + std::to_string(fightSweepNum) + "次");
    checkSweep();
}

void UI_BaseMainWindow::enableSweep(bool isEnabled) {
    EventTriggerListener::Get(locate(sweepButton), 0.5f).setInteractable(isEnabled);
}

// Without free sweeps left, an advert earns one more, but not at once after the last.
void UI_BaseMainWindow::checkSweep() {
    if (fightSweepNum > 0) return;
    const std::int64_t wait = player().gates.fightSweepTs - UserProxy::GetCurrentUnixTimeStamp();
    enableSweep(wait < 1);
    text(sweepText, wait < 1 ? "看广告可继续扫荡" : twoDigits(wait % 60) + "秒后可继续扫荡");
}

void UI_BaseMainWindow::sweep() {
    enableSweep(false);
    if (player().CurTili() < GameConfigData::Ins().globalsettings().sweep_cost_tili) {
        UI_TipsWindow::InitFloatDialog("体力不足");
        return enableSweep(true);
    }
    if (fightSweepNum > 0) return fightSweep();
    if (player().gates.fightSweepTs < UserProxy::GetCurrentUnixTimeStamp())
        SDKCallBack::GuangGao(whileAlive([this](const std::string&) { fightSweep(); }));
}

void UI_BaseMainWindow::fightSweep() {
    FightProxy::Instance().FightSweep(whileAlive([this](const std::vector<ItemVo>& items) {
        showRewards(items);
        enableSweep(true);
        RefreshTips();
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
        RefreshUI();
    }),
        whileAlive([this] { enableSweep(true); }));
}

// The server counts the time in the game; the clock here runs on from its answer.
void UI_BaseMainWindow::askOnlineTime() {
    if (!UserProxy::isUnlock_FunType(Fun::OnlineInfos)) return hide("Panel/ButtonLeftPanel/ZaiXian");
    ActiveProc::Instance().GetOnlineInfo(whileAlive([this](const OnlineGiftInfo_RetVo& ret) {
        totalSeconds = ret.onlineGiftts;
        if (totalSeconds >= 1) text(onlineClock, GetOnlineTime());
    }));
}

std::string UI_BaseMainWindow::GetOnlineTime() const {
    if (totalSeconds < 1) return "";
    const std::int64_t days = totalSeconds / daySeconds;
    return (days ? std::to_string(days) + "." : "") + timeOfDay(totalSeconds);
}

void UI_BaseMainWindow::countOnlineTime() {
    if (totalSeconds <= 0) return;
    onlineTime -= Clock::gameDelta();
    if (onlineTime > 0) return;
    const bool isUnlocked = UserProxy::isUnlock_FunType(Fun::OnlineInfos);
    show("Panel/ButtonLeftPanel/ZaiXian", isUnlocked);
    onlineTime = isUnlocked ? onlineTime + 1 : 0;
    totalSeconds = isUnlocked ? totalSeconds + 1 : 0;
    if (isUnlocked) text(onlineClock, GetOnlineTime());
}

void UI_BaseMainWindow::frame() {
    if (daysSignedIn != player().privateState.day7_accumulate) showDay(); // midnight has passed
    countOnlineTime();
    if (sweepCheck.isDue()) checkSweep();
}

void UI_BaseMainWindow::AfterInit() {
    map().playChapterAni = false;
    later(1, [this] { IamReady(); });
}

// The overlay takes all taps from the end of the loading screen until the first celebration is there.
void UI_BaseMainWindow::IamReady() {
    PanelHelper::Instance().ShowPanel("UI_WaitingForWindow");
    if (UI_LoadingWindow::pInit) UI_LoadingWindow::pInit->Hide(2);
    Celebrations::begins = false;
    LevelUP();
    PanelHelper::Instance().ClosePanel("UI_WaitingForWindow");
}

void UI_BaseMainWindow::LevelUP() {
    Celebrations::level(whileAlive([this] { UnlockFunc(); }));
}

void UI_BaseMainWindow::UnlockFunc() {
    Celebrations::functions(whileAlive([this] { UnlockSkill(); }));
}

void UI_BaseMainWindow::UnlockSkill() {
    Celebrations::skills(whileAlive([this] { FirstRecharge(); }));
}

// The road is free: a new chapter may show itself, and the guide that waits begins.
void UI_BaseMainWindow::FirstRecharge() {
    map().playChapterAni = true;
    UserProxy::CheckGuide();
    if (PayProxy::FirstRechargeUI_OpenTip()) PanelHelper::Instance().ShowPanel("UI_FirstRechargeWindow");
}

void refreshMainScreen() {
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->Refresh();
    if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
}
