#pragma once

#include <algorithm>

// The bullets of one cast are all made in one tick, so a wrong number in a table would hang the fight. The bound lies
// far above any real skill's.
constexpr int boundedBullets(int count) { return std::clamp(count, 0, 200); }
