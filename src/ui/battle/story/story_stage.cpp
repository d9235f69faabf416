/*
 * Types the words of a line in real time and changes the look of figures and background.
 * SetContentText resets the count and schedules Printing, which shows a character, schedules
 * itself for the next due moment and returns. PrintAll cuts in by stopping the timers and showing
 * the whole line. Both rely on _nowCount, which stands one above the length when the line is
 * complete.
 */
#include "ui/battle/story/story_stage.h"

#include "core/texts/utf16.h"
#include "engine/clock.h"
#include "engine/scene/tween.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"

static constexpr double firstWait = 0.1; // the line before stays so long

void CMPT_TaskDialog::SetSpeakerName(const std::string& name) const {
    text("LeftBG/name", name);
    text("RightBG/name", name);
}

std::string CMPT_TaskDialog::GetSpeakerName() const { return find<Text>("LeftBG/name").text(); }

// A line that names no side keeps that of the line before. When nobody speaks, no name box is shown.
void CMPT_TaskDialog::SetContentText(const std::string& words, ETaskDialogPosType posType, float printTime) {
    using enum ETaskDialogPosType;
    if (posType == Center || posType == Left || posType == Right || posType == Narrator) isNameRight = posType == Right;
    const bool hasName = !GetSpeakerName().empty();
    show("LeftBG", hasName && !isNameRight);
    show("RightBG", hasName && isNameRight);

    // A timer left from the line before would otherwise call Printing on the new words and type
    // them twice as fast.
    stopRoutines();
    _dialogue = toUtf16(words);
    _nowCount = 0;
    _printTime = printTime;
    _oldPrintTime = Clock::sinceStart();
    run(DelayTimeRun(firstWait, [this] { Printing(); }));
}

Routine CMPT_TaskDialog::DelayTimeRun(double seconds, std::function<void()> action) {
    co_await realSeconds(seconds);
    action();
}

// Each character is due at its own moment after the start of the line, so that slow frames do not add up.
void CMPT_TaskDialog::Printing() {
    // The loop below writes nothing for an empty line, so the old words are removed here.
    if (_dialogue.empty()) CleanContent();
    while (++_nowCount <= _dialogue.size()) {
        text("content", firstUnits(_dialogue, _nowCount));
        // At 0.05 s a character, the wait after the fourth runs until 0.3 s from the start. If
        // that moment has passed, the loop shows the next one at once.
        const double wait = _oldPrintTime + firstWait + double(_nowCount) * _printTime - Clock::sinceStart();
        if (_printTime <= 0.01f || wait <= 0) continue;
        run(DelayTimeRun(wait, [this] { Printing(); }));
        return;
    }
}

bool CMPT_TaskDialog::PrintAll() {
    if (_nowCount > _dialogue.size()) return true;
    stopRoutines();
    _nowCount = _dialogue.size() + 1;
    text("content", toUtf8(_dialogue));
    return false;
}

void CMPT_SpeakerAnimator::PlayAnim(std::string_view state) const { find<Animator>().play(state); }

void CMPT_SpeakerAnimator::SetShowStaus(ETaskDialogShowType showType) const {
    using enum ETaskDialogShowType;
    if (showType == Die) return object().destroy();
    object().setActive(showType != Hide);
    if (showType == Hide) return;
    // Default and GradualShow both end in plain white. GradualHide turns the images clear but
    // leaves the object active.
    const Color color = showType == Balck ? Color{64, 64, 64} : showType == GradualHide ? white.withAlpha(0) : white;
    for (Image* image : object().all<Image>()) tweenColor(*image, color, 1).realTime();
}

void CMPT_BackgroundAnimator::PlayAnim(std::string_view state) const { find<Animator>().play(state); }
