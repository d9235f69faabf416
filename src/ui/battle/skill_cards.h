#pragma once

#include "engine/widgets/ui.h"

#include <string>

// What the windows of a battle have in common when they show skills.

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon);
// Whole minutes of the hour and seconds: "01:15".
std::string minutesAndSeconds(int seconds);
