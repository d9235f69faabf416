#include "ui/battle/skill_cards.h"

#include "shell/icon_manager.h"

#include <cstdio>

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon) {
    IconManager::Instance().SetIcon(window.find<Image>(path), IconPrefixConst::SkillIcon, icon);
}

std::string minutesAndSeconds(int seconds) {
    char clock[16];
    std::snprintf(clock, sizeof clock, "%02d:%02d", seconds / 60 % 60, seconds % 60);
    return clock;
}
