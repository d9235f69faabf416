#include "ui/battle/fight/skill_cards.h"

#include "shell/resources/icon_manager.h"

void setSkillIcon(const Ui& window, const std::string& path, const std::string& icon) {
    IconManager::Instance().SetIcon(window.find<Image>(path), IconPrefixConst::SkillIcon, icon);
}
