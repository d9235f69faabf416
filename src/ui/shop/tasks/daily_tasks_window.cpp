/*
 * Lists the daily tasks with their activity strip and fills them again on a timer, after a claim
 * and on opening. All of these go through refill(), while TaskBoard draws the rows and boxes and
 * sends the claims for the kind given here.
 */
#include "engine/clock.h"
#include "ui/shop/activities/activity_hub_window.h"
#include "ui/shop/tasks/task_board.h"

namespace {

// The tasks of today. What is counted elsewhere shows here within three seconds.
class UI_EverydayTaskWindow : public TaskBoard {
    void created() override;
    void shown() override { refill(); }
    void frame() override;

    Enum_ActiveType kind() const override { return Enum_ActiveType::DailyTask; }
    void refill() override;
    void goTo(const Ins_TaskStep_Active& task) override;

    float time = 0;
};
COMPONENT(UI_EverydayTaskWindow)

}

static constexpr float secondsBetweenLooks = 3;

void UI_EverydayTaskWindow::created() {
    onClick("Panel/YijianButton", [this] { claimAll(); });
    onClick("Panel/CloseButton", [this] { leave("UI_EverydayTaskWindow"); });
}

void UI_EverydayTaskWindow::refill() {
    // Restarting the time here rather than in frame() means that a claim, which also refills, puts
    // off the next look by a full three seconds.
    time = secondsBetweenLooks;
    const ActiveTaskUI_Daily today{kind()};
    showTasks(today.GetTaskInfo());
    show("Panel/YijianButton", today.isExistFinishTask());
    SetHuoyuedu();
}

void UI_EverydayTaskWindow::frame() {
    time -= Clock::gameDelta();
    if (time <= 0) refill();
}

void UI_EverydayTaskWindow::goTo(const Ins_TaskStep_Active& task) {
    close();
    if (UI_AllActiveWindow::pInit) UI_AllActiveWindow::pInit->Close();
    openDailyTarget(task.gotoType());
}
