#include "engine/app/loop.h"

#include "engine/app/host.h"
#include "engine/clock.h"
#include "engine/http/http.h"
#include "engine/scene/scene.h"

#include <array>
#include <vector>

namespace Loop {

static std::array<std::vector<std::function<void()>>, 4> parts;
static bool isLast = false;

void add(Phase phase, std::function<void()> part) { parts[std::size_t(phase)].push_back(std::move(part)); }

static void run(Phase phase) {
    for (const auto& part : parts[std::size_t(phase)]) part();
}

void frame(double realSeconds) {
    Clock::advance(realSeconds);
    Http::deliver();
    Host::deliver();
    run(Phase::Input);
    Scenes::frame();
    Scenes::laterCalls();
    run(Phase::Animation);
    run(Phase::Battle);
    Scenes::afterFrame();
    run(Phase::Drawing);
    Scenes::endFrame();
}

void quit() { isLast = true; }
bool quitting() { return isLast; }

}
