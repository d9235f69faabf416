/*
 * Turns the signed-in player's tasks and activity points into what the task windows show: boxes
 * with their progress, sorted tasks, countdowns and whether something waits to be taken. The views
 * store a kind or a day and no task data, so each call reads the current records. Box lists come
 * from the config rows of a kind, and the seven-day event is worked out from its start time, where
 * 0 means that it has not started.
 */
#include "player/views/task_views.h"

#include "config/rows/tasks.h"
#include "config/store.h"
#include "core/dates.h"
#include "player/records/signed_in.h"

#include <algorithm>

static Info_Task& tasks() { return SignedIn::player.task; }

static int pointsOf(int type) {
    const int* points = tasks().points(type);
    return points ? *points : 0;
}

// Says only that the points suffice; a box that was already taken still answers true.
// isExistUnawardedBox therefore asks isHasReceived as well.
bool ActivePointBoxInfo::isCanReceived() const { return mo && pointsOf(mo->type) >= pointId; }
bool ActivePointBoxInfo::isHasReceived() const { return mo && tasks().isBoxTaken(*mo); }

std::vector<ItemVo> ActivePointBoxInfo::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(mo, &sm_activepointreward::reward));
}

std::optional<ItemVo> ActivePointBoxInfo::reward_show() const {
    const auto items = ItemVo::ParsItemContentStr(columnOf(mo, &sm_activepointreward::reward_show));
    return items.empty() ? std::nullopt : std::optional(items[0]);
}

int ActiveBoxUI::curActivePoint() const { return pointsOf(int(type)); }

float ActiveBoxUI::progress() const {
    const auto rows = sm_activepointreward::GetTypePointList(int(type));
    // Measured against the last row, which is taken to be the highest box. The result is not
    // capped, so it exceeds 1 once the points pass that box. No rows, or a last box at 0 points,
    // gives 0 instead of a division by zero.
    return rows.empty() || !rows.back()->pointId ? 0 : float(curActivePoint()) / float(rows.back()->pointId);
}

std::vector<ActivePointBoxInfo> ActiveBoxUI::boxList() const {
    std::vector<ActivePointBoxInfo> boxes;
    int before = 0;
    for (const sm_activepointreward* row : sm_activepointreward::GetTypePointList(int(type))) {
        // Each box is measured from the one before it, so the rows must come in rising order. With
        // boxes at 20 and 50 and 35 points, the first gets 35 / 20 = 1.75 and the second 15 / 30 =
        // 0.5.
        const int above = curActivePoint() - before, room = row->pointId - before;
        boxes.push_back({row->pointId, above > 0 && room ? float(above) / float(room) : 0, row});
        before = row->pointId;
    }
    return boxes;
}

bool ActiveBoxUI::isExistUnawardedBox() const {
    if (type == Enum_ActiveType::happy_Day7 && !ActiveTaskUI_7day::isOpenDay7_Happy()) return false;
    return std::ranges::any_of(
        boxList(), [](const ActivePointBoxInfo& box) { return box.isCanReceived() && !box.isHasReceived(); });
}

static bool beginsFinished(const std::vector<Ins_TaskStep_Active>& sorted) {
    // Looks at the first task only, and so relies on the sorting to put finished tasks in front.
    return !sorted.empty() && sorted[0].isFinish();
}

std::vector<Ins_TaskStep_Active> ActiveTaskUI_Daily::GetTaskInfo() const { return tasks().ActiveTask_Sorted(type, 1); }
bool ActiveTaskUI_Daily::isExistFinishTask() const { return beginsFinished(GetTaskInfo()); }

std::int64_t ActiveTaskUI_Daily::refershDownTs() const {
    return type == Enum_ActiveType::DailyTask ? nextMidnight() : type == Enum_ActiveType::WeekTask ? nextMonday() : 0;
}

std::vector<Ins_TaskStep_Active> Item_7Day::GetTaskInfo() const {
    return tasks().ActiveTask_Sorted(Enum_ActiveType::happy_Day7, day);
}

bool Item_7Day::isExistFinishTask() const { return isLock && beginsFinished(GetTaskInfo()); }

std::vector<Item_7Day> ActiveTaskUI_7day::GetTask_7DayInfo() const {
    const std::int64_t start = tasks().day7_startTs, now = SignedIn::GetCurrentUnixTimeStamp();
    if (start <= 0 || start >= now) return {};
    // Counts calendar days in Beijing, not spans of 24 hours: with a start at 23:00 there, two
    // hours later passed is 1 and day 2 is already open.
    const int passed = tsDay(asShownInBeijing(now)) - tsDay(asShownInBeijing(start));
    std::vector<Item_7Day> days;
    for (int day = 1; day <= 7; ++day) days.push_back({day, passed >= day - 1});
    return days;
}

std::int64_t ActiveTaskUI_7day::refershDownTs() const {
    const std::int64_t start = tasks().day7_startTs;
    return start ? midnightAfter(start, 7) : 0;
}

bool ActiveTaskUI_7day::isExistFinishTask() const {
    // The event must be checked first, because GetTask_7DayInfo has no upper end and would go on
    // listing seven open days after it is over.
    return isOpenDay7_Happy() && std::ranges::any_of(GetTask_7DayInfo(), &Item_7Day::isExistFinishTask);
}

bool ActiveTaskUI_7day::isOpenDay7_Happy() {
    const std::int64_t start = tasks().day7_startTs;
    return start && tsDay(SignedIn::GetCurrentUnixTimeStamp()) <= tsDay(asShownInBeijing(start) + 7 * daySeconds);
}
