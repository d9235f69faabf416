#pragma once

#include "player/player.h"

// Who is signed in. It lives as long as the process, so pointers to it stay good. Everybody reads it as
// UserProxy::player.
struct SignedIn {
    static inline Player player;
};
