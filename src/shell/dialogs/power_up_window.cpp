/*
 * Runs a counter on one shared window. The first Show has the panel made and keeps its handle,
 * later ones restart the same window, and frame() then moves the number on in game time until
 * showTime runs out and hides the panel.
 */
#include "shell/dialogs/power_up_window.h"

#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "shell/resources/audio.h"

COMPONENT(UI_PowerUpWindow)

static std::string counted(int power, int added) {
    return std::to_string(power) + "<color=#83F883><size=40>+" + std::to_string(added) + "</size></color>";
}

void UI_PowerUpWindow::Show(int oldPower, int addPower, float showTime) {
    UIAudioManager::PlayUISound("zhanlitisheng");
    if (pInit) return pInit->start(oldPower, addPower, showTime);
    PanelHelper::Instance().ShowPanel("UI_PowerUpWindow", [=](Object& window) {
        pInit = window.get<UI_PowerUpWindow>();
        pInit->start(oldPower, addPower, showTime);
    });
}

void UI_PowerUpWindow::start(int oldPower, int addPower, float showTime) {
    this->oldPower = oldPower;
    this->addPower = addPower;
    this->showTime = showTime;
    nowPower = 0;
    text("Panel/bg/Text", counted(oldPower, 0));
    show("Panel/bg");
    find<Animator>("Panel").play("ui_zhanlitisheng");
}

void UI_PowerUpWindow::frame() {
    if (showTime <= 0) return;
    if (nowPower < float(addPower)) {
        // Three quarters of the gain are added per second, so the count takes about 1.33 s
        // whatever its size: a gain of 300 grows by 225 a second. A gain of zero or less skips
        // this and shows the sum.
        nowPower += Clock::gameDelta() * float(addPower) * 0.75f;
        text("Panel/bg/Text", counted(oldPower + int(nowPower), addPower));
    } else {
        text("Panel/bg/Text", oldPower + addPower);
    }
    showTime -= Clock::gameDelta();
    if (showTime <= 0) hide("Panel/bg");
}
