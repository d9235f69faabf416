/*
 * Plays the introductory film and then takes the player into a fight. Init lays out the canvas and
 * sets isPlaying. From there the film's end, noticed in frame, and the skip button both lead to
 * CloseFinish, which acts once per Init. CloseFinish asks for the current gate, and the answer
 * loads either the battle or the main scene. CGEndTime carries the moment of ending across that
 * change, so that frame can report how long the battle took to appear.
 */
#include "start/novice_time_line_controller.h"

#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/animator.h"
#include "player/user_proxy.h"
#include "services/fight_proxy.h"
#include "shell/host_queries.h"
#include "shell/level_manager.h"
#include "shell/stat_helper.h"

COMPONENT(NoviceTimeLineController)

static constexpr const char *canvas = "UICanvas", *film = "UICanvas/NoviceCG", *skipButton = "UICanvas/Button",
                            *question = "UICanvas/SkipDialog";

static void report(const char* how) { HostQueries::CallJavaFunction("onEvent", {"e_step_IntroAnimation", how, "1"}); }

void NoviceTimeLineController::created() {
    onClick(skipButton, [this] { show(question); });
    onClick("UICanvas/SkipDialog/continue_btn", [this] { hide(question); });
    onClick("UICanvas/SkipDialog/skip_btn", [this] { SkipTimeLine(); });
}

void NoviceTimeLineController::Init() {
    object().setActive(true);
    show(canvas);
    show(skipButton);
    hide(question);
    hide(film);
    show(film); // from its start
    isPlaying = true;
}

void NoviceTimeLineController::frame() {
    // CloseFinish clears isPlaying, so a finished film is reported once, although its progress
    // stays at 1.
    if (isPlaying && find<Animator>(film).progress() >= 1) {
        hide(question);
        CloseFinish();
        report("IntroAnimation_complete");
    }
    // Zero means that nothing is being timed. The exchange resets the field while reading it: an
    // end at 40 and a battle at 43.5 report 3.5 once.
    if (CGEndTime > 0 && Scenes::current() == "3Battle")
        StatHelper::Gate0_loadts(float(Clock::gameTime() - std::exchange(CGEndTime, 0)));
}

void NoviceTimeLineController::SkipTimeLine() {
    report("IntroAnimation_skip");
    hide(question);
    CloseFinish();
}

// The server hears which stage is chosen before it hears that a fight begins there.
void NoviceTimeLineController::CloseFinish() {
    if (!std::exchange(isPlaying, false)) return;
    hide(skipButton);
    CGEndTime = Clock::gameTime();
    // Captured by value, so StartFight names the same gate as selectGate even if the current one
    // changes before the answer.
    const int gate = UserProxy::player.gates.CurrentGateId;
    const auto begin = [this, gate](const GateInfoVo&) {
        LevelManager::pInit->LoadLevel(E_Level::Battle, "3Battle", "", {}, SwitchType::Battle);
        later(1, [this] { AfterClose(); });
        FightProxy::Instance().StartFight(gate, 0, E_FightModel::MainPlot);
    };
    const auto giveUp = [this] {
        // Otherwise a battle entered later from the main scene would be timed from this film.
        CGEndTime = 0;
        LevelManager::pInit->LoadLevel(E_Level::Main, "2Main", "", {}, SwitchType::LoadingScreen);
        AfterClose();
    };
    FightProxy::Instance().selectGate(gate, whileAlive(begin), whileAlive(giveUp));
}

void NoviceTimeLineController::AfterClose() const { hide(canvas); }
