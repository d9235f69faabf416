/*
 * Switches one task board between daily and weekly tasks. The chosen kind lives in activeType,
 * which kind() hands to TaskBoard, so the list, the strip, the boxes and the claims follow the
 * tab. Opening and claiming both run refill(), which updates the tabs' red marks and chooses the
 * current kind again, while frame() renews just the countdown.
 */
#include "core/dates.h"
#include "core/texts/time_texts.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "shell/windows/click.h"
#include "shell/windows/frame_counter.h"
#include "shell/windows/pieces.h"
#include "ui/shop/activities/activity_hub_window.h"
#include "ui/shop/tasks/task_board.h"

namespace {

// The activity hub's tab with the tasks of today and of this week. It opens on the kind that was looked at last.
class UI_MissionWindow : public TaskBoard {
    void created() override;
    void shown() override { refill(); }
    void frame() override;

    Enum_ActiveType kind() const override { return activeType; }
    void refill() override;
    void boxesOpened() override;
    void goTo(const Ins_TaskStep_Active& task) override;

    void SetAllTabData() const;
    void choose(Enum_ActiveType type);
    void showCountdown() const;

    Enum_ActiveType activeType = Enum_ActiveType::DailyTask;
    // Paces the countdown, so that its text is not built anew in each frame.
    FrameCounter clock;
};
COMPONENT(UI_MissionWindow)

}

void UI_MissionWindow::created() {
    onClick("Panel/RichangButton", [this] { choose(Enum_ActiveType::DailyTask); });
    onClick("Panel/ZhouChangButton", [this] { choose(Enum_ActiveType::WeekTask); });
    onClick("Panel/YijianButton", [this] { claimAll(); });
    onClick("Panel/CloseButton", [this] { leave("UI_MissionWindow"); });
}

void UI_MissionWindow::refill() {
    SetAllTabData();
    choose(activeType);
}

void UI_MissionWindow::SetAllTabData() const {
    show("Panel/RichangButton/Tips", UserProxy::isHasRedTip_SubFun(E_SubFunUnlockType::DailyTask));
    show("Panel/ZhouChangButton/Tips", UserProxy::isHasRedTip_SubFun(E_SubFunUnlockType::WeekTask));
}

void UI_MissionWindow::boxesOpened() {
    // Opened boxes leave the list of tasks as it is, so the strip and the tabs' marks are enough
    // here.
    SetHuoyuedu();
    SetAllTabData();
}

void UI_MissionWindow::choose(Enum_ActiveType type) {
    // This has to come first: SetHuoyuedu() and showCountdown() below read the kind from
    // activeType and would otherwise draw the tab that was left.
    activeType = type;
    const bool isDaily = type == Enum_ActiveType::DailyTask;
    show("Panel/RichangButton/Active", isDaily);
    show("Panel/ZhouChangButton/Active", !isDaily);
    show("Panel/TitleImageDay", isDaily);
    show("Panel/TitleImageWeek", !isDaily);
    const ActiveTaskUI_Daily view{type};
    showTasks(view.GetTaskInfo());
    SetHuoyuedu();
    EventTriggerListener::Get(locate("Panel/YijianButton"), 0.5f).setInteractable(view.isExistFinishTask());
    // Drawn at once, or the other kind's time would stand there until the clock is next due.
    showCountdown();
}

void UI_MissionWindow::frame() {
    if (clock.isDue()) showCountdown();
}

void UI_MissionWindow::showCountdown() const {
    const std::int64_t left = ActiveTaskUI_Daily{activeType}.refershDownTs() - UserProxy::GetCurrentUnixTimeStamp();
    // From the last second on, the text stays as it was last written.
    if (left < 1) return;
    // With less than a day left the days are dropped: 3661 seconds are written as hours, minutes
    // and seconds, 90061 with a day in front.
    text("Panel/JieshuTimerText", "刷新倒计时:" + timeLeft(left, left < daySeconds ? "hms" : "dhms"));
}

void UI_MissionWindow::goTo(const Ins_TaskStep_Active& task) {
    UI_AllActiveWindow::pInit->Close();
    openDailyTarget(task.gotoType());
}
