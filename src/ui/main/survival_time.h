#pragma once

#include <string>

// The best time in a stage, in minutes and seconds.
std::string survivalTime(int seconds);
