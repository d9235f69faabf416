#pragma once

#include <functional>

// One frame after the other. The order is fixed; a room adds its own part once, at the start.
//
// Input - scene objects - routines, calls and tweens - Animation - Battle - scene objects after the frame - Drawing.
enum class Phase { Input, Animation, Battle, Drawing };

namespace Loop {

void add(Phase phase, std::function<void()> part);
void frame(double realSeconds);
void setFixedStep(double seconds); // each frame counts so long, however long it takes; 0: as long as it takes
void quit();                       // the frame that runs is the last one
bool quitting();

}
