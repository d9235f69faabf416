#include "engine/scene/later.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scene/guard.h"
#include "engine/scene/tree.h"

#include <algorithm>
#include <deque>

namespace {

struct Running {
    Handle<Component> owner;
    Routine routine;
    std::shared_ptr<bool> stopped = std::make_shared<bool>(false);
    std::uint64_t restedInFrame = 0;
    double wakeAt = 0;
};

struct Call {
    Handle<Component> owner;
    std::string name;
    double dueAt;
    std::uint64_t madeInFrame;
    std::function<void()> action;
};

// Lists, so that entries stay where they are while routines and calls make new ones.
std::deque<std::shared_ptr<Running>> routines;
std::deque<std::shared_ptr<Call>> calls;

double timeOf(Wait::Until until) { return until == Wait::Until::RealTime ? Clock::sinceStart() : Clock::gameTime(); }

void goOn(Running& running) {
    running.routine.resume();
    if (running.routine.done()) {
        *running.stopped = true;
        if (running.owner && running.routine.failure())
            guarded(*running.owner, "routine", [&] { std::rethrow_exception(running.routine.failure()); });
        return;
    }
    const Wait& wait = running.routine.waitsFor();
    running.restedInFrame = Clock::frame();
    running.wakeAt = timeOf(wait.until) + wait.time;
}

bool isDue(const Running& running, bool endOfFrame) {
    const Wait& wait = running.routine.waitsFor();
    if (endOfFrame || wait.until == Wait::Until::EndOfFrame) return endOfFrame && wait.until == Wait::Until::EndOfFrame;
    if (running.restedInFrame == Clock::frame()) return false;
    if (wait.until == Wait::Until::NextFrame) return true;
    if (wait.until == Wait::Until::Condition) return wait.condition();
    return timeOf(wait.until) >= running.wakeAt;
}

void wakeRoutines(bool endOfFrame) {
    const std::size_t count = routines.size();
    for (std::size_t i = 0; i < count; ++i) {
        const auto running = routines[i];
        if (*running->stopped || !running->owner) continue;
        try {
            if (isDue(*running, endOfFrame)) goOn(*running);
        } catch (...) { // from a condition
            logFailure(*running->owner, "routine");
            *running->stopped = true;
        }
    }
    std::erase_if(routines, [](const auto& running) { return *running->stopped || !running->owner; });
}

void makeCalls() {
    const std::size_t count = calls.size();
    for (std::size_t i = 0; i < count; ++i) {
        const auto call = calls[i];
        if (!call->owner || !call->action) continue;
        if (call->madeInFrame == Clock::frame() || Clock::gameTime() < call->dueAt) continue;
        guarded(*call->owner, "delayed call", std::exchange(call->action, nullptr));
    }
    std::erase_if(calls, [](const auto& call) { return !call->owner || !call->action; });
}

}

void runLaterCalls() {
    wakeRoutines(false);
    makeCalls();
}

void runEndOfFrame() { wakeRoutines(true); }

RoutineRef Component::run(Routine routine) {
    if (!isShown) {
        logWarning("a routine of a hidden component does not start: " + object().path());
        return {};
    }
    const auto running = std::make_shared<Running>(Running{this, std::move(routine)});
    routines.push_back(running);
    goOn(*running);
    return RoutineRef(running->stopped);
}

void endRoutines(const Component& owner) {
    for (const auto& running : routines)
        if (running->owner == &owner) *running->stopped = true;
}

void Component::stopRoutines() { endRoutines(*this); }

void Component::later(float seconds, std::function<void()> action, std::string name) {
    calls.push_back(std::make_shared<Call>(
        Call{this, std::move(name), Clock::gameTime() + seconds, Clock::frame(), std::move(action)}));
}

bool Component::isWaitingFor(std::string_view name) const {
    return std::any_of(calls.begin(), calls.end(),
        [&](const auto& call) { return call->owner == this && call->action && call->name == name; });
}

void Component::cancel(std::string_view name) {
    for (const auto& call : calls)
        if (call->owner == this && call->name == name) call->action = nullptr;
}

void endCalls(const Component& owner) {
    for (const auto& call : calls)
        if (call->owner == &owner) call->action = nullptr;
}
