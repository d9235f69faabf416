#include "ui/battle/boxes/lucky_train.h"

#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "shell/resources/audio.h"

#include <algorithm>

void BaseXingyunlieche::SetAnimator() const { runInRealTime(object()); }

void BaseXingyunlieche::created() {
    SetAnimator();
    onClick("Panel/StartButton", [this] { OnClickDrawFun(); });
    onClick("Panel/SkipButton", [this] { OnSkipButtonClick(); });
}

std::string BaseXingyunlieche::cellAt(int cell) const { return "Panel/ChouJiang/Cell" + std::to_string(cell); }

void BaseXingyunlieche::flash(const std::string& widget) const {
    hide(widget);
    show(widget);
}

void BaseXingyunlieche::CleanAll() const {
    hide("Effect_1");
    hide("Effect_2");
    CleanAllHalo();
    for (int i = 0; i < ring; ++i) hide(cellAt(i) + "/Reward");
}

void BaseXingyunlieche::CleanAllHalo() const {
    for (int i = 0; i < ring; ++i) hide(cellAt(i) + "/ActiveImage");
}

void BaseXingyunlieche::ResetData() {
    stopRoutines();
    find<Animator>("Panel/RollText").play("Normal");
    Init();
}

void BaseXingyunlieche::Init() {
    show("Panel/StartButton");
    hide("Panel/SkipButton");
    isOnClickPlaying = drawWinning = finalRound = bSkip = false;
    drawEnd = true;
    rewardTime = 0.6f;
    rewardTiming = 0;
    RollNum = rewardSeed = 0;
    text("Panel/RollText/NumText", 0);
    rewardList.clear();
    CleanAll();
    FillData();
}

void BaseXingyunlieche::LateReward() {
    LogHelper::Log(" give" + std::to_string(givegold));
    text("Panel/RollText/NumText", givegold);
}

// More than one prize is announced for three seconds.
void BaseXingyunlieche::OnClickDrawFun() {
    hide("Panel/StartButton");
    if (isOnClickPlaying) return;
    FlashAll();
    if (rewardType == 0) return StartClickFun();
    run(DelayTimeRun(3, [this] { StartClickFun(); }));
}

Routine BaseXingyunlieche::DelayTimeRun(float seconds, std::function<void()> action) {
    co_await realSeconds(seconds);
    action();
}

void BaseXingyunlieche::StartClickFun() {
    find<Animator>("Panel/RollText").play("RollText");
    isOnClickPlaying = true;
    drawEnd = drawWinning = false;
    run(StartDrawAni());
}

// Faster and faster; full speed until the light has passed the first prize once; slower and slower.
Routine BaseXingyunlieche::StartDrawAni() {
    rewardTime = 0.42f;
    for (int i = 0; i < 4; ++i) {
        co_await realSeconds(0.3);
        rewardTime -= 0.1f;
    }
    show("Panel/SkipButton");
    co_await realSeconds(1);
    while (!finalRound) {
        waitFinalRound = true;
        co_await realSeconds(0.01);
    }
    if (bSkip) co_return;
    drawWinning = true;
    for (int i = 0; i < 4; ++i) {
        co_await realSeconds(0.2);
        rewardTime += 0.07f;
    }
}

void BaseXingyunlieche::OnSkipButtonClick() {
    hide("Panel/SkipButton");
    bSkip = finalRound = drawWinning = true;
    rewardTime = 0;
}

void BaseXingyunlieche::frame() {
    if (!isOnClickPlaying) return;
    rolltiming += Clock::realDelta();
    if (rolltiming >= 0.02f) {
        rolltiming = 0;
        RollText();
    }
    if (drawEnd) return;
    rewardTiming += Clock::realDelta();
    if (rewardTiming >= rewardTime) step();
}

void BaseXingyunlieche::RollText() {
    RollNum = RollNum + 1 > givegold || drawEnd ? givegold : RollNum + 1;
    text("Panel/RollText/NumText", RollNum);
}

void BaseXingyunlieche::step() {
    if (rewardType == 2) find<Animator>(cellAt(wrapped(haloIndex - 4)) + "/ActiveImage").play("RewardClose");
    rewardTiming = 0;
    if (++haloIndex >= ring) {
        haloIndex = 0;
        RoundOver = std::max(0, RoundOver - 1);
    }
    SetHaloPos(haloIndex);
}

void BaseXingyunlieche::SetHaloPos(int index) {
    if (const double now = Clock::sinceStart(); now > heardAt + 0.06) { // a fast light would rattle
        heardAt = now;
        UIAudioManager::PlayUISound("ChouJiangXuanZhuan");
    }
    for (int behind = rewardType == 2 ? 4 : 0; behind >= 0; --behind)
        flash(cellAt(wrapped(index - behind)) + "/ActiveImage");
    const int goal = rewardList[std::size_t(rewardType == 1 ? rewardSeed : 0)];
    const bool passesFirst = index == rewardList.front();
    if (drawWinning && RoundOver == 0 && index == goal) stopAt(index);
    if (waitFinalRound && passesFirst) {
        finalRound = true;
        waitFinalRound = false;
    }
}

void BaseXingyunlieche::stopAt(int index) {
    const std::string turn = rewardType == 1 ? std::to_string(rewardSeed) + "号" : "";
    LogHelper::Log(turn + "中奖id是：" + std::to_string(index) + "号");
    drawEnd = true;
    rewardTime = bSkip && rewardType != 0 ? 0 : 0.03f;
    text("Panel/RollText/NumText", givegold);
    if (rewardType == 2) {
        isOnClickPlaying = false;
        run(bSkip ? RewardHuoCheSkip() : RewardHuoChe());
        return;
    }
    show(cellAt(index) + "/Reward");
    if (rewardType == 0) find<Animator>(cellAt(index)).play("play");
    const float pause = bSkip && rewardType == 1 ? 0.01f : 1;
    if (rewardType == 1 && ++rewardSeed < int(rewardList.size())) {
        RoundOver = 2;
        run(DelayTimeRun(pause, [this] { StartDraw(); }));
        return;
    }
    RoundOver = rewardType == 1 ? 2 : RoundOver;
    isOnClickPlaying = false;
    find<Animator>("Panel/RollText").play("Normal");
    run(DelayTimeRun(pause, [this] { LateReward(); }));
}

// The five cells under the light open from its head to its tail.
Routine BaseXingyunlieche::openTrain(double gap, double hold) {
    for (int behind = 0; behind < 5; ++behind) {
        flash(cellAt(wrapped(haloIndex - behind)) + "/Reward");
        if (behind < 4) co_await realSeconds(gap);
    }
    find<Animator>("Panel/RollText").play("Normal");
    co_await realSeconds(hold);
    LateReward();
}
