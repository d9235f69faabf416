#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "shell/windows/panel_helper.h"

#include <algorithm>
#include <vector>

namespace {

// Tries out how the light of the lucky train runs, without prizes: it stops on three cells in turn. Nothing opens it
// yet.
//
// Unlike the boxes of a fight, which hold it, this runs in game time.
class UI_TestWindowtest3 : public Window {
protected:
    void created() override;
    void shown() override { ResetData(); }
    void frame() override;

private:
    static constexpr int ring = 16, prizes = 3;

    static std::string cellAt(int cell) { return "Panel/ChouJiang/Cell" + std::to_string(cell); }
    static int wrapped(int cell) { return (cell + ring) % ring; }
    void OnclickReset() { ResetData(); }
    void ResetData();
    void Init();
    void FillData();
    void CleanAll() const;
    void CleanHalo(int index) const { find<Animator>(cellAt(index) + "/Active").play("RewardClose"); }
    void CleanAllHalo() const;
    void FlashAll() const;
    void OnClickDrawFun();
    void StartClickFun();
    Routine StartDrawAni();
    void StartDraw() { drawEnd = false; }
    Routine RewardHuoChe();
    void RollText();
    void step();
    void SetHaloPos(int index);
    void stopAt(int index);

    int rewardType = 1;          // to try the other draws: 0 one cell, 2 five at once
    std::vector<int> rewardList; // where the light stops, in this order
    bool drawEnd = true, drawWinning = false, isOnClickPlaying = false;
    bool finalRound = false, waitFinalRound = false;
    float rewardTime = 0.6f, rewardTiming = 0; // between two steps of the light, and since the last one
    float rolltiming = 0;
    int haloIndex = 0; // a new draw goes on from where the last one stopped
    int RoundOver = 0; // rounds that must still be finished before the light may stop
    int RollNum = 0, rewardSeed = 0;
};
COMPONENT(UI_TestWindowtest3)

}

void UI_TestWindowtest3::created() {
    onClick(
        "Panel/Button", [this] { OnClickDrawFun(); }, 0);
    onClick(
        "Panel/ResetButton", [this] { OnclickReset(); }, 0);
    onClick("Panel/CloseButton", [this] { close(); });
}

void UI_TestWindowtest3::ResetData() {
    cancel("StartClickFun");
    cancel("StartDraw");
    isOnClickPlaying = drawWinning = finalRound = false;
    drawEnd = true;
    rewardTime = 0.6f;
    rewardTiming = 0;
    RollNum = 0;
    text("Panel/RollText/NumText", 0);
    find<Animator>("Panel/RollText").play("Normal");
    CleanAll();
    Init();
}

void UI_TestWindowtest3::Init() {
    rewardList.clear();
    rewardSeed = 0;
    FillData();
}

void UI_TestWindowtest3::FillData() {
    while (rewardList.size() < prizes) {
        const int cell = Chance::range(0, ring);
        if (!std::ranges::count(rewardList, cell)) rewardList.push_back(cell);
    }
}

void UI_TestWindowtest3::CleanAllHalo() const {
    for (int i = 0; i < ring; ++i) hide(cellAt(i) + "/Active");
}

void UI_TestWindowtest3::FlashAll() const {
    for (int i = 0; i < ring; ++i) find<Animator>(cellAt(i)).play("RollText");
}

void UI_TestWindowtest3::CleanAll() const {
    CleanAllHalo();
    for (int i = 0; i < ring; ++i) {
        find<Animator>(cellAt(i)).play("Normal");
        hide(cellAt(i) + "/Reward");
    }
}

// All cells shine for three seconds before the light sets out.
void UI_TestWindowtest3::OnClickDrawFun() {
    if (isOnClickPlaying) return;
    CleanAll();
    FlashAll();
    cancel("StartClickFun");
    later(
        3, [this] { StartClickFun(); }, "StartClickFun");
}

void UI_TestWindowtest3::StartClickFun() {
    CleanAll();
    rewardSeed = RollNum = 0;
    find<Animator>("Panel/RollText").play("RollText");
    isOnClickPlaying = true;
    drawEnd = drawWinning = finalRound = false;
    run(StartDrawAni());
}

// Faster and faster; full speed until the light has passed the first prize once; slower and slower.
Routine UI_TestWindowtest3::StartDrawAni() {
    rewardTime = 0.42f;
    for (int i = 0; i < 4; ++i) {
        co_await seconds(0.3);
        rewardTime -= 0.1f;
    }
    co_await seconds(1);
    while (!finalRound) {
        waitFinalRound = true;
        co_await seconds(0.01);
    }
    drawWinning = true;
    for (int i = 0; i < 4; ++i) {
        co_await seconds(0.2);
        rewardTime += 0.05f;
    }
}

void UI_TestWindowtest3::frame() {
    if (!isOnClickPlaying) return;
    rolltiming += Clock::gameDelta();
    if (rolltiming >= 0.02f) {
        rolltiming = 0;
        RollText();
    }
    if (drawEnd) return;
    rewardTiming += Clock::gameDelta();
    if (rewardTiming >= rewardTime) step();
}

void UI_TestWindowtest3::RollText() { text("Panel/RollText/NumText", ++RollNum); }

void UI_TestWindowtest3::step() {
    CleanHalo(rewardType == 2 ? wrapped(haloIndex - 4) : haloIndex);
    rewardTiming = 0;
    if (++haloIndex >= ring) {
        haloIndex = 0;
        RoundOver = std::max(0, RoundOver - 1);
    }
    SetHaloPos(haloIndex);
}

void UI_TestWindowtest3::SetHaloPos(int index) {
    for (int behind = rewardType == 2 ? 4 : 0; behind >= 0; --behind) {
        const std::string light = cellAt(wrapped(index - behind)) + "/Active";
        hide(light); // shown anew, it lights up again
        show(light);
    }
    const bool passesFirst = index == rewardList.front();
    if (drawWinning && RoundOver == 0 && index == rewardList[std::size_t(rewardSeed)]) stopAt(index);
    if (waitFinalRound && passesFirst) {
        finalRound = true;
        waitFinalRound = false;
    }
}

void UI_TestWindowtest3::stopAt(int index) {
    LogHelper::Log(std::to_string(rewardSeed) + "号中奖id是：" + std::to_string(index) + "号");
    drawEnd = true;
    rewardTime = 0.03f;
    if (rewardType == 2) {
        isOnClickPlaying = false;
        run(RewardHuoChe());
        return;
    }
    show(cellAt(index) + "/Reward");
    if (rewardType == 1) {
        RoundOver = 2;
        if (++rewardSeed < prizes)
            return later(
                1, [this] { StartDraw(); }, "StartDraw");
    }
    isOnClickPlaying = false;
    find<Animator>("Panel/RollText").play("Normal");
}

Routine UI_TestWindowtest3::RewardHuoChe() {
    for (int behind = 0; behind < 5; ++behind) {
        if (behind > 0) co_await seconds(0.5);
        show(cellAt(wrapped(haloIndex - behind)) + "/Reward");
    }
    find<Animator>("Panel/RollText").play("Normal");
}
