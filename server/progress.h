#pragma once

// What follows from commands and from the days that pass: tasks, unlocks, the turn of the day.

#include "server/command.h"

#include <set>

namespace StandIn {

void count(PlayerRecord& record, Counted what, int amount = 1);
// Finishes the tasks whose number is reached.
void updateTasks(PlayerRecord& record);
// Remembers when the milestones of the rankings were reached.
void noteMilestones(PlayerRecord& record);
bool reachMilestones(PlayerRecord& record, std::int64_t moment); // the same without the dots; true when one is new
// The red dots of the rankings: somebody has reached a milestone whose reward this player has not taken.
void updateRankTips(PlayerRecord& record);
// Gives out the tasks of a kind anew.
void dealTasks(PlayerRecord& record, Enum_ActiveType type);
void dealTask(PlayerRecord& record, int type);
void goOnWithStory(PlayerRecord& record); // a task whose prize was taken makes room for its next one

// What is open to a player by the rules of the tables.
struct Unlocked {
    std::set<int> functions, skills;

    explicit Unlocked(const Player& player);
};
// The client celebrates what a command has opened, and starts the guides that are due.
void celebrate(PlayerRecord& record, const Unlocked& before);

// New players begin with the story, which leads into the first stage. Without it they come to the main scene at once.
inline bool knowsTheStory = false;

// Whatever counts by days or weeks begins anew on the first command of a day, which starts at midnight in Beijing.
void turnDay(PlayerRecord& record);
void turnDayOfOffers(PlayerRecord& record);   // packs on sale, seasons of the battle passes
void buyPass(PlayerRecord& record, int pass); // a battle pass, by its kind
void turnDayOfLotteries(PlayerRecord& record);
// Each world boss begins with nobody's damage. Who hurt the last one is rewarded by letter for his place.
void turnBoss(PlayerRecord& record);
int worldBossGate();                             // where the boss of this turn is fought; 0 between two turns
void endFight(PlayerRecord& record, int gateId); // refuses one that nobody has started
// A client resumes only fights whose gates its login lists. So that names the world boss's, and the tower's in a climb.
void listChallengeGates(const PlayerRecord& record, Info_Gates& told);
// Whatever waits for a passed stage opens, and perhaps a chapter that the map then reveals.
void openStages(Info_Gates& gates);
// What the tables have got since the player was here: heroes, and what follows the last stage or story task.
void bringNews(PlayerRecord& record);
// For trying things out: the stages of the story up to this number are passed, and no guide comes.
void passStages(PlayerRecord& record, int last);
PlayerRecord newPlayer(const std::string& uid, int zone, const std::string& name);

}
