/*
 * Turns touch events into the callbacks that panels attach to a widget. One listener at a time is
 * selected, shared by all through a static handle, and a press moves the selection.
 */
#include "account/panels/panel_listeners.h"

namespace ZizovEzavSDK {

EventTriggerListener& EventTriggerListener::Get(Object& go) {
    auto* listener = go.get<EventTriggerListener>();
    return listener ? *listener : *go.add<EventTriggerListener>();
}

void EventTriggerListener::hear(TouchEvent event, const Pointer&) {
    switch (event) {
    case TouchEvent::Press:
        // The exchange selects this listener and yields the former one, so a second press on the
        // same widget calls onDown without onSelect.
        if (std::exchange(selected, this).get() != this) onSelect(object());
        return onDown(object());
    case TouchEvent::Release:
        return onUp(object());
    case TouchEvent::Click:
        return onClick(object());
    case TouchEvent::Enter:
        return onEnter(object());
    case TouchEvent::Leave:
        return onExit(object());
    default:
        return;
    }
}

void EventTriggerListener::frame() {
    if (selected.get() == this) onUpdateSelect(object());
}

}

void DragUtils::hear(TouchEvent event, const Pointer& pointer) {
    if (event == TouchEvent::DragBegin) OnBeginDragHandler();
    // The parent is moved, and this handle goes along as its child.
    if (event == TouchEvent::Drag) widgetOf(*object().parent())->setWorldPosition(pointer.at);
    if (event == TouchEvent::DragEnd) OnEndDragHandler();
    if (event == TouchEvent::Click) OnClickHandler();
}
