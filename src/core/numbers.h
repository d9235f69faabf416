#pragma once

// Small helpers for rounding, chance and bits.

#include "engine/chance.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <string>

namespace MathHelper {

// A value halfway between two numbers goes to the even one: 2.5 gives 2, 3.5 gives 4.
inline int Round_i4(double value) { return int(std::lrint(value)); }
inline std::int64_t Round_i8(double value) { return std::llrint(value); }

// True in `percent` of `max` cases.
inline bool dice(float max, float percent) { return Chance::fraction() * max < percent; }

}

namespace BitsUtil {

// Bits count from 0, the lowest.
constexpr bool Bit(int value, int index) { return unsigned(value) >> (index & 31) & 1; }
constexpr bool GetBitValue(int value, int index) { return Bit(value, index); }
constexpr int SetBitValue(int value, int index, bool bit) {
    const unsigned mask = 1u << (index & 31);
    return int(bit ? unsigned(value) | mask : unsigned(value) & ~mask);
}
constexpr std::array<bool, 32> Bits(int value) {
    std::array<bool, 32> bits{};
    for (int i = 0; i < 32; ++i) bits[std::size_t(i)] = Bit(value, i);
    return bits;
}
constexpr std::array<bool, 32> AsFlags(int value) { return Bits(value); }

// Some of the decimal digits of a number: those from `start` on, or before it when `len` is negative. A negative start
// counts from the right end.
inline int XSlice(int i, int start, int len) {
    const int length = int(std::to_string(i).size());
    if (start < 0) start += length;
    start = std::min(start, length) + std::min(len, 0);
    const auto power = [](int exponent) { return std::int64_t(std::pow(10., exponent)); };
    return int(i % power(length - start) / power(std::max(length - start - std::abs(len), 0)));
}

}
