/*
 * Throws from seven places where the engine calls back, and expects each fault to be logged under
 * the name of its place while the frames go on. Each case pairs that name with a function that
 * causes the fault, run under a log watch of its own.
 */
#include "engine/app/host.h"
#include "engine/app/loop.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"
#include "engine/templates/template.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "support/log_watch.h"

#include <gtest/gtest.h>
#include <stdexcept>

namespace {

void fail() { throw std::runtime_error("a bad cell"); }

struct FailingListener : Component, HostListener {
    void hostSays(const std::string&, const std::string&) override { fail(); }
};

// The open state of the panel lasts 0.1 seconds, so its animation can end within the four frames
// that follow a cause.
Object& hatch() {
    Templates::provide("Hatch", R"(
window Hatch
  node Panel
    state open secs=0.1 scale=0>1
  input Name size=400,80
)");
    return *Templates::make("Hatch");
}

}

TEST(Guard, AFaultInACallbackIsLoggedWithItsPlaceAndTheFrameGoesOn) {
    // The causes are plain function pointers, so their lambdas can't capture and reach their
    // objects through hatch() or by name.
    const std::pair<const char*, void (*)()> cases[] = {
        {"Broken, building",
            [] {
                Scenes::define("Broken", fail);
                Scenes::load("Broken");
            }},
        {"Empty, done", [] { Scenes::load("Empty", fail); }},
        {"Heard, loaded",
            [] {
                Scenes::define("Heard", [] {});
                // Faults for one scene name alone, so other loads that reach this listener pass
                // quietly.
                Scenes::onLoaded([](const std::string& name) { name == "Heard" ? fail() : void(); });
                Scenes::load("Heard");
            }},
        {"Hatch/Panel, ended", [] { hatch().find("Panel")->get<Animator>()->ended = [](const auto&) { fail(); }; }},
        {"Hatch/Name, changed",
            [] {
                InputField& field = *hatch().find("Name")->get<InputField>();
                field.changed = [](const std::string&) { fail(); };
                field.focus();
                field.type("a");
            }},
        {"Hatch, tween", [] { tween(hatch(), 0, 1, 1, [](float) { fail(); }); }},
        {"Hatch, Knock",
            [] {
                hatch().add<FailingListener>();
                Host::say("Hatch", "Knock", "");
            }},
    };
    Clock::drive(1'700'000'000'000);
    Clock::setTimeScale(1);
    Scenes::define("Empty", [] {});
    for (const auto& [place, cause] : cases) {
        // Made before the cause and dropped after the shutdown, the watch spans everything the
        // case sets off.
        const LogWatch watch;
        expectLogged(std::string(place) + ": a bad cell");
        cause();
        // Some faults, such as that of the tween or of the animation's end, need time to pass
        // before they come.
        for (int i = 0; i < 4; ++i) Loop::frame(0.1);
        Scenes::shutDown();
    }
}
