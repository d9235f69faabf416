#pragma once

// Days and their midnights, reckoned in Unix seconds.

#include <cstdint>

inline constexpr std::int64_t hourSeconds = 3600, daySeconds = 24 * hourSeconds, beijingOffset = 8 * hourSeconds;

// The number of whole days since 1970 at a moment in Unix seconds. The game's days begin at midnight in Beijing.
constexpr int tsDay(std::int64_t unixSeconds) { return int((unixSeconds + beijingOffset) / daySeconds); }
// Weeks begin on Mondays, and day 0 was a Thursday.
constexpr int weekOf(std::int64_t day) { return int((day + 3) / 7); }
// The midnight with which that day began, and its noon.
constexpr std::int64_t midnightBefore(std::int64_t unixSeconds) {
    return tsDay(unixSeconds) * daySeconds - beijingOffset;
}
constexpr std::int64_t noonOf(std::int64_t unixSeconds) { return midnightBefore(unixSeconds) + daySeconds / 2; }

// Some rules go by the device's own zone instead.
std::int64_t nextMidnight();
std::int64_t nextMonday(); // its midnight
// Midnight on the device of the date that Beijing has so many days after a moment.
std::int64_t midnightAfter(std::int64_t unixSeconds, double days);
// What a clock in Beijing shows at a moment, taken for a time of the device.
std::int64_t asShownInBeijing(std::int64_t unixSeconds);
