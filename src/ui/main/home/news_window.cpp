/*
 * Runs a loop of asking and showing. poll() requests what came since the last look, the answer
 * fills smgArr and starts present(), and this sends the messages through the strip one by one,
 * then waits in pollLater() for the next poll(). Being shown switches the loop on after a short
 * delay. Being hidden switches it off, and poll() does nothing while it is off.
 */
#include "ui/main/home/news_window.h"

#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/system_proxy.h"
#include "player/proxies/user_proxy.h"

#include <cmath>

COMPONENT(UI_SystemMessageWindow)

static constexpr const char *strip = "Panel/mask/root", *model = "Panel/mask/value_contentText";

void UI_SystemMessageWindow::created() {
    Instance = this;
    // The model stays empty and hidden: launch() copies it for each message.
    text(model, "");
    hide(model);
}

void UI_SystemMessageWindow::shown() {
    hide("Panel");
    later(
        0.2f, [this] { RefreshUI(); }, "reset");
}

void UI_SystemMessageWindow::hidden() {
    cancel("reset");
    isOn = false;
}

void UI_SystemMessageWindow::IsOpenPushSystemMsg(bool isOpen) {
    // Only a change counts: switching on twice sends no second request.
    if (std::exchange(isOn, isOpen) != isOpen) poll();
}

// The first time it asks for the last five minutes.
void UI_SystemMessageWindow::poll() {
    if (!isOn || !object().visible()) return;
    constexpr int usualTick = 30, firstLook = 300;
    const std::int64_t now = UserProxy::GetCurrentUnixTimeStamp();
    const std::int64_t since = lastFetchTs ? lastFetchTs : now - firstLook;
    // Set at the request, so that the next look begins where this one ends.
    lastFetchTs = now;
    SystemProxy::Instance().Request(since, whileAlive([this](const SystemProxyRetVo& ret) {
        requestTick = ret.nextFetchTime > 0 ? ret.nextFetchTime : usualTick;
        smgArr.clear();
        for (const auto& message : ret.sysMessage)
            if (std::string text = message.GetMsg(); !text.empty()) smgArr.push_back(std::move(text));
        // Ends the pollLater() that stood by for a missing answer, and a present() still running,
        // so that one loop goes on.
        stopRoutines();
        if (object().visible()) run(present());
    }));
    run(pollLater()); // in case that no answer comes
}

Routine UI_SystemMessageWindow::pollLater() {
    co_await realSeconds(requestTick);
    poll();
}

Routine UI_SystemMessageWindow::present() {
    Animator& panel = find<Animator>("Panel");
    clearStrip();
    if (isOn && !smgArr.empty()) {
        show("Panel");
        panel.play("display");
    }
    for (; isOn && !smgArr.empty(); smgArr.pop_front()) {
        co_await realSeconds(launch(smgArr.front()));
        clearStrip();
    }
    smgArr.clear();
    panel.play("disappear");
    co_await pollLater();
}

// Sends a message on its way; the seconds that it takes. The longer it is, the more time it gets.
float UI_SystemMessageWindow::launch(const std::string& message) const {
    constexpr float start = 935, end = -560, widthPerSecond = 120;
    Widget& root = find<Widget>(strip);
    Widget& line = *widgetOf(*find<Widget>(model).object().copy(&root.object()));
    line.text("", message);
    line.show("");
    // A width of 600 takes 600 / 120 = 5 seconds, from 935 to -560 - 600 = -1160; a width of 240
    // takes 2 seconds, to -800.
    const float width = std::ceil(line.find<Text>().preferredWidth()), time = width / widthPerSecond;
    line.setWidth(width);
    root.setWidth(width);
    line.setLocalPosition({0, 0});
    root.setLocalPosition({start, 0});
    tween(root.object(), start, end - width, time,
        [&root](float x) {
            root.setLocalPosition({x, 0});
        })
        .ease(Ease::Linear)
        .realTime();
    return time;
}

void UI_SystemMessageWindow::clearStrip() const {
    Object& root = find<Widget>(strip).object();
    // The tween moves the root, which outlives the messages: left running, it would also move the
    // next one.
    stopTweens(root);
    root.destroyChildren();
}
