#pragma once

#include "engine/scene/action.h"
#include "engine/widgets/widget.h"

// One finger, or the mouse.
struct Pointer {
    int id = 0;
    Vec2 at, pressedAt, moved; // canvas units; `moved` since the last event
    Object* target = nullptr;  // the topmost graphic under it
};

// Hears what happens on its object and on the graphics below it that nobody nearer listens for.
//
// All listeners of one object hear an event, and it stops there. A press and a release on the same object are a click,
// unless a drag has begun. A drag goes to the nearest listener with a drag handler: on a cell, to its list.
class Touch : public Copied<Touch> {
public:
    Action<const Pointer&> pressed, released, clicked, entered, left, dragBegan, dragged, dragEnded;
};

// The topmost object at a canvas point that takes hits; none when there is none.
Object* hit(Vec2 canvasPoint);

// The back key serves one layer: the topmost visible object (in drawing order) that listens.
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
