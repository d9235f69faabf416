#pragma once

#include "core/date_time.h"
#include "player/records/player.h"

// Who is signed in, and the clock of the game's timed rules. The player lives as long as the process, so pointers to it
// stay good. Everybody reads both as UserProxy's.
struct SignedIn {
    static inline Player player;

    // The device's, until UserProxy knows the game server's.
    static std::int64_t GetCurrentUnixTimeStamp() { return clock(); }
    static DateTime GetCurrentDateTime() { return DateTime::fromUnixSeconds(clock()); }

protected:
    static std::int64_t deviceClock();
    static inline std::int64_t (*clock)() = deviceClock;
};
