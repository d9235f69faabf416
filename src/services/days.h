#pragma once

#include "core/dates.h"
#include "engine/clock.h"

// When today ends on the device's own clock.
inline std::int64_t nextMidnight() {
    const std::int64_t local = Clock::unixMillis() / 1000 + Clock::zoneOffset();
    return (local / daySeconds + 1) * daySeconds - Clock::zoneOffset();
}

// Midnight on the device of the date that Beijing has so many days after a moment.
inline std::int64_t midnightAfter(std::int64_t ts, double days) {
    const auto shifted = ts + 8 * 3600 + std::int64_t(days * double(daySeconds));
    return shifted / daySeconds * daySeconds - Clock::zoneOffset();
}
