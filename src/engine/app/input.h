#pragma once

#include "engine/vec.h"

union SDL_Event;

// Brings what the player does with the window to the widgets: mouse, fingers, keys, and texts from an input method.
namespace Input {

void take(const SDL_Event& event);
void settle(); // after a frame's events: the last movements, and who gets the keyboard

// The arrows and WASD that are held: -1 to 1 on each axis, y up. Nothing while somebody writes.
Vec2 direction();

}
