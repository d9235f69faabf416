/*
 * Turns the end moments of the two timed cards into validity and whole days left, and derives the
 * daily stage gold from the honour card.
 */
#include "player/records/info_private_state.h"

#include "config/rows/settings.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/numbers.h"
#include "player/records/signed_in.h"

static std::int64_t secondsLeft(int endTs) {
    // An end below 1 means no card, and a past end gives 0, so the result is never negative.
    return endTs >= 1 ? std::max<std::int64_t>(endTs - SignedIn::GetCurrentUnixTimeStamp(), 0) : 0;
}

bool Info_PrivateState::isHonourCardValid() const { return secondsLeft(honourCardShop_ts); }
// Part days are dropped: with 90000 seconds left this is 1.
int Info_PrivateState::HonourCardLeftDays() const { return int(secondsLeft(honourCardShop_ts) / daySeconds); }
bool Info_PrivateState::isResMonthCardValid() const { return secondsLeft(monthCardShop_ts); }
int Info_PrivateState::ResMonthCardLeftDays() const { return int(secondsLeft(monthCardShop_ts) / daySeconds); }

int Info_PrivateState::stageGoldOfDay() const {
    const sm_glc2& rules = GameConfigData::Ins().glc2();
    return MathHelper::Round_i4(
        float(rules.daily_gategold_limit) * (1 + (isHonourCardValid() ? rules.HonourCard_mulGoldGet : 0)));
}
