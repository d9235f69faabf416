#pragma once

#include "player/records/item_vo.h"

struct sm_activeTask;
struct sm_activepointreward;

// A task. Its state is an Enum_TaskCardStateType.
struct Ins_TaskStep_Active {
    int uid = 0, typeId = 0, cur = 0, state = 0, drawTs = 0;

    FIELDS(uid, typeId, cur, state, drawTs)

    const sm_activeTask* Mo() const;
    bool isFinish() const { return state == int(Enum_TaskCardStateType::finish); } // its reward waits
    Enum_GotoType gotoType() const;                                                // only while it is under way
    std::string paras() const;                                                     // the stage to go to
    int max() const;
    std::vector<ItemVo> reward() const;
};

// The player's tasks by their uids, and the activity points that they have earned. Boxes that were taken are listed as
// "type-points".
struct Info_Task {
    OrderedMap<int, Ins_TaskStep_Active> activeTaskInfo;
    int activeTaskLength = 0;
    int day7Point = 0, day7_startTs = 0;
    int dailyTaskPoint = 0, weekTaskPoint = 0;
    std::vector<std::string> activePointReceived;

    FIELDS(
        activeTaskInfo, activeTaskLength, day7Point, day7_startTs, dailyTaskPoint, weekTaskPoint, activePointReceived)

    int* points(int type); // of a kind of tasks; none for those without a strip of boxes
    bool isBoxTaken(const sm_activepointreward& box) const;
    void takeBox(const sm_activepointreward& box);
    void closeBoxes(Enum_ActiveType type); // all of a strip, as it begins anew

    // Those whose reward waits come first, then what is under way. The day matters only to the seven-day event.
    std::vector<Ins_TaskStep_Active> ActiveTask_Sorted(Enum_ActiveType type, int day) const;
};
