/*
 * Plays the introductory film against a countdown and then asks for the first fight. PlayByIndex
 * resets the widgets, takes the countdown from the clip's length and sets isPlaying. The countdown
 * in frame, the skip button and CloseAllTimeLine all end in CloseFinish, which lets one of them
 * through. The answer to selectGate arrives later, so both callbacks look at whether the object is
 * still active before they change the scene. CGEndTime outlives the film until the battle scene is
 * current or the request fails.
 */
#include "start/opening_story.h"

#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/scene/scene.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/animator_states.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/level_manager.h"

COMPONENT(NoviceTimeLineController)

static constexpr const char *canvas = "UICanvas", *film = "UICanvas/NoviceCG", *skipButton = "UICanvas/Button",
                            *ground = "UICanvas/Night", *question = "UICanvas/SkipDialog";

static void report(const char* how) { StatHelper::tell("e_step_IntroAnimation", how, "1"); }

void NoviceTimeLineController::created() {
    onClick(skipButton, [this] { OpenSkipDialog(); });
    onClick("UICanvas/SkipDialog/continue_btn", [this] { CloseSkipDialog(); });
    onClick("UICanvas/SkipDialog/skip_btn", [this] { SkipTimeLine(); });
}

void NoviceTimeLineController::Init() {
    object().setActive(true);
    PlayByIndex(1);
}

// The film counts as seen a moment before its last picture.
void NoviceTimeLineController::PlayByIndex(int index) {
    if (index != 1) return;
    show(canvas);
    // The ground catches taps while the film runs. CloseFinish must switch this off again, since
    // the canvas stays visible for a while after that.
    find<Image>(ground).takesHits = true;
    show(skipButton);
    hide(question);
    hide(film);
    show(film); // from its start
    const Animator& player = find<Animator>(film);
    // Both the states and the clip may be missing. The length is then 0, the countdown starts at
    // -0.3 and the next frame ends the story. A clip of 20 seconds counts down from 19.7.
    const AnimatorStates::State* clip = player.states ? player.states->find("film") : nullptr;
    const float length = clip ? clip->seconds : 0;
    LogHelper::Log("the story lasts " + std::to_string(length) + " seconds");
    _duration = length - 0.3f;
    isPlaying = true;
}

void NoviceTimeLineController::OpenSkipDialog() const { show(question); }
void NoviceTimeLineController::CloseSkipDialog() const { hide(question); }

void NoviceTimeLineController::frame() {
    // The countdown stands still unless isPlaying is set, because the subtraction is on the right
    // of the &&.
    if (isPlaying && (_duration -= Clock::gameDelta()) <= 0) {
        hide(question);
        CloseFinish();
        StatHelper::AddEvent("e_k_6", "complete", "1");
        report("IntroAnimation_complete");
    }
    // CGEndTime is above zero between the film's end and the first frame in the battle scene.
    // Reading it also clears it, so the loading time is sent once.
    if (CGEndTime > 0 && Scenes::current() == "3Battle")
        StatHelper::Gate0_loadts(float(Clock::gameTime() - std::exchange(CGEndTime, 0)));
}

void NoviceTimeLineController::SkipTimeLine() {
    StatHelper::AddEvent("e_k_7", "skip", "1");
    report("IntroAnimation_skip");
    hide(question);
    CloseFinish();
}

// The server hears which stage is chosen before it hears that a fight begins there.
void NoviceTimeLineController::CloseFinish() {
    // A skip in the same moment as the natural end, or a second call from outside, stops here and
    // sends no second selectGate.
    if (!std::exchange(isPlaying, false)) return;
    hide(skipButton);
    find<Image>(ground).takesHits = false;
    CGEndTime = Clock::gameTime();
    const int gate = UserProxy::player.gates.CurrentGateId;
    const auto begin = [this, gate](const GateInfoVo&) {
        if (!object().active()) return; // a logout has ended the story
        LevelManager::pInit->toBattle();
        later(1, [this] { AfterClose(); });
        FightProxy::Instance().StartFight(gate, 0, E_FightModel::MainPlot);
    };
    const auto giveUp = [this] {
        // Cleared before the check for an active object, so that an ended story leaves no timing
        // behind either.
        CGEndTime = 0;
        if (!object().active()) return;
        LevelManager::pInit->toMain();
        object().setActive(false); // a late answer begins no fight any more
    };
    FightProxy::Instance().selectGate(gate, whileAlive(begin), whileAlive(giveUp));
}

void NoviceTimeLineController::AfterClose() const { hide(canvas); }
