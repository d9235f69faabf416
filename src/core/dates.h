#pragma once

#include <cstdint>

inline constexpr std::int64_t daySeconds = 86400;

// The number of whole days since 1970 at a moment in Unix seconds. The game's days begin at midnight in Beijing.
constexpr int tsDay(std::int64_t unixSeconds) { return int((unixSeconds + 8 * 3600) / daySeconds); }
