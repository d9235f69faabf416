#pragma once

// How the account layer's panels hear fingers.

#include "engine/widgets/pointer.h"

namespace ZizovEzavSDK {

// Every tap counts, and none sounds. The widget that was pressed last is the selected one.
class EventTriggerListener : public Touch {
public:
    static EventTriggerListener& Get(Object& go); // made when it has none

    Action<Object&> onClick, onDown, onEnter, onExit, onUp, onSelect;
    Action<Object&> onUpdateSelect; // in each frame in which it is selected

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }

private:
    void frame() override;

    static inline Handle<EventTriggerListener> selected;
};

}

// The handle of its parent, which follows the finger. A press that became a drag is no click.
class DragUtils : public Touch {
public:
    Action<> OnBeginDragHandler, OnEndDragHandler, OnClickHandler;

    void hear(TouchEvent event, const Pointer& pointer) override;
    bool takesTaps() const override { return true; }
    bool takesDrag(Vec2) const override { return true; }
};
