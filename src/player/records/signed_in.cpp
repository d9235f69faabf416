/*
 * Reads the device's clock in Unix seconds, SignedIn's default time.
 */
#include "player/records/signed_in.h"

#include "engine/clock.h"

std::int64_t SignedIn::deviceClock() { return Clock::unixSeconds(); }
