/*
 * Saves a run of frames as PNG files. started() picks the folder and fixes the time step,
 * afterFrame() runs one Capture() a frame, and finish() takes the fixed step back, whether the
 * film is complete, a picture could not be written or the object is destroyed.
 */
#include "battle/stage/fight_film.h"

#include "core/log_helper.h"
#include "engine/app/loop.h"
#include "engine/app/screen.h"
#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/log.h"

#include <cstdio>
#include <filesystem>

COMPONENT(AnimFrame)

void AnimFrame::started() {
    // Leaves before readyToCapture is set, so nothing is filmed; a frame rate of 0 would also
    // spoil the division below.
    if (!Files::isPlainName(folder + "/" + animationName + ".png") || frameRate < 1)
        return LogHelper::LogError("AnimFrame cannot film \"" + animationName + "\" into \"" + folder + "\"");
    const std::string wanted = Files::dataFolder() + "/" + folder;
    realFolder = wanted;
    // Tries ParticlePng, then ParticlePng1, ParticlePng2 and so on, until a name is free.
    for (int number = 1; std::filesystem::exists(realFolder); ++number) realFolder = wanted + std::to_string(number);
    std::filesystem::create_directories(realFolder);
    Loop::setFixedStep(1.0 / frameRate);
    readyToCapture = true;
}

void AnimFrame::afterFrame() {
    if (readyToCapture) run(Capture());
}

// Time stands still from the frame's last move until its picture has been taken.
Routine AnimFrame::Capture() {
    if (videoframe >= framesToCapture) {
        logInfo("Complete! " + std::to_string(videoframe) + " videoframes rendered (0 indexed)");
        co_return finish();
    }
    char number[32];
    // The number is that of the game's frame, not of the picture, so a film need not begin at
    // 0000.
    std::snprintf(number, sizeof number, "%04llu", static_cast<unsigned long long>(Clock::frame()));
    const float timeScale = Clock::timeScale();
    Clock::setTimeScale(0);
    co_await endOfFrame();
    const bool isWritten = Screen::savePng(realFolder + "/" + animationName + number + ".png");
    // Comes before the check for failure, or a picture that cannot be written would leave the game
    // standing still.
    Clock::setTimeScale(timeScale);
    LogHelper::LogWarning("TimeScale 恢复");
    if (!isWritten) co_return finish();
    ++videoframe;
}

void AnimFrame::finish() {
    // The exchange lets this act only once after a start, so destroyed() may call it again, or
    // without any filming, and leaves the loop's step alone.
    if (std::exchange(readyToCapture, false)) Loop::setFixedStep(0);
}
