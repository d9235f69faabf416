/*
 * Draws what the task windows have in common and carries out their taps. A window passes its tasks
 * to showTasks() and calls SetHuoyuedu() for the strip; both read the kind of activity from the
 * virtual kind(). Claims go to TaskProc and come back through callbacks that show the rewards and
 * then call the window's refill() or boxesOpened(), since the rows and boxes hold the state they
 * were drawn with. The remaining functions lead from a task to the place where it can be done.
 */
#include "ui/shop/tasks/task_board.h"

#include "config/rows/tasks.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/task_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/windows/pieces.h"
#include "ui/common/box_contents_window.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/common/item_info_window.h"
#include "ui/common/show_reward_panel.h"
#include "ui/growth/treasures/treasure_hunt_window.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/tab_bar_window.h"

#include <algorithm>

using State = Enum_TaskCardStateType;

void showRewardCells(const Ui& row, const std::vector<ItemVo>& rewards) {
    for (std::size_t place = 0;; ++place) {
        const std::string path = "Item" + std::to_string(place);
        // The row decides how many cells there are, and the first missing number ends the search.
        // Three rewards in a row with two cells leave the third undrawn.
        if (!row.has(path)) return;
        row.show(path, place < rewards.size());
        if (place < rewards.size()) showItem(row.find<Widget>(path), rewards[place]);
    }
}

void TaskBoard::SetHuoyuedu() {
    const ActiveBoxUI points{kind()};
    const Widget& strip = find<Widget>("Panel/Top");
    strip.text("Huoyuedu/Num", points.curActivePoint());
    // The event of seven days has no overall bar to fill, just the segments below.
    if (kind() != Enum_ActiveType::happy_Day7) strip.find<Image>("jindutiao").amount = std::min(points.progress(), 1.f);
    const std::vector<ActivePointBoxInfo> boxes = points.boxList();
    for (std::size_t place = 0;; ++place) {
        const std::string box = "Box" + std::to_string(place), segment = "jindutiao/" + std::to_string(place);
        if (!strip.has(box)) return;
        strip.show(box, place < boxes.size());
        // Box widgets beyond the list have been hidden above and must not index into it; the loop
        // still goes on to hide the others.
        if (place >= boxes.size()) continue;
        // Each segment shows its own box's progress: 1.4 fills it, a negative value leaves it
        // empty.
        strip.find<Image>(segment).amount = std::clamp(boxes[place].progress, 0.f, 1.f);
        showBox(strip.find<Widget>(box), boxes[place]);
    }
}

// Some boxes show their best reward in place of a chest.
void TaskBoard::showBox(const Widget& box, const ActivePointBoxInfo& info) {
    const bool isTaken = info.isHasReceived(), isReached = info.isCanReceived();
    // Both are needed for the picture of a reward: a place for it in the widget and a reward to
    // show. Otherwise the chest is drawn, closed or open.
    const std::optional<ItemVo> best = box.has("ItemPrefab") ? info.reward_show() : std::nullopt;
    box.show("Close", !best && !isTaken);
    box.show("Open", !best && isTaken);
    if (box.has("ItemPrefab")) box.show("ItemPrefab", best.has_value());
    if (best) {
        showItem(box.find<Widget>("ItemPrefab"), *best);
        box.show("ItemPrefab/Duigou", isTaken);
    }
    box.show("Tips", isReached && !isTaken);
    // A taken box loses its tap area, which is why the handler below need not ask about isTaken.
    box.show("ClickImage", !isTaken);
    box.text("NumText", info.pointId);
    Object* anchor = &box.find<Widget>("ClickImage").object();
    // The handler keeps isReached, best and info as they were when the box was drawn. A box that
    // becomes reachable later tells its contents until SetHuoyuedu() runs again.
    box.onClick("ClickImage", [=, this] {
        if (isReached) return openBoxes();
        if (best) return UI_EquipmentInfoWindow::Open(*best, anchor);
        PanelHelper::Instance().ShowPanel("UI_IncludeItemsWindow",
            [=](Object& window) { window.get<UI_IncludeItemsWindow>()->Init(info.reward(), anchor); });
    });
}

void TaskBoard::openBoxes() {
    // The request names the kind of activity and no single box.
    TaskProc::Instance().TaskBoxReceived(kind(), whileAlive([this](const std::vector<ItemVo>& rewards) {
        showRewards(rewards);
        boxesOpened();
        UI_TipsWindow::InitFloatDialog("领取宝箱成功");
    }));
}

// Shared by the claim of one task and the claim of all, so both end in the same refill.
RewardAction TaskBoard::claimed() {
    return whileAlive([this](const std::vector<ItemVo>& rewards) {
        showRewards(rewards);
        refill();
    });
}

void TaskBoard::claimAll() { TaskProc::Instance().TaskPrizesAllreceived(kind(), claimed()); }

void TaskBoard::showTasks(const std::vector<Ins_TaskStep_Active>& tasks, std::string_view list) {
    rows(list, tasks, [this](const Widget& row, const Ins_TaskStep_Active& task) {
        showRewardsOf(row, task.reward());
        // The three states exclude one another, so at most one of GoButton, GetButton and Already
        // is visible.
        setProgress(row, "Slider", task.cur, task.max());
        row.show("GoButton", task.state == int(State::ing));
        row.show("GetButton", task.state == int(State::finish));
        row.show("Already", task.state == int(State::drawed));
        // A task without a row in the configuration keeps whatever text the row already has.
        if (const sm_activeTask* about = task.Mo()) row.text("DescText", about->des);
        row.onClick(
            "GetButton", [this, uid = task.uid] { TaskProc::Instance().ActiveTaskRewardSettle(uid, claimed()); });
        // The task is copied, as the list it came from may be gone by the time of the tap.
        row.onClick("GoButton", [this, task] { goTo(task); });
    });
}

void TaskBoard::ShowRewardListWindow(Vec2 worldPosition, const std::vector<ItemVo>& rewards) const {
    find<ShowRewardPanel>("Panel/ShowRewardPanel").Open(worldPosition, rewards, kind() != Enum_ActiveType::happy_Day7);
}

void TaskBoard::leave(const std::string& window) const {
    refreshMainScreen();
    PanelHelper::Instance().ClosePanel(window);
}

static void openTab(ETabEnum tab) {
    // Without a tab bar the request is dropped.
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->TabClick(tab);
}

void TaskBoard::openTarget(Enum_GotoType target) {
    if (target == Enum_GotoType::Equip) openTab(ETabEnum::tapEquip);
    if (target == Enum_GotoType::Shop) openTab(ETabEnum::tabShop);
    if (target == Enum_GotoType::ChallengeGate_Fight) openTab(ETabEnum::tapChallenge);
    if (target == Enum_GotoType::BuyTiliUI) PanelHelper::Instance().ShowPanel("UI_BuyTiliWindow");
}

void TaskBoard::openDailyTarget(Enum_GotoType target) {
    // These two targets are handled here alone; the rest falls through to openTarget().
    if (target == Enum_GotoType::MainGate_Fight) return openTab(ETabEnum::tapGate);
    if (target == Enum_GotoType::TreasureHunt) return UI_2026XunbaoWindow::OpenPermanent();
    openTarget(target);
}
