#pragma once

#include "engine/widgets/ui.h"

#include <string>

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon);
