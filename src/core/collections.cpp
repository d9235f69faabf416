#include "core/collections.h"

#include "engine/clock.h"

#include <random>

// A generator of their own, so that shuffling a list changes no other draw of the game. It takes its seed from the
// clock, so driven runs repeat.
int CollectionExtension::drawPlace(int count) {
    static std::mt19937 source{std::uint32_t(Clock::unixMillis())};
    return int(source() % std::uint32_t(count));
}
