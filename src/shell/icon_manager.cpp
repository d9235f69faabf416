/*
 * Turns icon names into sprite names and puts them on images. GetSprite() looks in a map and, when
 * a name is unknown, reads its group's list and looks again; SetIcon() applies the result and
 * reports through one of two callbacks.
 */
#include "shell/icon_manager.h"

#include "shell/resource_helper.h"

#include <cmath>
#include <sstream>

std::string IconPrefixConst::getIconContainerName(std::string_view group) {
    return "IconContainer_" + std::string(group);
}

// One icon a line, named like its drawing, or "icon = drawing".
void IconManager::readGroup(std::string_view group) {
    const Bundle* bundle = ResourceHelper::Instance().load(IconPrefixConst::getIconContainerName(group));
    const std::string* list = bundle ? bundle->main() : nullptr;
    if (!list) return;
    std::istringstream lines(*list);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string icon, equals, drawing;
        if (!(words >> icon) || icon.starts_with('#')) continue;
        // "sword = blade" maps sword to blade; "sword" alone maps to itself. The map is shared by
        // the groups, so a later list replaces an icon of the same name.
        mIconRes[icon] = words >> equals >> drawing ? drawing : icon;
    }
}

std::string IconManager::GetSprite(std::string_view iconContainer, std::string_view resName) {
    auto known = mIconRes.find(resName);
    if (known == mIconRes.end()) {
        readGroup(iconContainer);
        known = mIconRes.find(resName);
    }
    return known != mIconRes.end() && Sprites::find(known->second) ? known->second : "";
}

void IconManager::SetIcon(Image& mImage, std::string_view iconContainer, std::string_view icon, bool isNativeSize,
    const Done& succeedCallBack, const Done& failCallBack, float scale) {
    // An empty name leaves the image as it is and calls neither callback.
    if (icon.empty()) return;
    const std::string sprite = GetSprite(iconContainer, icon);
    mImage.set(sprite);
    if (sprite.empty()) {
        if (failCallBack) failCallBack();
        return;
    }
    // A scale within 0.005 of 1 does not touch the object's present scale.
    if (std::abs(scale - 1) > 0.005f) mImage.object().scale = {scale, scale};
    if (isNativeSize) mImage.takeNativeSize();
    if (succeedCallBack) succeedCallBack();
}
