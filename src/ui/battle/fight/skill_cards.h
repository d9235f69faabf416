#pragma once

// What the windows that show a fight's skills have in common.

#include "engine/widgets/ui.h"

#include <string>

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon);
