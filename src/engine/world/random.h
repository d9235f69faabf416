#pragma once

#include <cstdint>

// The battle's one source of chance. All skills draw from it, so the order of draws is part of the result: never draw
// twice in one expression, since compilers disagree on which side comes first.
struct Random {
    std::uint32_t state = 1;

    Random() = default;
    // The state after one step from the seed. A seed of 0 would draw 0 for ever, so 1 takes its place.
    explicit Random(std::uint32_t seed) : state(seed ? seed : 1) { step(); }

    std::uint32_t below(std::uint32_t bound) { return std::uint64_t(step()) * bound >> 32; }
    // [0, 1)
    float fraction() { return __builtin_bit_cast(float, step() >> 9 | 0x3F800000u) - 1; }

private:
    std::uint32_t step() {
        const std::uint32_t drawn = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return drawn;
    }
};
