#include "engine/app/loop.h"

#include "engine/app/host.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "engine/scene/guard.h"
#include "engine/scene/scene.h"

#include <array>
#include <vector>

namespace Loop {

// The statics of other files add their parts, so this must be ready before them.
static constinit std::array<std::vector<std::function<void()>>, 4> parts;
static bool isLast = false;
static double fixedStep = 0;

void add(Phase phase, std::function<void()> part) { parts[std::size_t(phase)].push_back(std::move(part)); }

static void run(Phase phase) {
    for (const auto& part : parts[std::size_t(phase)]) guarded("the frame", "part", part);
}

void frame(double realSeconds) {
    Clock::advance(fixedStep > 0 ? fixedStep : realSeconds);
    Http::deliver();
    run(Phase::Input);
    Scenes::frame();
    Host::deliver(); // what the host says at the very start finds the first scene
    Scenes::laterCalls();
    run(Phase::Animation);
    run(Phase::Battle);
    Scenes::afterFrame();
    run(Phase::Drawing);
    Scenes::endFrame();
}

void setFixedStep(double seconds) { fixedStep = seconds; }

void quit() { isLast = true; }
bool quitting() { return isLast; }

}
