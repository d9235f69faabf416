#include "player/records/info_task.h"

#include "config/rows/tasks.h"
#include "config/store.h"

#include <algorithm>

constexpr int passStage = 201; // the condition of tasks that want a stage passed

const sm_activeTask* Ins_TaskStep_Active::Mo() const { return GameConfigData::GetactiveTaskMo(typeId); }

Enum_GotoType Ins_TaskStep_Active::gotoType() const {
    const sm_activeTask* row = state == int(Enum_TaskCardStateType::ing) ? Mo() : nullptr;
    return row ? Enum_GotoType(row->gotoType) : Enum_GotoType::Unknown;
}

std::string Ins_TaskStep_Active::paras() const {
    const sm_activeTask* row = gotoType() == Enum_GotoType::MainGate_Fight ? Mo() : nullptr;
    return row && row->cmd == passStage ? row->paras : "";
}

int Ins_TaskStep_Active::max() const {
    const sm_activeTask* row = Mo();
    return row ? row->num : 0;
}

std::vector<ItemVo> Ins_TaskStep_Active::reward() const {
    const sm_activeTask* row = Mo();
    if (!row) return {};
    std::vector<ItemVo> items = ItemVo::ParsItemContentStr(row->activePoint);
    std::ranges::move(ItemVo::ParsItemContentStr(row->prizes), std::back_inserter(items));
    return items;
}

std::vector<Ins_TaskStep_Active> Info_Task::ActiveTask_Sorted(Enum_ActiveType type, int day) const {
    std::vector<Ins_TaskStep_Active> tasks;
    for (const auto& [uid, task] : activeTaskInfo) {
        const sm_activeTask* row = task.Mo();
        if (row && row->type == int(type) && (type != Enum_ActiveType::happy_Day7 || row->day == day))
            tasks.push_back(task);
    }
    std::ranges::stable_sort(
        tasks, {}, [](const Ins_TaskStep_Active& task) { return std::pair(!task.isFinish(), task.state); });
    return tasks;
}
