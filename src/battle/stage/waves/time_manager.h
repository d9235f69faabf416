#pragma once

#include "core/singleton.h"

#include <functional>
#include <map>

// The clock of a stage: whole seconds of the fight, counted while nothing holds them.
//
// A menu pause freezes the whole game; a boss hold only stops the count, and the fight goes on. Pauses do not nest: one
// `Resume` ends them all, but only `Resume(true)` ends the hold of a boss.
class TimeManager : public SingletonComponent<TimeManager> {
public:
    // Those who hear of each second, in the order in which they came.
    class Listeners {
    public:
        using Handler = std::function<void(int totalSeconds)>;

        int subscribe(Handler handler); // gives the number to unsubscribe with
        void unsubscribe(int number) { handlers.erase(number); }
        void operator()(int totalSeconds) const;

    private:
        std::map<int, Handler> handlers;
        int lastNumber = 0;
    };

    Listeners SecondElapsed;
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
void setPause(bool isPause); // only the flag
void Pause();
void Play();      // takes back one pause; after the last one time runs at its plain speed
void PauseOver(); // takes back all; time runs as it did before
}
