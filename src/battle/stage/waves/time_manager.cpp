#include "battle/stage/waves/time_manager.h"

#include "core/log_helper.h"
#include "engine/clock.h"

#include <string>

static std::string flagText(bool flag) { return flag ? "True" : "False"; }

int TimeManager::Listeners::subscribe(Handler handler) {
    handlers[++lastNumber] = std::move(handler);
    return lastNumber;
}

// A handler may subscribe and unsubscribe.
void TimeManager::Listeners::operator()(int totalSeconds) const {
    for (const auto& [number, handler] : std::map(handlers))
        if (handlers.contains(number)) handler(totalSeconds);
}

void TimeManager::Init(int totalSeconds) {
    if (totalSeconds > 0) LogHelper::Log("TimeManager初始化为" + std::to_string(totalSeconds) + "秒");
    fTime = 0;
    TotalSeconds = totalSeconds;
    Pausing = true;
}

void TimeManager::Pause(bool boss) {
    LogHelper::LogWarning("暂停 isboss(" + flagText(boss) + ")");
    Pausing = true;
    if (boss)
        bossFighting = true;
    else
        TimeScale::Pause();
}

void TimeManager::Resume(bool hasKilledBoss) {
    LogHelper::LogWarning("恢复 isboss(" + flagText(hasKilledBoss) + ")");
    TimeScale::PauseOver();
    if (bossFighting && !hasKilledBoss) return;
    bossFighting = Pausing = false;
}

// One second a frame at most: a long frame leaves the rest for the next ones.
void TimeManager::frame() {
    if (Pausing) return;
    fTime += Clock::gameDelta();
    if (fTime < 1) return;
    ++TotalSeconds;
    fTime -= 1;
    SecondElapsed(TotalSeconds);
}

namespace TimeScale {

static bool isHeld = false;
static int pauses = 0;
static float before = 1;

bool isPause() { return isHeld; }
void setPause(bool isPause) { isHeld = isPause; }

void Pause() {
    ++pauses;
    if (isHeld) return;
    isHeld = true;
    before = Clock::timeScale();
    Clock::setTimeScale(0);
}

void Play() {
    if (!isHeld || --pauses > 0) return;
    PauseOver();
    Clock::setTimeScale(1);
}

void PauseOver() {
    isHeld = false;
    pauses = 0;
    Clock::setTimeScale(before > 0 ? before : 1);
}

}
