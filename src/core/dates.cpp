#include "core/dates.h"

#include "engine/clock.h"

std::int64_t nextMidnight() {
    const std::int64_t local = Clock::unixSeconds() + Clock::zoneOffset();
    return (local / daySeconds + 1) * daySeconds - Clock::zoneOffset();
}

std::int64_t midnightAfter(std::int64_t unixSeconds, double days) {
    return asShownInBeijing(midnightBefore(unixSeconds + std::int64_t(days * double(daySeconds))));
}

std::int64_t asShownInBeijing(std::int64_t unixSeconds) { return unixSeconds + beijingOffset - Clock::zoneOffset(); }
