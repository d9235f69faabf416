/*
 * Claims task and box rewards from the game server, brings the replies into UserProxy::player, and
 * answers what still waits to be claimed. The claiming methods differ only in command and
 * arguments; they share claim(), which updates the player before it hands the rewards to the
 * callback. Two other requests bring back nothing but the task record. The static questions send
 * nothing: they judge by the player as the last reply left it.
 */
#include "player/proxies/task_proxy.h"

#include "config/rows/tasks.h"
#include "player/proxies/user_proxy.h"
#include "player/views/red_tips.h"
#include "player/views/task_views.h"

namespace {

struct Task_ret {
    int cash = 0, gold = 0;
    std::optional<Info_Store> store;
    std::optional<Info_Task> task;
    std::vector<std::string> reward, reward_Gem, reward_equip;
    std::optional<Info_PrivateState> privateState;
    std::vector<int> reward_hero;

    FIELDS(cash, gold, store, task, reward, reward_Gem, reward_equip, privateState, reward_hero)
};

struct ret_Task_info {
    std::optional<Info_Task> task;
    FIELDS(task)
};

}

void TaskProc::RefreshTaskInfo(Callback<> done) const {
    Post<ret_Task_info>(CmdCode::task_getInfo, {}, [=](const ret_Task_info& ret) {
        take(UserProxy::player.task, ret.task);
        done();
    });
}

// Store, tasks and money are brought up to date before done runs, so a window that redraws itself
// in the callback already reads the new amounts.
void TaskProc::claim(int cmd, JsonList args, RewardAction done) const {
    // Tasks give the battle pass its points; boxes don't.
    const bool isOfTasks = cmd == CmdCode::task_receiveActiveTaskReward || cmd == CmdCode::task_prizesAllreceived;
    Post<Task_ret>(cmd, std::move(args), [=](const Task_ret& ret) {
        take(UserProxy::player.store, ret.store);
        take(UserProxy::player.task, ret.task);
        takeMoney(UserProxy::player.baseInfo, ret);
        // A box reply that carries a privateState has it passed over here.
        if (isOfTasks) take(UserProxy::player.privateState, ret.privateState);
        done(rewards(ret));
    });
}

void TaskProc::ActiveTaskRewardSettle(int uid, RewardAction done) const {
    claim(CmdCode::task_receiveActiveTaskReward, {uid}, std::move(done));
}

void TaskProc::ReceiveActivePointBoxReward(Enum_ActiveType type, int uid, RewardAction done) const {
    claim(CmdCode::task_receiveActivePointBoxReward, {type, uid}, std::move(done));
}

void TaskProc::TaskPrizesAllreceived(Enum_ActiveType type, RewardAction done) const {
    claim(CmdCode::task_prizesAllreceived, {type}, std::move(done));
}

void TaskProc::TaskBoxReceived(Enum_ActiveType type, RewardAction done) const {
    claim(CmdCode::task_boxReceived, {type}, std::move(done));
}

void TaskProc::LookGuangGao(Callback<> done) const {
    Post<ret_Task_info>(CmdCode::task_lookGuangGao, {}, [=](const ret_Task_info& ret) {
        take(UserProxy::player.task, ret.task);
        done();
    });
}

// Walks the active tasks in map order and skips entries without a config row, as well as those of
// other types.
const Ins_TaskStep_Active* TaskProc::GetTaskInfo() {
    for (const auto& [uid, task] : UserProxy::player.task.activeTaskInfo) {
        const sm_activeTask* row = task.Mo();
        if (!row || row->type != int(Enum_ActiveType::MainTask)) continue;
        // The first main task found settles the answer. If its reward is drawn the result is none,
        // and later entries are not searched.
        return task.state == int(Enum_TaskCardStateType::drawed) ? nullptr : &task;
    }
    return nullptr;
}

bool TaskProc::isOpenDay7_Happy() { return ActiveTaskUI_7day::isOpenDay7_Happy(); }

static bool wantsAttention(Enum_ActiveType type) {
    return ActiveBoxUI{type}.isExistUnawardedBox() || ActiveTaskUI_Daily{type}.isExistFinishTask();
}

bool TaskProc::isRewardWaiting(E_SubFunUnlockType type) {
    if (type == E_SubFunUnlockType::DailyTask) return wantsAttention(Enum_ActiveType::DailyTask);
    if (type == E_SubFunUnlockType::WeekTask) return wantsAttention(Enum_ActiveType::WeekTask);
    // Types other than these three give false, and the sign-in is asked only for its own type.
    return type == E_SubFunUnlockType::Day7_Sign && RedTips::signIn();
}

bool TaskProc::isHasRedTip_Active_Fun(E_SubFunUnlockType type) {
    // The unlock is asked first, so a locked task window shows no dot even while isRewardWaiting
    // would say yes.
    return UserProxy::isUnlock_FunType(E_FunUnlockType::ActiveTask) && isRewardWaiting(type);
}

bool TaskProc::isHasRedTip_Active() {
    return isHasRedTip_Active_Fun(E_SubFunUnlockType::DailyTask) ||
        isHasRedTip_Active_Fun(E_SubFunUnlockType::WeekTask) || isHasRedTip_Active_Fun(E_SubFunUnlockType::Day7_Sign);
}

// Goes straight to the boxes and tasks of the seven days; unlike the dots above, it does not
// depend on ActiveTask being unlocked.
bool TaskProc::isHasRedTip_7Day() {
    return ActiveBoxUI{Enum_ActiveType::happy_Day7}.isExistUnawardedBox() || ActiveTaskUI_7day().isExistFinishTask();
}
