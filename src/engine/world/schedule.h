#pragma once

#include "engine/world/physics.h"
#include "engine/world/places.h"
#include "engine/world/random.h"
#include "engine/world/world.h"

// All that a file of battle systems needs.

// What a system is given each time it runs.
struct Step {
    World& world;
    Commands& next;            // happens when the next tick begins: the usual way to change the world
    Commands& afterSimulation; // happens when the simulation group has run
    float dt;                  // game seconds of this tick, 0 while the game is paused
    double time;               // battle time: the sum of all ticks
};

using SystemFunction = void (*)(Step& step);

// How long a system took.
struct SystemTime {
    const char* name;
    double seconds;
};

class System {
public:
    struct Entry;

    // Orders within the group; the name of a system of another group changes nothing.
    System after(const char* system);
    // The system runs only while every one of these exists somewhere in the world; an empty buffer counts.
    template<class... Types> System needs() {
        (need(componentType<Types>), ...);
        return *this;
    }
    System created(SystemFunction once);    // before the first tick
    System started(SystemFunction again);   // each time that all it needs has come together
    System stopped(SystemFunction missing); // each time that something of it has gone

private:
    friend class Schedule;
    explicit System(Entry& entry) : entry(entry) {}
    void need(ComponentType& type);

    Entry& entry;
};

// The systems of a battle and the order in which they run: that of registration, unless `after` says otherwise.
//
// A tick is: the commands recorded for it, the simulation group, the commands for its end, one physics step and its
// group, the presentation group. A tick of no length (the game is paused) leaves out physics and its group.
class Schedule {
public:
    enum Group { Simulation, Physics, Presentation };

    Schedule();
    ~Schedule();
    Schedule(const Schedule&) = delete;
    Schedule& operator=(const Schedule&) = delete;

    System add(Group group, const char* name, SystemFunction update);
    // Throws std::logic_error when `after` names an unknown system or systems wait for each other in a ring.
    void tick(World& world, float dt);

    // Where the time went since this was last asked: "physics" and every system, in the order of their registration.
    Copies<SystemTime> times();

private:
    void arrange();
    void run(Group group, Step& step);

    struct Plan;
    Plan* plan;
};
