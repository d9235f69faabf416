/*
 * Queues short messages in lists that belong to the process, and shows them through one window.
 * Toasts are taken from their lists by a routine that starts whenever the window is shown. Titled
 * notices are advanced by nextNotice(), which a tap, the timer in frame() or the arrival of a
 * first notice calls. The auto-close dialog has no list: its text goes straight into the window.
 */
#include "shell/dialogs/tips_window.h"

#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widget.h"

#include <deque>

COMPONENT(UI_TipsWindow)

namespace {

struct TitledNotice {
    std::string title, content;
    float showTime;
};

}

static std::deque<TitledNotice> tipsList;
static std::deque<std::string> floatTipList, floatWaringTipList;
static bool isBeingMade = false; // the window is being made

static std::string takeFirst(std::deque<std::string>& list) {
    std::string first = std::move(list.front());
    list.pop_front();
    return first;
}

void UI_TipsWindow::open(const std::function<void(UI_TipsWindow&)>& then) {
    // A call that comes in while the window is being made returns here and its action is not run.
    // Texts for toasts and notices were queued before, so they stay in their lists.
    if (!pInit && isBeingMade) return;
    isBeingMade = !pInit;
    PanelHelper::Instance().ShowPanel("UI_TipsWindow", [&](Object& window) {
        pInit = window.get<UI_TipsWindow>();
        if (then) then(*pInit);
    });
    isBeingMade = false;
}

void UI_TipsWindow::InitFloatDialog(const std::string& content) {
    floatTipList.push_back(content);
    open({});
}

void UI_TipsWindow::InitFloatWaringDialog(const std::string& content) {
    floatWaringTipList.push_back(content);
    open({});
}

void UI_TipsWindow::InitStaticDialog(const std::string& title, const std::string& content, float showTime) {
    tipsList.push_back({title, content, showTime});
    open([](UI_TipsWindow& window) {
        // Toasts hide "Panel" without touching noticeShown, so a notice still under way has to be
        // made visible again here.
        window.show("Panel");
        if (!window.noticeShown) window.nextNotice();
    });
}

void UI_TipsWindow::InitAutoCloseDialog(const std::string& content, float sec, Done closeAC) {
    open([&](UI_TipsWindow& window) { window.AutoCloseWindow(content, sec, std::move(closeAC)); });
}

void UI_TipsWindow::AutoCloseWindow(const std::string& content, float sec, Done closeAC) {
    text("ParentPanel/AutoCloseDialogPrefab/ContentText", content);
    show("ParentPanel/AutoCloseDialogPrefab");
    run(closeLater(sec, std::move(closeAC)));
}

Routine UI_TipsWindow::closeLater(float sec, Done closeAC) {
    // Looks at the game clock every 0.1 s, so the dialog may stay up to about that much longer
    // than asked.
    for (const double end = Clock::gameTime() + sec; Clock::gameTime() < end;) co_await seconds(0.1);
    hide("ParentPanel/AutoCloseDialogPrefab");
    if (closeAC) closeAC();
}

void UI_TipsWindow::created() {
    hide("Panel");
    hide("FloatPrefab");
    hide("FloatWaringPrefab");
    hide("ParentPanel/AutoCloseDialogPrefab");
    onClick("Panel", [this] { nextNotice(); });
}

void UI_TipsWindow::shown() {
    // A loop left from an earlier showing would take texts from the same lists as the new one.
    toasts.stop();
    toasts = run(showToasts());
}

// In real time: a fight that stands still may have something to tell.
Routine UI_TipsWindow::showToasts() {
    while (true) {
        if (!floatTipList.empty()) {
            showToast("FloatPrefab", takeFirst(floatTipList), {0, 200}, -400, 0.5f, Ease::Linear);
            co_await realSeconds(0.75);
        } else if (!floatWaringTipList.empty()) {
            // No wait follows, so waiting warnings all come out in one go. The pause in the last
            // branch is what gives control back once both lists are empty.
            showToast("FloatWaringPrefab", takeFirst(floatWaringTipList), {0, 0}, -850, 0.4f, Ease::QuadInOut);
        } else {
            co_await realSeconds(0.1);
        }
    }
}

Routine UI_TipsWindow::IE_FloatTIPSWindow(Done) {
    hide("Panel");
    while (!floatTipList.empty()) {
        showToast("FloatPrefab", takeFirst(floatTipList), {0, 0}, -500, 0.5f, Ease::Linear);
        co_await seconds(0.5);
    }
}

// The toast goes by itself when its animation has ended.
void UI_TipsWindow::showToast(
    const std::string& prefab, const std::string& content, Vec2 at, float fromY, float seconds, Ease ease) {
    hide("Panel");
    // The prefab stays hidden as a pattern. Each toast is a copy of its own, so several can move
    // at once and each destroys itself.
    Object* toast = locate(prefab).copy(&locate("ParentPanel"));
    toast->position = {at.x, fromY, 0};
    toast->setActive(true);
    Widget& widget = *toast->get<Widget>();
    widget.text("ContentText", content);
    tweenMove(*toast, at, seconds).ease(ease).realTime();
    Animator& animator = widget.find<Animator>();
    animator.ended = [toast](const std::string&) { toast->destroy(); };
    animator.play("prefabStart");
}

void UI_TipsWindow::nextNotice() {
    // With no notice left, showTime stays 0, which also keeps frame() from counting.
    showTime = runTime = 0;
    noticeShown = !tipsList.empty();
    show("Panel/stlye1", noticeShown);
    show("Panel", noticeShown);
    if (!noticeShown) return;
    const TitledNotice notice = std::move(tipsList.front());
    tipsList.pop_front();
    showTime = notice.showTime;
    text("Panel/stlye1/TileText", notice.title);
    text("Panel/stlye1/ContentText", notice.content);
    find<Animator>("Panel/stlye1").play("start");
}

void UI_TipsWindow::frame() {
    // A notice posted with a time of zero or less never runs out here and waits for a tap.
    if (showTime <= 0) return;
    runTime += Clock::gameDelta();
    if (runTime > showTime) nextNotice();
}
