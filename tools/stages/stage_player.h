#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Stages {

// How somebody plays a stage. All walk away from crowds, and take what the windows offer.
struct Habits {
    bool walks = true;   // else it stands where it began
    bool thinks = false; // gathers what lies about and picks the better cards, not just the first
    bool rises = false;  // takes the free revive, once
};

// A stage that was played to its end.
struct PlayedStage {
    bool won = false;
    int seconds = 0, wave = 0, level = 1, kills = 0, revives = 0;
    int health = 0, leastHealth = 100;        // in percent: at the end, and in the worst moment
    int bossSeconds = 0, bossSeenSeconds = 0; // while it can be hit; of those, well within the picture
    int bossCame = 0;                         // at which second; 0 when the hero did not get so far
    std::vector<int> levels;                  // at which second each was reached
    std::vector<int> crowds;                  // the most monsters in the picture, for each minute before the boss

    int firstLevel() const { return levels.empty() ? seconds : levels[0]; }
    int longestWait() const; // for a level, before the boss
    std::string text() const;
};

// Sets the clock to the noon for which Tests.msgp is packed. Fights take their chance from it.
void driveClock(int chance);

// A stage of the sample game as a player enters it who has come so far, with the attack and hit points that it
// expects. A new player enters the first one. `chance` makes another fight of it. With a
// skill in hand there is neither story nor opening offer.
void enterStage(int number, int chance = 0, int skill = 0);

// Plays until the result shows; `eachSecond` of the fight may look at it.
PlayedStage playStage(const Habits& habits, const std::function<void(int second)>& eachSecond = {});

}
