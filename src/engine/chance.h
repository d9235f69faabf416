#pragma once

#include <cstddef>
#include <cstdint>

// The general source of chance outside the battle. It takes its seed from the clock, so driven runs repeat.
namespace Chance {

int range(int least, int bound); // a whole number from least on, the bound excluded; least when there is no room
float range(float least, float most);
float fraction(); // [0, 1)
void seed(std::uint64_t seed);

// One of a list that isn't empty.
template<class List> auto& oneOf(List& list) { return list[std::size_t(range(0, int(list.size())))]; }

}
