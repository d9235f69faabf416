/*
 * Switches between the event's three panels and keeps the red dots on their tabs; the task and
 * shop panels are defined here as well. The window sets pInit in created, and the panels use it
 * without a check, so they need this window around them. choose hides every panel and shows one,
 * whose shown fills it from the current state. Answers to requests redraw the panel in the same
 * way.
 */
#include "ui/shop/activities/flip_cards_window.h"

#include "core/texts/time_texts.h"
#include "engine/widgets/widget.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/main/home/home_window.h"
#include "ui/shop/activities/exchange_row.h"
#include "ui/shop/tasks/task_board.h"

COMPONENT(UI_VededivirorizWindow)

namespace {

struct EventTab {
    const char *button, *panel;
    E_SubFunUnlockType function;
};

}

// The position in this table is the number that choose takes. shown opens entry 0, and taskTab has
// to follow if the order changes.
static constexpr EventTab tabs[]{
    {"Panel/TabPanel/LotterButton", "Panel/LotteryPanel", E_SubFunUnlockType::FlipCardLottery},
    {"Panel/TabPanel/TaskButton", "Panel/TaskPanel", E_SubFunUnlockType::FlipCardLottery_task},
    {"Panel/TabPanel/RewardButton", "Panel/RewardPanel", E_SubFunUnlockType::FlipCardLottery_exchange},
};
static constexpr int taskTab = 1;

void UI_VededivirorizWindow::created() {
    pInit = this;
    for (int tab = 0; tab < int(std::size(tabs)); ++tab) onClick(tabs[tab].button, [=, this] { choose(tab); });
    onClick("Panel/TabPanel/CloseButton", [this] { Close(); });
}

void UI_VededivirorizWindow::shown() {
    const std::int64_t left = filpCardLottery().activeEndTs() - UserProxy::GetCurrentUnixTimeStamp();
    text("Panel/TimerText", "活动结束时间" + timeLeft(left, "dh"));
    RefreshTips();
    choose(0);
}

void UI_VededivirorizWindow::RefreshTips() const {
    for (const EventTab& tab : tabs)
        show(std::string(tab.button) + "/Tips", UserProxy::isHasRedTip_SubFun(tab.function));
}

// Fetches the tasks anew and then updates the dots. If the task panel is open it is chosen once
// more, which refills it; another open panel is left undisturbed.
void UI_VededivirorizWindow::askForTasks() {
    TaskProc::Instance().RefreshTaskInfo(whileAlive([this] {
        RefreshTips();
        if (locate(tabs[taskTab].panel).visible()) choose(taskTab);
    }));
}

// A panel fills itself whenever it is shown.
void UI_VededivirorizWindow::choose(int chosen) const {
    for (const EventTab& tab : tabs) {
        show(std::string(tab.button) + "/Active", &tab == &tabs[chosen]);
        // The chosen panel is hidden too, so that showing it runs its shown even if it was already
        // open. askForTasks relies on this.
        hide(tab.panel);
    }
    show(tabs[chosen].panel);
}

// Refreshes the main screen before it goes, so callers inside the event use this instead of close.
void UI_VededivirorizWindow::Close() {
    refreshMainScreen();
    close();
}

namespace {

class UI_VededivirorizTaskPanel : public TaskBoard {
    void shown() override { refill(); }

    Enum_ActiveType kind() const override { return Enum_ActiveType::FlipCardLotteryTask; }
    // Serves both the opening of the panel and later changes, so the dots, the ticket count and
    // the tasks are renewed together.
    void refill() override {
        UI_VededivirorizWindow::pInit->RefreshTips();
        text("Ticket/Num", filpCardLottery().lotteryTicketNum());
        showTasks(UserProxy::player.GetFlipCardTask(), "ScrollView");
    }
    void goTo(const Ins_TaskStep_Active& task) override {
        UI_VededivirorizWindow::pInit->Close();
        openTarget(task.gotoType());
    }
};
COMPONENT(UI_VededivirorizTaskPanel)

// The event's shop. Once it was looked at, its red dot is gone until the next start.
class UI_VededivirorizRewardPanel : public Ui {
    void shown() override { UpdateInfo(); }

    void UpdateInfo() {
        const filpCardLottery view;
        UI_VededivirorizWindow::pInit->RefreshTips();
        ActiveProc::Instance().filpCardLottery_exchangeRedTip = false;
        text("Tips/icon/txt_count", view.lotteryActiveItemNum());
        rows("ScrollView", view.GetExchangeItem(), [this](const Widget& row, const Ins_ExchangeItem& offer) {
            // The id is copied, because offer is only a reference for the time in which the row is
            // filled.
            showExchangeOffer(row, offer, [this, id = offer.id] { exchange(id); });
        });
    }
    void exchange(int offer) {
        ActiveProc::Instance().FlipCardLottery_Exchange(offer, whileAlive([this](const std::vector<ItemVo>& won) {
            showRewards(won);
            // Draws the rows again, as an exchange changes the currency left and with it which
            // offers can be paid.
            UpdateInfo();
        }));
    }
};
COMPONENT(UI_VededivirorizRewardPanel)

}
