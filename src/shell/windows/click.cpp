/*
 * Turns touch events into callbacks and holds back taps that come too fast. A click goes from
 * `hear` through the checks of `click` to `passOn`, which notes it in `lastTap`, shared by all
 * listeners, while `onClick` runs. Code called in there takes a token from `awaitAnswer`; as long
 * as somebody holds it, the same control's next tap is dropped. The dialog's listener goes
 * straight to `passOn`.
 */
#include "shell/windows/click.h"

#include "engine/clock.h"
#include "engine/widgets/controls.h"
#include "shell/resources/audio.h"

namespace {

// The last tap that was passed on.
struct Tap {
    Handle<EventTriggerListener> control;
    double time = 0;
    bool isRunning = false, gaveCommand = false;
    std::weak_ptr<void> answer; // expires when all its commands are answered
};

Tap lastTap;

}

template<class Listener> static Listener& listenerOf(Object& control) {
    // The exact type is compared, so a plain listener and the dialog's, which derives from it, are
    // not taken for one another.
    for (const auto& part : control.components())
        if (Component& own = *part; typeid(own) == typeid(Listener)) return static_cast<Listener&>(own);
    return *control.add<Listener>();
}

EventTriggerListener& EventTriggerListener::Get(Object& control, float intervalTime) {
    auto& listener = listenerOf<EventTriggerListener>(control);
    listener.intervalTime = intervalTime;
    listener.lastClickTime = 0;
    return listener;
}

EventTriggerListenerDialog& EventTriggerListenerDialog::Get(Object& control) {
    return listenerOf<EventTriggerListenerDialog>(control);
}

void EventTriggerListener::hear(TouchEvent event, const Pointer& pointer) {
    Touch::hear(event, pointer);
    if (event != TouchEvent::Click) return tell(event);
    UIAudioManager::PlayUISound("DianJiTongYong");
    // `onClick` may destroy this control, so the handle is asked before `onClick2` is touched.
    // That one is called even for a tap that `click` has dropped.
    const Handle<EventTriggerListener> alive = this;
    if (onClick) click();
    if (alive) onClick2(object());
}

void EventTriggerListener::click() {
    const double now = Clock::sinceStart();
    const bool repeatsCommand = lastTap.control.get() == this && lastTap.gaveCommand;
    // With an interval of 0.5, a command given at 10.0 blocks a tap at 10.3 by time, and one at
    // 10.6 only while its answer is still held. This can't rest on `lastClickTime`, which `Get`
    // sets to zero when the control is bound again.
    if (repeatsCommand && (now < lastTap.time + intervalTime || !lastTap.answer.expired())) return;
    if (now < lastClickTime + intervalTime) return;
    lastClickTime = now;
    passOn();
}

void EventTriggerListener::passOn() {
    // A fresh record clears the command flag and the answer, so only commands given during this
    // callback count for this tap.
    lastTap = {.control = this, .time = Clock::sinceStart(), .isRunning = true};
    // A destructor ends the tap even when `onClick` throws; otherwise later commands would be
    // counted to it.
    struct Ends {
        ~Ends() { lastTap.isRunning = false; }
    } ends;
    onClick(object());
}

std::shared_ptr<void> EventTriggerListener::awaitAnswer() {
    if (!lastTap.isRunning) return {};
    lastTap.gaveCommand = true;
    std::shared_ptr<void> answer = lastTap.answer.lock();
    // Commands of one tap share one token. The record holds it weakly, as a strong copy here would
    // keep it from ever expiring.
    if (!answer) lastTap.answer = answer = std::make_shared<bool>();
    return answer;
}

// A control that comes back asks a new question, such as the next choice of skills, whatever the network does.
void EventTriggerListener::hidden() {
    Touch::hidden();
    // An empty weak pointer counts as expired, so from now on only the interval holds back the
    // next tap.
    if (lastTap.control.get() == this) lastTap.answer.reset();
}

void EventTriggerListenerDialog::hear(TouchEvent event, const Pointer& pointer) {
    Touch::hear(event, pointer);
    if (event != TouchEvent::Click) return tell(event);
    const Handle<EventTriggerListener> alive = this;
    passOn();
    if (alive) onClick2(object());
}

void EventTriggerListener::tell(TouchEvent event) {
    switch (event) {
    case TouchEvent::Press:
        return onDown(object());
    case TouchEvent::Release:
        return onUp(object());
    case TouchEvent::Enter:
        return onEnter(object());
    case TouchEvent::Leave:
        return onExit(object());
    default:
        return;
    }
}

void EventTriggerListener::SetRaycastTarget(bool isRaycast) {
    for (Graphic* graphic : object().all<Graphic>()) graphic->takesHits = isRaycast;
}

void EventTriggerListener::setInteractable(bool interactable) {
    SetRaycastTarget(interactable);
    if (Button* button = object().get<Button>()) return button->setInteractable(interactable);
    for (Image* image : object().all<Image>()) image->color = interactable ? white : Color{128, 128, 128, 255};
}

void useClickListeners() {
    setClickBinder([](Object& target, std::function<void()> action, float interval) {
        EventTriggerListener::Get(target, interval).onClick = [action = std::move(action)](Object&) { action(); };
    });
}
