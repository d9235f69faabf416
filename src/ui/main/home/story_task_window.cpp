/*
 * Shows the player's current story task and offers one of two ways on: to claim its reward or to
 * go where it is done. No task is kept here: Init(), claim() and goTo() each ask TaskProc anew, so
 * each must cope with there being none. After a claim the same window is filled again with what
 * TaskProc then gives.
 */
#include "ui/main/home/story_task_window.h"

#include "config/rows/tasks.h"
#include "core/texts/str_parser.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/activities/activity_hub_window.h"
#include "ui/shop/tasks/task_board.h"

COMPONENT(UI_TaskInfoWindow)

void UI_TaskInfoWindow::created() {
    for (const char* around : {"Panel/ClickImage", "Panel/CloseButton"}) onClick(around, [this] { close(); });
    onClick("Panel/GetButton", [this] { claim(); });
    onClick("Panel/GoButton", [this] { goTo(); });
}

// The guide may have waited for the screen to be free.
void UI_TaskInfoWindow::hidden() {
    // The window can also be hidden while the scene or the program ends; the guide is checked only
    // while the main screen is there.
    if (UI_BaseMainWindow::Instance && !Scenes::isShuttingDown()) UserProxy::CheckGuide();
}

void UI_TaskInfoWindow::Init() {
    const Ins_TaskStep_Active* task = TaskProc::GetTaskInfo();
    const sm_activeTask* row = task ? task->Mo() : nullptr;
    // A task without a row in the configuration counts as no task.
    if (!row) return object().setActive(false); // on its first opening the registry does not know it yet
    text("Panel/NameText", std::string(row->name));
    text("Panel/DescText", std::string(row->des));
    showItems(
        locate("Panel/ScrollView/Viewport/ItemPrefab"), locate("Panel/ScrollView/Viewport/Content"), task->reward());
    // Exactly one of the two buttons is there, so an unfinished task cannot be claimed from here.
    show("Panel/GetButton", task->isFinish());
    show("Panel/GoButton", !task->isFinish());
}

void UI_TaskInfoWindow::claim() {
    const Ins_TaskStep_Active* task = TaskProc::GetTaskInfo();
    if (!task) return close();
    TaskProc::Instance().ActiveTaskRewardSettle(task->uid, whileAlive([this](const std::vector<ItemVo>& items) {
        showRewards(items);
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
        // Reads the task again, as the one just settled is done with; with none left this hides
        // the window.
        Init();
    }));
}

void UI_TaskInfoWindow::goTo() {
    const Ins_TaskStep_Active* task = TaskProc::GetTaskInfo();
    const Enum_GotoType target = task ? task->gotoType() : Enum_GotoType::Unknown;
    // Target and stage are copied out before the window closes. The number matters only for
    // MainGate_Fight; without a task the target is Unknown and ends in the default case.
    const int gate = task ? StrParser::number<int>(task->paras()) : 0;
    close();
    switch (target) {
    case Enum_GotoType::MainGate_Fight:
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->ToMapChapter(gate);
        return;
    case Enum_GotoType::QiLing:
    case Enum_GotoType::FengYin:
        // Both targets share one tab: FengYin opens its page 1, QiLing its page 0. Without a tab
        // bar nothing opens.
        if (const auto tabs = UI_BottomTabWindow::Instance)
            tabs->TabClick(ETabEnum::tapQiling, target == Enum_GotoType::FengYin ? 1 : 0);
        return;
    case Enum_GotoType::Rank:
        PanelHelper::Instance().ShowPanel("UI_RankWindow");
        return;
    case Enum_GotoType::DailyTask:
    case Enum_GotoType::WeekTask:
        return UI_AllActiveWindow::Open(E_FunUnlockType::ActiveTask);
    default:
        return TaskBoard::openTarget(target);
    }
}
