/*
 * Shows the tasks of a seven-day event, one day at a time, above a shared strip of activity
 * points. Opening the window finds the last open day and selects it; a later refill, as after a
 * claim, stays on the day that is being looked at. Claims and boxes are handled by TaskBoard for
 * the whole event, not for the selected day.
 */
#include "core/dates.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "shell/windows/click.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/pieces.h"
#include "ui/shop/activities/activity_hub_window.h"
#include "ui/shop/tasks/task_board.h"

namespace {

// The activity hub's tab of the event of seven days. Each day brings its tasks; those of past days stay open.
class UI_7DayWindow : public TaskBoard {
    void created() override;
    void shown() override;
    void frame() override;

    Enum_ActiveType kind() const override { return Enum_ActiveType::happy_Day7; }
    void refill() override;
    void goTo(const Ins_TaskStep_Active& task) override;
    void showRewardsOf(const Ui& row, const std::vector<ItemVo>& rewards) const override;

    void SetAllTabData();
    void SetOneTabData(int day);
    void showCountdown() const;

    FrameCounter clock;
    // Both count from 1, as the names of the tabs do.
    int findLock = 1, ClickTabIndex = 1; // the last day that has come, the day that is looked at
};
COMPONENT(UI_7DayWindow)

}

static constexpr int eventDays = 7;

static std::string tabOf(int day) { return "Panel/TabPanel/" + std::to_string(day); }

void UI_7DayWindow::created() {
    onClick("Panel/YijianButton", [this] { claimAll(); });
    onClick("Panel/CloseButton", [this] { leave("UI_7DayWindow"); });
    for (int day = 1; day <= eventDays; ++day) onClick(tabOf(day) + "/ClickImage", [=, this] { SetOneTabData(day); });
}

void UI_7DayWindow::shown() {
    // findLock has to be brought up to date before it is copied, or the window would open on the
    // last day known from an earlier visit.
    SetAllTabData();
    ClickTabIndex = findLock;
    refill();
}

void UI_7DayWindow::refill() {
    SetAllTabData();
    SetOneTabData(ClickTabIndex);
    SetHuoyuedu();
    showCountdown();
    // Asks about the whole event, as claimAll() does, so a finished task of another day enables
    // the button too. Choosing a tab therefore need not touch it.
    EventTriggerListener::Get(locate("Panel/YijianButton"), 0.5f)
        .setInteractable(ActiveTaskUI_7day().isExistFinishTask());
}

void UI_7DayWindow::SetAllTabData() {
    for (const Item_7Day& day : ActiveTaskUI_7day().GetTask_7DayInfo()) {
        const std::string tab = tabOf(day.day);
        show(tab + "/Tips", day.isExistFinishTask());
        // isLock is true for a day that is open: such a tab shows its Active part and takes taps,
        // while a closed one draws its plain image and has no ClickImage to hit.
        show(tab + "/Active", day.isLock);
        show(tab + "/ClickImage", day.isLock);
        find<Image>(tab).drawn = !day.isLock;
        // The last open day in the list wins: with days 1 to 3 open this ends at 3. If none is
        // open, the earlier value stays, which is 1 at first.
        if (day.isLock) findLock = day.day;
    }
}

void UI_7DayWindow::SetOneTabData(int day) {
    // Remembered for refill(), which draws this day again after a claim.
    ClickTabIndex = day;
    for (int other = 1; other <= eventDays; ++other) show(tabOf(other) + "/Active/Select", other == day);
    showTasks(Item_7Day{day}.GetTaskInfo());
}

// The points and one prize.
void UI_7DayWindow::showRewardsOf(const Ui& row, const std::vector<ItemVo>& rewards) const {
    // With one reward ItemPrefab1 is filled and ItemPrefab2 hidden; a third reward would not be
    // drawn.
    for (std::size_t i = 0; i < 2; ++i) {
        const std::string cell = "ItemPrefab" + std::to_string(i + 1);
        row.show(cell, i < rewards.size());
        if (i < rewards.size()) SetItemData(row.find<Widget>(cell), rewards[i]);
    }
}

void UI_7DayWindow::frame() {
    if (clock.isDue()) showCountdown();
}

void UI_7DayWindow::showCountdown() const {
    const std::int64_t left = ActiveTaskUI_7day().refershDownTs() - UserProxy::GetCurrentUnixTimeStamp();
    if (left < 1) return;
    // Minutes appear just within the last day; before that, days and hours are enough.
    text("Panel/JieshuTimerText", "结束倒计时:" + timeLeft(left, left < daySeconds ? "hm" : "dh"));
}

void UI_7DayWindow::goTo(const Ins_TaskStep_Active& task) {
    UI_AllActiveWindow::pInit->Close();
    openTarget(task.gotoType());
}
