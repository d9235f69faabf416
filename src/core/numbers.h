#pragma once

#include <cmath>

namespace MathHelper {

// A value halfway between two numbers goes to the even one: 2.5 gives 2, 3.5 gives 4.
inline int Round_i4(double value) { return int(std::lrint(value)); }

}

namespace BitsUtil {

// Bits count from 0, the lowest.
constexpr bool Bit(int value, int index) { return unsigned(value) >> (index & 31) & 1; }
constexpr int SetBitValue(int value, int index, bool bit) {
    const unsigned mask = 1u << (index & 31);
    return int(bit ? unsigned(value) | mask : unsigned(value) & ~mask);
}

}
