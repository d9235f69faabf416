#pragma once

#include <cstdint>

// All time that the game goes by, in one place. Tests and scripts move it by hand, so that a run repeats.
//
// Game time stands still while the time scale is 0; real time never does. Battle time belongs to the battle world.
namespace Clock {

float gameDelta();         // game seconds of this frame
float realDelta();         // real seconds of this frame
double gameTime();         // game seconds since the start
double sceneTime();        // game seconds since the scene was loaded
double sinceStart();       // real seconds since the start
std::uint64_t frame();     // frames since the start
std::int64_t unixMillis(); // the device's wall clock, UTC
inline std::int64_t unixSeconds() { return unixMillis() / 1000; }
int zoneOffset(); // seconds that the device's zone is ahead of UTC

float timeScale();
void setTimeScale(float scale);

// The wall clock goes on from a later time.
void jump(std::int64_t seconds);

// One frame passes: the loop calls it first in each frame.
void advance(double realSeconds);
void sceneLoaded();

// From here on the wall clock moves only with `advance`; the zone is fixed too.
void drive(std::int64_t unixMillis, int zoneOffset = 8 * 3600);

}
