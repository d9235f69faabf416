#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Every way in which the game writes a span of time. Nothing is left of a moment that has passed.

std::string twoDigits(std::int64_t number); // or more, where it needs them

std::string minutesAndSeconds(std::int64_t seconds); // whole minutes of the hour and seconds: "01:15"
std::string timeOfDay(std::int64_t seconds);         // without the whole days: "02:03:04"
std::string countdown(std::int64_t seconds);         // "1天02:03:04", without days "02:03:04"
std::string shortCountdown(std::int64_t seconds);    // the same, and below an hour "03:04"

// In the units that are asked for, each with two digits: "dhm" gives "01天02小时03分".
std::string timeLeft(std::int64_t seconds, std::string_view units);
