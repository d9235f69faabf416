#pragma once

#include "core/fields.h"

// A task. Its state is an Enum_TaskCardStateType.
struct Ins_TaskStep_Active {
    int uid = 0, typeId = 0, cur = 0, state = 0, drawTs = 0;

    FIELDS(uid, typeId, cur, state, drawTs)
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
};
