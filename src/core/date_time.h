#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

// A moment, and the zone in which it is told. The game's rules count in Unix seconds instead (core/dates.h).
struct DateTime {
    static constexpr std::int64_t ticksPerSecond = 10'000'000, secondsTo1970 = 62'135'596'800;

    std::int64_t ticks = 0; // steps of 100 ns since the first day of the year 1, UTC
    int offset = 0;         // seconds that the zone is ahead of UTC

    static constexpr DateTime fromUnixSeconds(std::int64_t seconds, int offset = 0) {
        return {(seconds + secondsTo1970) * ticksPerSecond, offset};
    }
    constexpr std::int64_t unixSeconds() const { return ticks / ticksPerSecond - secondsTo1970; }

    // "2024-07-30", "2024/7/30 8:05", "2024-07-30T08:05:09.25+08:00". Without a zone it is the device's.
    static std::optional<DateTime> TryParse(std::string_view text);
};

// Nothing uses it yet.
namespace DateTimeExtension {

constexpr std::uint32_t ToUnixTimeStamp(DateTime dt) { return std::uint32_t(dt.unixSeconds()); }
DateTime FromUnixStamp(std::uint32_t uiStamp); // in the device's zone
int tsDay(DateTime dt);

}
