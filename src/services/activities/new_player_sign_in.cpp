/*
 * Lists the sign-in days of a new player from their config table and compares each with two
 * records in the private state: the days that were taken and the days on which the player logged
 * in. Every answer is worked out when asked.
 */
#include "services/activities/new_player_sign_in.h"

#include "config/rows/activities.h"
#include "config/store.h"
#include "core/dates.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

#include <algorithm>

using Day7 = Day7_SignUI_NewPlayer::Day7;

const sm_activity_day7sign_newplayer* Day7::Mo() const { return GameConfigData::Getactivity_day7sign_newplayerMo(day); }
std::vector<ItemVo> Day7::item() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_day7sign_newplayer::reward));
}
bool Day7::isHasReceived() const { return std::ranges::count(state().day7_drawed_newPlayer, day); }
bool Day7::isCanReceive() const { return std::ranges::count(state().day7_drawed_newPlayer_LoginDays, day); }
// The size of the login record gives the current day: with three entries, day 3 is the current
// one.
bool Day7::isCurLogin() const { return int(state().day7_drawed_newPlayer_LoginDays.size()) == day; }

std::vector<Day7> Day7_SignUI_NewPlayer::priceList() const {
    std::vector<Day7> days;
    for (const auto& row : GameConfigData::Ins().Activity_Day7sign_Newplayer()) days.push_back({row.day});
    return days;
}

bool Day7_SignUI_NewPlayer::isExistCanReceive() const { return std::ranges::any_of(priceList(), &Day7::isCanReceive); }

std::int64_t Day7_SignUI_NewPlayer::endTs() const {
    constexpr int days = 20;
    const std::int64_t begun = state().day7_drawed_newPlayer_startTs;
    // Without a start there is no end to compute, so anything below 1 gives 0.
    return begun < 1 ? 0 : midnightAfter(begun, days);
}
