#pragma once

#include "config/record.h"

// What the client says when the server refuses. type 0 is a short warning, 1 ends the game, others say nothing.
struct sm_errmsg : Row<sm_errmsg> {
    int no = 0, type = 0;
    TextCell err, msg;

    COLUMNS(err, no, type, msg)
};

// An announcement, shown from startTs until endTs.
struct sm_announcement : Row<sm_announcement> {
    int id = 0, ison = 0;
    TextCell name, startTs, endTs, content, image, url;

    COLUMNS(id, name, startTs, endTs, content, image, url, ison)
};

// The maintenance window is row 1.
struct sm_service_schedule : Row<sm_service_schedule> {
    int id = 0, startts = 0, endts = 0;
    TextCell reason;

    COLUMNS(id, startts, endts, reason)
};

// What each version brought.
struct sm_clientVersionHistory : Row<sm_clientVersionHistory> {
    TextCell ver, releaseTime, description;

    COLUMNS(ver, releaseTime, description)
};

// Texts of the windows in three languages, by window and label.
struct sm_localtexts : Row<sm_localtexts> {
    TextCell tid, zh, en, jp;

    COLUMNS(tid, zh, en, jp)
};
