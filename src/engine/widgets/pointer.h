#pragma once

#include "engine/scene/action.h"
#include "engine/widgets/widget.h"

// One finger, or the mouse.
struct Pointer {
    int id = 0;
    Vec2 at, pressedAt, moved; // canvas units; `moved` since the last event
    Object* target = nullptr;  // the topmost graphic under it
};

inline constexpr int mousePointer = 0; // hovers while it is not pressed; fingers are 1 and up

enum class TouchEvent { Press, Release, Click, Enter, Leave, DragBegin, Drag, DragEnd };

// Hears what happens on its object and on the graphics below it that nobody nearer listens for.
//
// All listeners of one object hear an event, and it stops there. A press and a release on the same object are a click,
// unless a drag has begun. A drag goes to the nearest listener with a drag handler: on a cell, to its list; the cell is
// released then.
class Touch : public Copied<Touch, Ui> {
public:
    Action<const Pointer&> pressed, released, clicked, entered, left, dragBegan, dragged, dragEnded;

    // A control does its own work here, then calls its handlers (the base class does).
    virtual void hear(TouchEvent event, const Pointer& pointer);
    // Whether taps end here, and drags that begin in this direction; else they go on to the next one above.
    virtual bool takesTaps() const;
    virtual bool takesDrag(Vec2 way) const;
    // While one is deaf, no listener of its object hears anything begin.
    virtual bool deaf() const { return false; }
    // A finger came down on it or on anything inside of it. True: that only stopped a movement and presses nothing.
    virtual bool held() { return false; }
    // The wheel, in lines; false: it goes on to the next one above.
    virtual bool turn(float lines);

protected:
    void hidden() override; // whoever derives from a control calls this too: a hidden one drops its press
};

// The topmost object at a canvas point that takes hits; none when there is none.
Object* hit(Vec2 canvasPoint);
// Who would hear a tap that lands on this object: itself or its nearest ancestor that listens; none: nobody.
Object* tapListener(Object* target);

// The back key serves one layer: the field that is being edited, else the topmost visible object that listens.
class BackKey : public Component {
public:
    Action<> pressed;
};
bool pressBack(); // false when nobody listened

// What the window, a test or a script feeds in; positions in canvas units.
void pointerDown(int id, Vec2 at);
void pointerMove(int id, Vec2 at);
void pointerUp(int id, Vec2 at);
void pointerLost(int id); // the system took it away: no click
void wheel(Vec2 at, float lines);
