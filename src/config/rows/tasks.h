#pragma once

#include "config/record.h"

// A task. paras are the parameters of cmd, its condition; num is how often it must be met.
struct TaskColumns {
    int id = 0, day = 0, type = 0, cmd = 0, num = 0, gotoType = 0, next = 0;
    TextCell name, paras, prizes, des, icon, etc, activePoint;

    COLUMNS(id, name, day, type, cmd, paras, num, prizes, des, icon, etc, activePoint, gotoType, next)
};

struct sm_activeTask : Row<sm_activeTask>, TaskColumns {};

// The same tasks, listed by a type.
struct sm_activeTask_type : Row<sm_activeTask_type>, TaskColumns {};

// A box on the strip of activity points, opened by pointId points.
struct sm_activepointreward : Row<sm_activepointreward> {
    int id = 0, pointId = 0, type = 0;
    TextCell reward, reward_show;

    COLUMNS(id, pointId, type, reward, reward_show)

    // The boxes of one strip: 1 seven days, 2 daily, 3 weekly.
    static std::vector<const sm_activepointreward*> GetTypePointList(int type);
};

// An achievement.
struct sm_achieve_new : Row<sm_achieve_new> {
    int id = 0, type = 0, cmd = 0, num = 0;
    TextCell name, paras, prizes, des, icon, etc;

    COLUMNS(id, name, type, cmd, paras, num, prizes, des, icon, etc)
};
