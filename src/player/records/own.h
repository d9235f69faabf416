#pragma once

// Short names for what is the signed-in player's own. For source files, not for headers.

#include "player/records/signed_in.h"

inline Player& player() { return SignedIn::player; }
inline Info_PrivateState& state() { return player().privateState; }
inline Info_Gates& gates() { return player().gates; }
