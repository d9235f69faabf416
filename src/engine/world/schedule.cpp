/*
 * Runs the systems of a battle, group by group, in each tick. Registration stores an entry and
 * hands back a handle that fills in its order, needs and hooks. The next tick sorts the groups if
 * anything was added and creates each new system once, then plays the commands and runs the
 * groups. What the schedule remembers between ticks lives in the plan it owns.
 */
#include "engine/world/schedule.h"

#include "engine/log.h"
#include <algorithm>
#include <chrono>
#include <deque>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

struct System::Entry {
    Schedule::Group group;
    std::string name;
    SystemFunction update, created = nullptr, started = nullptr, stopped = nullptr;
    std::vector<std::string> after = {};
    std::vector<ComponentType*> needs = {};
    bool running = false, faulty = false, wasCreated = false;
    double seconds = 0;
};

System System::after(const char* system) { return entry.after.push_back(system), *this; }
System System::created(SystemFunction once) { return entry.created = once, *this; }
System System::started(SystemFunction again) { return entry.started = again, *this; }
System System::stopped(SystemFunction missing) { return entry.stopped = missing, *this; }
void System::need(ComponentType& type) { entry.needs.push_back(&type); }

struct Schedule::Plan {
    // A deque, since its push_back moves no entry: handles and the sorted lists point right at
    // them.
    std::deque<System::Entry> systems; // in the order of registration
    std::vector<System::Entry*> order[3];
    bool arranged = false;
    ::Physics physics;
    double physicsSeconds = 0;
};

Schedule::Schedule() : plan(new Plan) {}
Schedule::~Schedule() { delete plan; }

System Schedule::add(Group group, const char* name, SystemFunction update) {
    plan->arranged = false;
    plan->systems.push_back({group, name, update});
    return System(plan->systems.back());
}

// Each system goes as soon as all it waits for have gone; of several, the one registered first.
void Schedule::arrange() {
    const auto find = [&](const std::string& name) {
        return std::find_if(
            plan->systems.begin(), plan->systems.end(), [&](auto& system) { return system.name == name; });
    };
    for (System::Entry& system : plan->systems)
        for (const std::string& name : system.after)
            if (find(name) == plan->systems.end())
                throw std::logic_error(system.name + " waits for " + name + ", which is no system");

    for (Group group : {Simulation, Physics, Presentation}) {
        std::vector<System::Entry*> waiting, &order = plan->order[group];
        // Only members of this group wait here, so a name from another group passes the check
        // above and holds nobody up.
        for (System::Entry& system : plan->systems)
            if (system.group == group) waiting.push_back(&system);
        order.clear();
        while (!waiting.empty()) {
            // Registered as A after B, then B, then C: A is held back, so B goes first, then A,
            // then C. A system that names itself is never free and ends in the throw below.
            const auto free = std::find_if(waiting.begin(), waiting.end(), [&](const System::Entry* system) {
                return std::none_of(waiting.begin(), waiting.end(), [&](const System::Entry* other) {
                    return std::count(system->after.begin(), system->after.end(), other->name);
                });
            });
            if (free == waiting.end()) {
                std::string names;
                for (const System::Entry* system : waiting) names += " " + system->name;
                throw std::logic_error("systems wait for each other:" + names);
            }
            order.push_back(*free);
            waiting.erase(free);
        }
    }
    // Set last: after a throw the next tick sorts again.
    plan->arranged = true;
}

template<class Do> static void measured(double& seconds, Do&& action) {
    const auto start = std::chrono::steady_clock::now();
    action();
    seconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// A fault stays in its system, which runs again in the next tick. Only the first of a row of faults is written down.
static void call(SystemFunction function, Step& step, System::Entry& system) {
    if (!function) return;
    try {
        function(step);
        // Hooks and update share this mark. An update that fails in ticks 1 and 2, works in 3 and
        // fails in 4 is logged in 1 and 4.
        system.faulty = false;
    } catch (const std::exception& fault) {
        if (!system.faulty) logError("battle system " + system.name + ": " + fault.what());
        system.faulty = true;
    }
}

void Schedule::run(Group group, Step& step) {
    for (System::Entry* system : plan->order[group]) {
        // Asked at each system's own turn, so what an earlier system changed at once already
        // counts. Without needs it is true, and `started` is called at the first turn.
        const bool ready = std::all_of(system->needs.begin(), system->needs.end(),
            [&](ComponentType* type) { return step.world.storeOf(*type).visible > 0; });
        if (ready != system->running) call(ready ? system->started : system->stopped, step, *system);
        system->running = ready;
        if (ready) measured(system->seconds, [&] { call(system->update, step, *system); });
    }
}

void Schedule::tick(World& world, float dt) {
    if (!plan->arranged) arrange();
    Step step{world, world.next, world.afterSimulation, dt, world.time};
    for (System::Entry& system : plan->systems)
        if (!system.wasCreated) {
            // Set before the call, so that a fault in `created` does not bring a second call.
            system.wasCreated = true;
            call(system.created, step, system);
        }
    // `created` saw the time before this tick; the groups see the time at its end.
    step.time = world.time += dt;
    world.next.play();
    run(Simulation, step);
    world.afterSimulation.play();
    if (dt > 0) {
        measured(plan->physicsSeconds, [&] { plan->physics.step(world, dt); });
        run(Physics, step);
    }
    run(Presentation, step);
}

Copies<SystemTime> Schedule::times() {
    // One more for physics, as `add` checks no bounds. The names point into the entries and last
    // only as long as the schedule.
    Copies<SystemTime> all(plan->systems.size() + 1);
    all.add({"physics", std::exchange(plan->physicsSeconds, 0)});
    for (System::Entry& system : plan->systems) all.add({system.name.c_str(), std::exchange(system.seconds, 0)});
    return all;
}
