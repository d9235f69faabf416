#pragma once

#include "net/proxy_base.h"
#include "player/records/player.h"
#include "player/rules/rewards.h"

// Takes the rewards of tasks. The game server counts what was done.
class TaskProc : public ProxyBase<TaskProc> {
public:
    void RefreshTaskInfo(Callback<> done = {}) const;
    void ActiveTaskRewardSettle(int uid, RewardAction done = {}) const;
    void ReceiveActivePointBoxReward(Enum_ActiveType type, int uid, RewardAction done = {}) const;
    void TaskPrizesAllreceived(Enum_ActiveType type, RewardAction done = {}) const; // of all that are finished
    void TaskBoxReceived(Enum_ActiveType type, RewardAction done = {}) const;       // all boxes that are reached
    void LookGuangGao(Callback<> done = {}) const;                                  // an advert was watched

    // The task of the main story; none once the story is over. Good until the next reply.
    static const Ins_TaskStep_Active* GetTaskInfo();

    static bool isOpenDay7_Happy();

    // Does a reward wait among the daily tasks, the weekly ones, or in the sign-in? It has a dot only once the tasks'
    // window is open.
    static bool isRewardWaiting(E_SubFunUnlockType type);
    static bool isHasRedTip_Active_Fun(E_SubFunUnlockType type);
    static bool isHasRedTip_Active();
    static bool isHasRedTip_Daily_week() { return isHasRedTip_Active(); }
    static bool isHasRedTip_7Day();

private:
    void claim(int cmd, JsonList args, RewardAction done) const;
};
