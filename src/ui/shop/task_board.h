#pragma once

#include "player/rewards.h"
#include "player/task_views.h"
#include "shell/panel_helper.h"

// The cells "Item0", "Item1" ... of a row. Those without a reward are hidden.
void showRewardCells(const Ui& row, const std::vector<ItemVo>& rewards);

// A list of tasks below a strip of activity points. A box whose points are reached is opened by a tap, the others tell
// what they hold.
class TaskBoard : public Window {
public:
    // Opens the tab of the main scene, or the window, where such tasks are done.
    static void openTarget(Enum_GotoType target);

protected:
    virtual Enum_ActiveType kind() const = 0;
    virtual void refill() = 0;                              // after a claim
    virtual void boxesOpened() { SetHuoyuedu(); }           // after theirs
    virtual void goTo(const Ins_TaskStep_Active& task) = 0; // where it can be done

    void SetHuoyuedu();
    void showTasks(const std::vector<Ins_TaskStep_Active>& tasks);
    void claimAll(); // all that is finished

private:
    void showBox(const Widget& box, const ActivePointBoxInfo& info);
    void openBoxes();
    RewardAction claimed();
};
