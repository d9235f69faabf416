#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "shell/panel_helper.h"

#include <algorithm>
#include <vector>

// Tries out how the light of the lucky train runs, without prizes: it stops on three cells in turn.
//
// Unlike the boxes of a fight, which hold it, this runs in game time.
class UI_TestWindowtest3 : public Window {
protected:
    void created() override;
    void shown() override { Init(); }
    void frame() override;

private:
    static constexpr int ring = 16, prizes = 3;

    static std::string cellAt(int cell) { return "Panel/ChouJiang/Cell" + std::to_string(cell); }
    void Init();
    void CleanAll() const;
    void OnClickDrawFun();
    void StartClickFun();
    Routine StartDrawAni();
    void RollText();
    void step();
    void SetHaloPos(int index);
    void stopAt(int index);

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

void UI_TestWindowtest3::created() {
    onClick(
        "Panel/Button", [this] { OnClickDrawFun(); }, 0);
    onClick(
        "Panel/ResetButton", [this] { Init(); }, 0);
    onClick("Panel/CloseButton", [this] { close(); });
}

void UI_TestWindowtest3::Init() {
    cancel("StartClickFun");
    cancel("StartDraw");
    isOnClickPlaying = drawWinning = finalRound = false;
    drawEnd = true;
    rewardTime = 0.6f;
    rewardTiming = 0;
    RollNum = rewardSeed = 0;
    text("Panel/RollText/NumText", 0);
    find<Animator>("Panel/RollText").play("Normal");
    CleanAll();
    rewardList.clear();
    while (rewardList.size() < prizes) {
        const int cell = Chance::range(0, ring);
        if (!std::ranges::count(rewardList, cell)) rewardList.push_back(cell);
    }
}

void UI_TestWindowtest3::CleanAll() const {
    for (int i = 0; i < ring; ++i) {
        find<Animator>(cellAt(i)).play("Normal");
        hide(cellAt(i) + "/Active");
        hide(cellAt(i) + "/Reward");
    }
}

// All cells shine for three seconds before the light sets out.
void UI_TestWindowtest3::OnClickDrawFun() {
    if (isOnClickPlaying) return;
    CleanAll();
    for (int i = 0; i < ring; ++i) find<Animator>(cellAt(i)).play("RollText");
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
    find<Animator>(cellAt(haloIndex) + "/Active").play("RewardClose");
    rewardTiming = 0;
    if (++haloIndex >= ring) {
        haloIndex = 0;
        RoundOver = std::max(0, RoundOver - 1);
    }
    SetHaloPos(haloIndex);
}

void UI_TestWindowtest3::SetHaloPos(int index) {
    hide(cellAt(index) + "/Active"); // shown anew, it lights up again
    show(cellAt(index) + "/Active");
    const bool passesFirst = index == rewardList.front();
    if (drawWinning && RoundOver == 0 && index == rewardList[std::size_t(rewardSeed)]) stopAt(index);
    if (waitFinalRound && passesFirst) {
        finalRound = true;
        waitFinalRound = false;
    }
}

void UI_TestWindowtest3::stopAt(int index) {
    LogHelper::Log(std::to_string(rewardSeed) + "号中奖id是：" + std::to_string(index) + "号");
    show(cellAt(index) + "/Reward");
    drawEnd = true;
    rewardTime = 0.03f;
    RoundOver = 2;
    if (++rewardSeed < prizes)
        return later(
            1, [this] { drawEnd = false; }, "StartDraw");
    isOnClickPlaying = false;
    find<Animator>("Panel/RollText").play("Normal");
}
