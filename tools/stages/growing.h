#pragma once

namespace Stages {

// What the automatic player does between fights, through the proxies that the windows use. It leaves alone what a
// player may overlook or must pay for: treasures, other heroes, challenges, events and purchases.

// Takes the stages' boxes, mail and tasks, opens equipment boxes, composes, wears, evolves and raises what it wears.
void grow();

// After a defeat: the free sweeps of the day, as far as stamina is left for another try.
void sweep();

// Frames pass until the servers have answered.
void awaitAnswers();

}
