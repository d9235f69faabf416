#pragma once

class Schedule;
class World;

// The one world of all battles, with its templates and request queues. The first call brings it to life.
World& battleWorld();
// Runs with the game: ticks of 1/60 s while time goes on, one of no length in each frame while it stands still.
void startBattleWorld();
// When a battle is entered and when it is left: nothing of the old one stays, neither on the field nor in a queue.
void clearBattleWorld();

// What a world needs before any system runs in it.
void prepareWorld(World& world);

// All systems of a battle, in the order in which they run. Each family has a file and a function of its own.
void addBattleSystems(Schedule& schedule);
void addHero(Schedule& schedule);
void addHits(Schedule& schedule);
void addItems(Schedule& schedule);
void addArena(Schedule& schedule);
void addFeedback(Schedule& schedule);
void addNumbers(Schedule& schedule);
void addScreenFeedback(Schedule& schedule);
void addMonsterPushes(Schedule& schedule);
void addMonsterBuffs(Schedule& schedule);
void addMonsterDeaths(Schedule& schedule);
void addMonsterWaves(Schedule& schedule);
void addMonsterEvents(Schedule& schedule);
void addMonsterBehavior(Schedule& schedule);
void addMonsterCharges(Schedule& schedule);
void addMonsterJumps(Schedule& schedule);
void addMonsterBombs(Schedule& schedule);
void addMonsterLightning(Schedule& schedule);
void addMonsterBullets(Schedule& schedule);
void addMonsterMoves(Schedule& schedule);
void addTraps(Schedule& schedule);
void addTrapParts(Schedule& schedule);
void addSkills(Schedule& schedule);
void addOpponent(Schedule& schedule);
void addMirrorSkills(Schedule& schedule);
void addPet(Schedule& schedule);
void addPetSkills(Schedule& schedule);
void addPetBullets(Schedule& schedule);
