#include "ui/battle/skill_cards.h"

#include "shell/icon_manager.h"

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon) {
    IconManager::Instance().SetIcon(window.find<Image>(path), IconPrefixConst::SkillIcon, icon);
}
