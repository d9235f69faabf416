#pragma once

#include "shell/windows/panel_helper.h"

#include <cstdint>
#include <deque>

// Tells of the good luck of other players: one message after the other moves through a strip, from right to left.
// It switches itself on whenever it is shown.
class UI_SystemMessageWindow : public Window {
public:
    static inline Handle<UI_SystemMessageWindow> Instance;

    bool IsOpenPushSystemMsg() const { return isOn; }
    void IsOpenPushSystemMsg(bool isOpen); // switched off, it lets the running message end and drops the others
    void RefreshUI() { IsOpenPushSystemMsg(true); }

protected:
    void created() override;
    void shown() override;
    void hidden() override;

private:
    void poll();
    Routine pollLater();
    Routine present();
    float launch(const std::string& message) const;
    void clearStrip() const;

    std::deque<std::string> smgArr; // not yet shown, the oldest first
    int requestTick = 30;           // seconds from the last message to the next look
    std::int64_t lastFetchTs = 0;
    bool isOn = false;
};
