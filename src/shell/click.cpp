#include "shell/click.h"

#include "engine/clock.h"
#include "engine/widgets/controls.h"
#include "shell/audio.h"

template<class Listener> static Listener& listenerOf(Object& control) {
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
    const Handle<EventTriggerListener> alive = this;
    if (onClick && Clock::sinceStart() >= lastClickTime + intervalTime) {
        lastClickTime = Clock::sinceStart();
        onClick(object());
    }
    if (alive) onClick2(object());
}

void EventTriggerListenerDialog::hear(TouchEvent event, const Pointer& pointer) {
    Touch::hear(event, pointer);
    if (event != TouchEvent::Click) return tell(event);
    const Handle<EventTriggerListener> alive = this;
    onClick(object());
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

static void setInteractable(EventTriggerListener& listener, bool interactable) {
    listener.SetRaycastTarget(interactable);
    if (Button* button = listener.object().get<Button>()) return button->setInteractable(interactable);
    for (Image* image : listener.object().all<Image>()) image->color = interactable ? white : Color{128, 128, 128, 255};
}

void EventTriggerListener::OnInteract_Disable() { setInteractable(*this, false); }
void EventTriggerListener::OnInteract_Enable() { setInteractable(*this, true); }

void useClickListeners() {
    setClickBinder([](Object& target, std::function<void()> action, float interval) {
        EventTriggerListener::Get(target, interval).onClick = [action = std::move(action)](Object&) { action(); };
    });
}
