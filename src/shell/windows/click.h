#pragma once

#include "engine/widgets/pointer.h"

#include <memory>

// What windows bind their taps with. It sounds, and passes on only taps that don't follow too fast, in real time.
//
// A double tap never pays twice: a tap that has given a command is not repeated before its interval is over and its
// answer is there, however often the control is bound anew meanwhile. After a tap on another control it may be, but the
// transport sends an equal command only once.
class EventTriggerListener : public Copied<EventTriggerListener, Touch> {
public:
    // The control's listener, made when it has none. Each call sets the interval and forgets the last tap; the
    // callbacks stay.
    static EventTriggerListener& Get(Object& control, float intervalTime);

    // Who gives a command keeps this until it is answered. None when no tap has caused the command.
    static std::shared_ptr<void> awaitAnswer();

    Action<Object&> onEnter, onExit, onClick, onClick2, onDown, onUp;

    // Deaf and grey, and back: a button keeps its own colours.
    void setInteractable(bool interactable);
    void OnInteract_Disable() { setInteractable(false); }
    void OnInteract_Enable() { setInteractable(true); }
    void SetRaycastTarget(bool isRaycast);

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }

protected:
    void hidden() override;
    void tell(TouchEvent event);
    void click();
    void passOn();

    float intervalTime = 0;
    double lastClickTime = 0;
};

// The message box's own: every tap counts, none sounds.
class EventTriggerListenerDialog : public Copied<EventTriggerListenerDialog, EventTriggerListener> {
public:
    static EventTriggerListenerDialog& Get(Object& control);
    void hear(TouchEvent event, const Pointer& pointer) override;
};

// From here on `Ui::onClick` binds with these listeners.
void useClickListeners();
