#pragma once

#include "shell/windows/panel_helper.h"

#include <functional>
#include <vector>

// The lucky train: a light runs round a ring of sixteen cells, slows down and stops on what has been won. What that is
// was settled before; the window that derives from it says where on the ring it lies, and shows it afterwards.
class BaseXingyunlieche : public Window {
public:
    virtual void Init();
    virtual void FillData() {}
    virtual void LateReward();

    void ResetData(); // ends the draw that runs, and makes ready for another
    void CloseWindow() const { CleanAll(); }
    void CleanAll() const;
    void CleanAllHalo() const;

protected:
    static constexpr int ring = 16;
    static constexpr int wrapped(int cell) { return (cell % ring + ring) % ring; }

    void created() override;
    void frame() override;
    std::string cellAt(int cell) const;

    int rewardType = 0;          // 0 one prize, 1 three in turn, 2 five at once: the train
    std::vector<int> rewardList; // where the light stops, in the order of the prizes
    std::vector<int> posList;    // the cells of all prizes, in the same order
    int givegold = 0;            // where the counter ends

private:
    void SetAnimator() const;
    void OnClickDrawFun();
    void FlashAll() const { show(rewardType == 0 ? "Effect_1" : "Effect_2"); }
    void OnSkipButtonClick();
    void StartClickFun();
    Routine StartDrawAni();
    void StartDraw() { drawEnd = false; }
    Routine RewardHuoChe() { return openTrain(0.5, 1); }
    Routine RewardHuoCheSkip() { return openTrain(0.01, 0.5); }
    Routine openTrain(double gap, double hold);
    Routine DelayTimeRun(float seconds, std::function<void()> action);
    void step();
    void SetHaloPos(int index);
    void stopAt(int index);
    void RollText();
    void flash(const std::string& widget) const; // shows it anew: its movement begins again

    bool drawEnd = true, drawWinning = false, isOnClickPlaying = false;
    bool finalRound = false, waitFinalRound = false, bSkip = false;
    float rewardTime = 0.6f, rewardTiming = 0; // between two steps of the light, and since the last one
    float rolltiming = 0;
    int haloIndex = 0; // a new draw goes on from where the last one stopped
    int RoundOver = 0; // rounds that must still be finished before the light may stop
    int RollNum = 0, rewardSeed = 0;
    double heardAt = 0; // the light's last step that was heard
};
