#pragma once

#include "player/records/info_task.h"

struct sm_activepointreward;

// What the windows of tasks show. The views hold a kind or a day and read the tasks of who is signed in each time.

// One box on a strip of activity points.
struct ActivePointBoxInfo {
    int pointId = 0;
    float progress = 0; // from the box before it to this one; above 1 when it is passed
    const sm_activepointreward* mo = nullptr;

    bool isCanReceived() const;
    bool isHasReceived() const;
    std::vector<ItemVo> reward() const;
    std::optional<ItemVo> reward_show() const;
};

// A strip of activity points with its boxes.
struct ActiveBoxUI {
    Enum_ActiveType type;

    int curActivePoint() const;
    float progress() const;
    std::vector<ActivePointBoxInfo> boxList() const;
    bool isExistUnawardedBox() const;
};

// The daily or the weekly tasks. They begin anew at midnight of the device's own clock, the weekly ones on Mondays.
struct ActiveTaskUI_Daily {
    Enum_ActiveType type;

    std::vector<Ins_TaskStep_Active> GetTaskInfo() const;
    bool isExistFinishTask() const;
    std::int64_t refershDownTs() const;
};

// A day of the event of seven days. isLock is true once the day has come.
struct Item_7Day {
    int day = 0;
    bool isLock = false;

    std::vector<Ins_TaskStep_Active> GetTaskInfo() const;
    bool isExistFinishTask() const;
};

// The event of seven days. Its days begin at midnight in Beijing.
struct ActiveTaskUI_7day {
    std::vector<Item_7Day> GetTask_7DayInfo() const; // none before it starts
    std::int64_t refershDownTs() const;
    bool isExistFinishTask() const;
    static bool isOpenDay7_Happy(); // one day longer than the countdown, so that rewards can still be taken
};
