#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/system_proxy.h"
#include "player/user_proxy.h"
#include "shell/panel_helper.h"

#include <deque>

// Tells of the good luck of other players: one message after the other moves through a strip, from right to left.
class UI_SystemMessageWindow : public Window {
    void shown() override;
    Routine listen();
    Routine present();
    void poll();

    std::deque<std::string> messages; // not yet shown, the oldest first
    int requestTick = 0;              // seconds from the last message to the next look
    std::int64_t lastFetchTs = 0;
};
COMPONENT(UI_SystemMessageWindow)

void UI_SystemMessageWindow::shown() {
    hide("Panel");
    messages.clear();
    run(listen());
}

// The first time it asks for the last five minutes. Without an answer it asks again later.
void UI_SystemMessageWindow::poll() {
    constexpr int usualTick = 30, firstLook = 300;
    const std::int64_t now = UserProxy::GetCurrentUnixTimeStamp();
    const std::int64_t since = lastFetchTs ? lastFetchTs : now - firstLook;
    requestTick = usualTick;
    lastFetchTs = now;
    SystemProxy::Instance().Request(since, whileAlive([this](const SystemProxyRetVo& ret) {
        if (ret.nextFetchTime > 0) requestTick = ret.nextFetchTime;
        for (const auto& message : ret.sysMessage)
            if (std::string text = message.GetMsg(); !text.empty()) messages.push_back(std::move(text));
    }));
}

Routine UI_SystemMessageWindow::listen() {
    co_await realSeconds(0.2);
    while (true) {
        poll();
        for (int waited = 0; waited < requestTick; ++waited) {
            co_await realSeconds(1);
            if (messages.empty()) continue;
            co_await present();
            waited = 0;
        }
    }
}

Routine UI_SystemMessageWindow::present() {
    constexpr float speed = 200; // units a second
    show("Panel");
    find<Animator>("Panel").play("display");
    while (!messages.empty()) {
        Widget& strip = find<Widget>("Panel/mask/root");
        text("Panel/mask/root", messages.front());
        messages.pop_front();
        const float width = find<Text>("Panel/mask/root").preferredWidth(), room = find<Widget>("Panel/mask").width();
        strip.setWidth(width);
        strip.setAnchoredPosition({room, 0});
        const float time = (room + width) / speed;
        tweenMove(strip.object(), {-width, 0}, time).realTime();
        co_await realSeconds(time);
    }
    find<Animator>("Panel").play("disappear");
    co_await realSeconds(0.3);
    hide("Panel");
}
