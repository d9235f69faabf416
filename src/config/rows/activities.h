#pragma once

#include "config/record.h"

// The activities by name and time.
struct sm_activity : Row<sm_activity> {
    int id = 0, typeId = 0, startts = 0, endts = 0, isNew = 0, inPanel = 0, isSelected = 0;
    TextCell name, desc, pic, icon, hidden_plat;
    config::DateTime lastupdate;

    COLUMNS(id, typeId, name, startts, endts, isNew, inPanel, isSelected, desc, pic, icon, hidden_plat, lastupdate)
};

// When a function is open. orderId is the edition of the event that runs then.
struct sm_activity_time : Row<sm_activity_time> {
    int id = 0, type = 0, orderId = 0;
    TextCell name, startTs, endTs;

    COLUMNS(id, name, type, startTs, endTs, orderId)
};

// The sign-in of seven days.
struct sm_activity_day7 : Row<sm_activity_day7> {
    int tid = 0, day = 0;
    TextCell reward, reward_high, desc;

    COLUMNS(tid, day, reward, reward_high, desc)
};

// The sign-in of new players.
struct sm_activity_day7sign_newplayer : Row<sm_activity_day7sign_newplayer> {
    int tid = 0, day = 0;
    TextCell reward, desc;

    COLUMNS(tid, day, reward, desc)
};

// What several sign-ins earn together.
struct sm_active_day7_accumulate : Row<sm_active_day7_accumulate> {
    int id = 0, typeId = 0;
    TextCell reward;

    COLUMNS(id, typeId, reward)
};
