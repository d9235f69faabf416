/*
 * Keeps one set of running times, which `advance` moves once a frame and the other functions read
 * or set. The wall clock comes from the system until `drive` is called, and after that from a
 * count that `advance` moves; what `jump` adds is on top of either.
 */
#include "engine/clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace Clock {

static struct {
    float scale = 1;
    double realDelta = 0, sinceStart = 0, gameTime = 0, sceneStart = 0;
    std::uint64_t frame = 0;
    bool driven = false;
    double drivenMillis = 0;
    int drivenZone = 0;
} now;

static std::atomic<std::int64_t> millisAhead = 0;

float gameDelta() { return float(now.realDelta * now.scale); }
float realDelta() { return float(now.realDelta); }
double gameTime() { return now.gameTime; }
double sceneTime() { return now.gameTime - now.sceneStart; }
double sinceStart() { return now.sinceStart; }
std::uint64_t frame() { return now.frame; }
float timeScale() { return now.scale; }
void setTimeScale(float scale) { now.scale = scale < 0 ? 0 : scale; }
void sceneLoaded() { now.sceneStart = now.gameTime; }

std::int64_t unixMillis() {
    if (now.driven) return std::int64_t(now.drivenMillis) + millisAhead;
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() + millisAhead;
}

int zoneOffset() {
    if (now.driven) return now.drivenZone;
    // Goes by the jumped time, so a jump across a change to summer time changes the offset too.
    const std::time_t seconds = unixMillis() / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    return int(local.tm_gmtoff);
}

void jump(std::int64_t seconds) { millisAhead += seconds * 1000; }

void advance(double realSeconds) {
    ++now.frame;
    now.realDelta = realSeconds;
    now.sinceStart += realSeconds;
    now.gameTime += realSeconds * now.scale;
    // The count is a double because a frame of 1/60 s adds 16.67 ms; whole milliseconds would lose
    // the fraction in each frame.
    now.drivenMillis += realSeconds * 1000;
}

void drive(std::int64_t unixMillis, int zoneOffset) {
    now.driven = true;
    // Earlier jumps are dropped, so the clock reads exactly the given time.
    millisAhead = 0;
    now.drivenMillis = double(unixMillis);
    now.drivenZone = zoneOffset;
}

}
