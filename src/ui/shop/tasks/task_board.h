#pragma once

#include "engine/vec.h"
#include "player/rules/rewards.h"
#include "player/views/task_views.h"
#include "shell/windows/panel_helper.h"

// The cells "Item0", "Item1" ... of a row. Those without a reward are hidden.
void showRewardCells(const Ui& row, const std::vector<ItemVo>& rewards);

// A list of tasks below a strip of activity points. A box whose points are reached is opened by a tap, the others tell
// what they hold.
class TaskBoard : public Window {
public:
    // Opens where such tasks are done: equipment, shop, challenges or the purchase of stamina. Other targets lead
    // nowhere.
    static void openTarget(Enum_GotoType target);
    void ShowRewardListWindow(Vec2 worldPosition, const std::vector<ItemVo>& rewards) const;

protected:
    virtual Enum_ActiveType kind() const = 0;
    virtual void refill() = 0;                              // after a claim
    virtual void boxesOpened() { SetHuoyuedu(); }           // after theirs
    virtual void goTo(const Ins_TaskStep_Active& task) = 0; // where it can be done
    virtual void showRewardsOf(const Ui& row, const std::vector<ItemVo>& rewards) const {
        showRewardCells(row, rewards);
    }

    static void openDailyTarget(Enum_GotoType target); // also the map of stages and the treasure hunt
    void leave(const std::string& window) const;       // by its close button

    void SetHuoyuedu();
    void showTasks(const std::vector<Ins_TaskStep_Active>& tasks, std::string_view list = "Panel/ScrollView");
    void claimAll(); // all that is finished

private:
    void showBox(const Widget& box, const ActivePointBoxInfo& info);
    void openBoxes();
    RewardAction claimed();
};
