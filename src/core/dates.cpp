/*
 * Finds midnights by the device's zone, adding its offset before dividing into days and taking it
 * off again afterwards.
 */
#include "core/dates.h"

#include "engine/clock.h"

static std::int64_t today() { return (Clock::unixSeconds() + Clock::zoneOffset()) / daySeconds; }
static std::int64_t midnightOf(std::int64_t day) { return day * daySeconds - Clock::zoneOffset(); }

std::int64_t nextMidnight() { return midnightOf(today() + 1); }
// Day 0 lies in week 0, so the next Monday is day 1 * 7 - 3 = 4.
std::int64_t nextMonday() { return midnightOf((weekOf(today()) + 1) * 7 - 3); }

std::int64_t midnightAfter(std::int64_t unixSeconds, double days) {
    return asShownInBeijing(midnightBefore(unixSeconds + std::int64_t(days * double(daySeconds))));
}

std::int64_t asShownInBeijing(std::int64_t unixSeconds) { return unixSeconds + beijingOffset - Clock::zoneOffset(); }
