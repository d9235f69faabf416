#pragma once

#include "core/singleton.h"

#include <functional>

// The clock of a stage: whole seconds of the fight, counted while nothing holds them.
//
// A menu pause freezes the whole game; a boss hold only stops the count, and the fight goes on. Pauses do not nest: one
// `Resume` ends them all, but only `Resume(true)` ends the hold of a boss.
class TimeManager : public SingletonComponent<TimeManager> {
public:
    std::function<void(int totalSeconds)> SecondElapsed;
    int TotalSeconds = 0;
    bool Pausing = true;
    bool bossFighting = false;

    void Init(int totalSeconds); // stands until the first `Resume`
    void Pause(bool boss);
    void Resume(bool hasKilledBoss);
    void DropFight() { bossFighting = false; }

protected:
    void frame() override;

private:
    float fTime = 0;
};

// Holds the game's time at 0.
namespace TimeScale {
bool isPause();
void Pause();
void PauseOver();
}
