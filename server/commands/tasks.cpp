// The commands of tasks, and of the boxes for activity points.

#include "config/rows/tasks.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

constexpr int waiting = int(Enum_TaskCardStateType::finish), taken = int(Enum_TaskCardStateType::drawed);

// Activity points go to the strip of the task's own kind. The main line goes on with its next task.
static Won claim(PlayerRecord& record, int uid) {
    Info_Task& tasks = record.player.task;
    Ins_TaskStep_Active* task = tasks.activeTaskInfo.find(uid);
    const sm_activeTask* row = task ? task->Mo() : nullptr;
    require(row, ErrCode::task_NoExist);
    require(task->state != taken, ErrCode::task_PriceRepeatReviced);
    require(task->state == waiting, ErrCode::task_CanotPriceReviced);
    task->state = taken;
    task->drawTs = serverNow();

    for (const ItemVo& item : ItemVo::ParsItemContentStr(row->activePoint))
        if (int* points = tasks.points(row->type)) {
            *points += item.count;
            record.player.privateState.battlePass_taskPoint += item.count;
        }
    if (row->type == int(Enum_ActiveType::DailyTask)) count(record, Counted::DailyTasksClaimed);
    goOnWithStory(record);
    return grant(record, row->prizes);
}

static Answer taskRewarded(const Won& won) {
    return {{"cash", "gold", "store", "task", "privateState", "tili", "tili_ts"}, toJson(won)};
}

static Answer getInfo(Call&) { return {{"task"}}; }

static Answer claimTask(Call& call) { return taskRewarded(claim(call.record, call.arg(0))); }

static Answer claimAllTasks(Call& call) {
    std::vector<int> finished;
    for (const auto& [uid, task] : call.player.task.activeTaskInfo)
        if (const sm_activeTask* row = task.Mo(); row && row->type == call.arg(0) && task.state == waiting)
            finished.push_back(uid);
    require(!finished.empty(), ErrCode::task_CanotPriceReviced);
    Won won;
    for (const int uid : finished) won.add(claim(call.record, uid));
    return taskRewarded(won);
}

static Won openBox(PlayerRecord& record, const sm_activepointreward& box) {
    Info_Task& tasks = record.player.task;
    const int* points = tasks.points(box.type);
    require(points && *points >= box.pointId, ErrCode::task_CanotPriceReviced);
    require(!tasks.isBoxTaken(box), ErrCode::task_PriceRepeatReviced);
    tasks.takeBox(box);
    return grant(record, box.reward);
}

// A box is named by its kind and the points that it needs.
static Answer claimBox(Call& call) {
    const sm_activepointreward* box = GameConfigData::GetactivepointrewardMo(call.arg(0), call.arg(1));
    require(box, ErrCode::task_NoExist);
    return taskRewarded(openBox(call.record, *box));
}

static Answer claimAllBoxes(Call& call) {
    Info_Task& tasks = call.player.task;
    const int* points = tasks.points(call.arg(0));
    Won won;
    bool any = false;
    for (const sm_activepointreward* box : sm_activepointreward::GetTypePointList(call.arg(0))) {
        if (!points || *points < box->pointId || tasks.isBoxTaken(*box)) continue;
        won.add(openBox(call.record, *box));
        any = true;
    }
    require(any, ErrCode::task_CanotPriceReviced);
    return taskRewarded(won);
}

void addTaskCommands(Commands& commands) {
    commands[CmdCode::task_getInfo] = getInfo;
    commands[CmdCode::task_lookGuangGao] = getInfo; // no task counts adverts
    commands[CmdCode::task_receiveActiveTaskReward] = claimTask;
    commands[CmdCode::task_receiveActivePointBoxReward] = claimBox;
    commands[CmdCode::task_prizesAllreceived] = claimAllTasks;
    commands[CmdCode::task_boxReceived] = claimAllBoxes;
}

}
