#include "battle/stage/time_manager.h"

#include "core/log_helper.h"
#include "engine/clock.h"

#include <string>

static std::string flagText(bool flag) { return flag ? "True" : "False"; }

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
    if (SecondElapsed) SecondElapsed(TotalSeconds);
}

namespace TimeScale {

static bool isHeld = false;
static float before = 1;

bool isPause() { return isHeld; }

void Pause() {
    if (isHeld) return;
    isHeld = true;
    before = Clock::timeScale();
    Clock::setTimeScale(0);
}

void PauseOver() {
    isHeld = false;
    Clock::setTimeScale(before > 0 ? before : 1);
}

}
