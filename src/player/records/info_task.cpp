/*
 * Joins the player's tasks with their configured rows and keeps the points and taken boxes of the
 * activity strips. A task stores only its progress and state; target, reward and destination come
 * from the row through Mo(), and a missing row gives empty answers. Boxes are written, looked up
 * and removed by one text key, so the three methods have to share keyOf and strip.
 */
#include "player/records/info_task.h"

#include "config/rows/tasks.h"
#include "config/store.h"

#include <algorithm>

const sm_activeTask* Ins_TaskStep_Active::Mo() const { return GameConfigData::GetactiveTaskMo(typeId); }

Enum_GotoType Ins_TaskStep_Active::gotoType() const {
    const sm_activeTask* row = state == int(Enum_TaskCardStateType::ing) ? Mo() : nullptr;
    return row ? Enum_GotoType(row->gotoType) : Enum_GotoType::Unknown;
}

std::string Ins_TaskStep_Active::paras() const {
    // gotoType() is Unknown unless the task is under way, so this is empty for a finished one too.
    const sm_activeTask* row = gotoType() == Enum_GotoType::MainGate_Fight ? Mo() : nullptr;
    return row && row->cmd == int(Counted::StagePassed) ? row->paras : "";
}

int Ins_TaskStep_Active::max() const {
    const sm_activeTask* row = Mo();
    return row ? row->num : 0;
}

std::vector<ItemVo> Ins_TaskStep_Active::reward() const {
    const sm_activeTask* row = Mo();
    if (!row) return {};
    // The activity points come first in the list, then the prizes.
    std::vector<ItemVo> items = ItemVo::ParsItemContentStr(row->activePoint);
    std::ranges::move(ItemVo::ParsItemContentStr(row->prizes), std::back_inserter(items));
    return items;
}

// The pointer leads into this object, so a caller can change the points through it.
int* Info_Task::points(int type) {
    switch (Enum_ActiveType(type)) {
    case Enum_ActiveType::happy_Day7:
        return &day7Point;
    case Enum_ActiveType::DailyTask:
        return &dailyTaskPoint;
    case Enum_ActiveType::WeekTask:
        return &weekTaskPoint;
    default:
        return nullptr;
    }
}

// The dash keeps strips apart: without it, closing type 1 would also remove "10-50".
static std::string strip(int type) { return std::to_string(type) + "-"; }
static std::string keyOf(const sm_activepointreward& box) { return strip(box.type) + std::to_string(box.pointId); }

bool Info_Task::isBoxTaken(const sm_activepointreward& box) const {
    return std::ranges::count(activePointReceived, keyOf(box));
}

void Info_Task::takeBox(const sm_activepointreward& box) { activePointReceived.push_back(keyOf(box)); }

void Info_Task::closeBoxes(Enum_ActiveType type) {
    std::erase_if(activePointReceived, [&](const std::string& box) { return box.starts_with(strip(int(type))); });
}

std::vector<Ins_TaskStep_Active> Info_Task::ActiveTask_Sorted(Enum_ActiveType type, int day) const {
    std::vector<Ins_TaskStep_Active> tasks;
    for (const auto& [uid, task] : activeTaskInfo) {
        const sm_activeTask* row = task.Mo();
        // Tasks without a row are left out.
        if (row && row->type == int(type) && (type != Enum_ActiveType::happy_Day7 || row->day == day))
            tasks.push_back(task);
    }
    // False sorts before true, so finished tasks lead; the others follow by ascending state, and
    // equals keep their order in activeTaskInfo.
    std::ranges::stable_sort(
        tasks, {}, [](const Ins_TaskStep_Active& task) { return std::pair(!task.isFinish(), task.state); });
    return tasks;
}
