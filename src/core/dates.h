#pragma once

#include <cstdint>

inline constexpr std::int64_t daySeconds = 86400, beijingOffset = 8 * 3600;

// The number of whole days since 1970 at a moment in Unix seconds. The game's days begin at midnight in Beijing.
constexpr int tsDay(std::int64_t unixSeconds) { return int((unixSeconds + beijingOffset) / daySeconds); }
// The midnight with which that day began, and its noon.
constexpr std::int64_t midnightBefore(std::int64_t unixSeconds) {
    return tsDay(unixSeconds) * daySeconds - beijingOffset;
}
constexpr std::int64_t noonOf(std::int64_t unixSeconds) { return midnightBefore(unixSeconds) + daySeconds / 2; }
