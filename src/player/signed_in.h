#pragma once

#include "player/player.h"

// Who is signed in, and the clock of the game's timed rules. The player lives as long as the process, so pointers to it
// stay good. Everybody reads both as UserProxy's.
struct SignedIn {
    static inline Player player;

    static std::int64_t GetCurrentUnixTimeStamp();
};
