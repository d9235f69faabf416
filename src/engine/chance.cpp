/*
 * Makes whole numbers and fractions from one 64-bit generator, which takes its seed from the clock
 * at the first draw unless `seed` came before.
 */
#include "engine/chance.h"

#include "engine/clock.h"

#include <optional>
#include <random>

namespace Chance {

static std::optional<std::mt19937_64> source;

static std::uint64_t draw() {
    if (!source) source.emplace(std::uint64_t(Clock::unixMillis()));
    return (*source)();
}

void seed(std::uint64_t seed) { source.emplace(seed); }

int range(int least, int bound) {
    if (bound <= least) return least;
    // The 64-bit difference cannot overflow, however wide the range. range(-2, 3) takes the draw
    // modulo 5 and gives -2 to 2.
    return int(least + std::int64_t(draw() % std::uint64_t(std::int64_t(bound) - least)));
}

// The top 24 bits fit a float exactly, so the largest result is 1 - 2^-24 and never rounds up to
// 1.
float fraction() { return float(draw() >> 40) * 0x1p-24f; }
float range(float least, float most) { return least + (most - least) * fraction(); }

}
