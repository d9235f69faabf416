#pragma once

// Tests live on one day, whatever the machine's date and zone.

#include <cstdint>
#include <string>

inline constexpr std::int64_t testNoon = 1'767'585'600; // Monday, 5 January 2026, in Beijing

std::string testGameFile(); // the sample game, packed for that day
