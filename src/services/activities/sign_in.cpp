/*
 * Answers what the sign-in window asks: which days were reached, which rewards were taken and how
 * far the milestones have come. The views hold a day or a row id and no progress of their own
 * besides the computed fraction; all else is read afresh from the player's state and the config
 * tables. The two unclaimed checks feed the red dot through a hook that is set when the statics
 * are initialized.
 */
#include "services/activities/sign_in.h"

#include "config/rows/activities.h"
#include "config/store.h"
#include "core/dates.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "player/views/red_tips.h"
#include "services/activities/active_proc.h"

#include <algorithm>

const sm_activity_day7* Day7_SignUI::Day7::Mo() const { return GameConfigData::Getactivity_day7Mo(day); }

std::vector<ItemVo> Day7_SignUI::Day7::item() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_day7::reward));
}

bool Day7_SignUI::Day7::isHasReceived() const { return std::ranges::count(state().day7_drawed, day); }
// Stays true after the reward was taken, so a button has to ask isHasReceived() too.
bool Day7_SignUI::Day7::isCanReceive() const { return std::ranges::count(state().LoginDays, day); }
bool Day7_SignUI::Day7::isCurLogin() const { return int(state().LoginDays.size()) == day; }

std::vector<ItemVo> Day7_SignUI::active_accumulate::price() const {
    const sm_active_day7_accumulate* row = GameConfigData::Getactive_day7_accumulateMo(id);
    return ItemVo::ParsItemContentStr(columnOf(row, &sm_active_day7_accumulate::reward));
}

bool Day7_SignUI::active_accumulate::isCanReceived() const { return state().day7_accumulate >= day; }
bool Day7_SignUI::active_accumulate::isReceived() const {
    return std::ranges::count(state().day7_accumulateDrawed, day);
}

std::vector<Day7_SignUI::Day7> Day7_SignUI::priceList() const {
    std::vector<Day7> days;
    for (const sm_activity_day7& row : GameConfigData::Ins().Activity_Day7()) days.push_back({row.day});
    return days;
}

// Each milestone gets its share of the stretch since the one before it. With milestones at 3 and 7
// and 5 sign-ins, the first has 5/3, the second (5-3)/(7-3) = 0.5. The days must rise strictly,
// because the stretch is the divisor.
std::vector<Day7_SignUI::active_accumulate> Day7_SignUI::accumulateList() const {
    const int signedIn = state().day7_accumulate;
    std::vector<active_accumulate> list;
    int before = 0;
    for (const auto& [day, id] : signInMilestones(state())) {
        const float progress = signedIn > before ? float(signedIn - before) / float(day - before) : 0;
        list.push_back({day, id, progress});
        before = day;
    }
    return list;
}

int Day7_SignUI::day7_accumulate() const { return state().day7_accumulate; }
std::int64_t Day7_SignUI::endTs() const { return nextMidnight(); }

// A login day without its receipt is enough. With no login days, all_of is true and nothing waits.
bool Day7_SignUI::isHasNoReceived_SignPrize() const {
    return !std::ranges::all_of(state().LoginDays, [](int day) { return Day7{day}.isHasReceived(); });
}

bool Day7_SignUI::isHasNoReceived_AccumulatePrize() const {
    return std::ranges::any_of(accumulateList(),
        [](const active_accumulate& milestone) { return milestone.isCanReceived() && !milestone.isReceived(); });
}

bool ActiveProc::isHasNoReceived_Sign() {
    const Day7_SignUI view;
    return view.isHasNoReceived_SignPrize() || view.isHasNoReceived_AccumulatePrize();
}

// The variable exists for the sake of its initializer, which hooks the check into RedTips.
[[maybe_unused]] static const bool signInGivesDots = [] {
    RedTips::signIn = ActiveProc::isHasNoReceived_Sign;
    return true;
}();
