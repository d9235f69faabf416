#pragma once

#include "engine/widgets/ui.h"

#include <cstdint>
#include <string>
#include <string_view>

// What windows do with the shared pieces of assets/windows/pieces.window.

// Shows the child with this name and hides its siblings: quality frames, states of a button.
void showOnly(Object& parent, std::string_view child);

// A bar that is full at `most`; without any room it is empty. Its text is "now/most".
void setProgress(const Ui& window, std::string_view bar, double now, double most);

// "1天02:03:04", without days "02:03:04"; never below zero.
std::string countdown(std::int64_t seconds);

// A span of time in the units that are asked for, each with two digits: "dhm" gives "01天02小时03分". Nothing is left
// of a moment that has passed.
std::string timeLeft(std::int64_t seconds, std::string_view units);

// Whole minutes of the hour and seconds: "01:15".
std::string minutesAndSeconds(int seconds);
