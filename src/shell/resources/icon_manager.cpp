#include "shell/resources/icon_manager.h"

#include "shell/resources/resource_helper.h"

#include <cmath>
#include <sstream>

std::string IconPrefixConst::getIconContainerName(std::string_view group) {
    return "IconContainer_" + std::string(group);
}

// One icon a line, named like its drawing, or "icon = drawing". A star stands for all drawings.
void IconManager::LoadRes(const std::string& bundleName, const Done& ac) {
    const std::string* list = ResourceHelper::Instance().LoadResourceBundleSynchro(bundleName, Bundle::suffix);
    std::istringstream lines(list ? *list : "");
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string icon, equals, drawing;
        if (!(words >> icon) || icon.starts_with('#')) continue;
        mIconRes[icon] = words >> equals >> drawing ? drawing : icon;
    }
    if (ac) ac();
}

std::string IconManager::GetSprite(std::string_view iconContainer, std::string_view resName) {
    if (!mIconRes.count(resName)) LoadRes(IconPrefixConst::getIconContainerName(iconContainer));
    auto known = mIconRes.find(resName);
    std::string drawing = known != mIconRes.end() ? known->second : mIconRes.count("*") ? std::string(resName) : "";
    return Sprites::find(drawing) ? drawing : "";
}

void IconManager::SetIcon(Image& mImage, std::string_view iconContainer, std::string_view icon, bool isNativeSize,
    const Done& succeedCallBack, const Done& failCallBack, float scale) {
    if (icon.empty()) return;
    const std::string sprite = GetSprite(iconContainer, icon);
    mImage.set(sprite);
    if (sprite.empty()) {
        if (failCallBack) failCallBack();
        return;
    }
    if (std::abs(scale - 1) > 0.005f) mImage.object().scale = {scale, scale};
    if (isNativeSize) mImage.takeNativeSize();
    if (succeedCallBack) succeedCallBack();
}

void IconManager::SetIcon(const Sprite*, std::string_view iconContainer, std::string_view icon, bool,
    const Done& succeedCallBack, const Done& failCallBack, float) {
    const Done& told = GetSprite(iconContainer, icon).empty() ? failCallBack : succeedCallBack;
    if (told) told();
}

void IconManager::GetIconTexture(std::string_view iconContainer, std::string_view icon, bool,
    const std::function<void(int, const Box&)>& succeedCallBack) {
    if (const Sprite* sprite = Sprites::find(GetSprite(iconContainer, icon)))
        succeedCallBack(sprite->page, {sprite->uvMin, sprite->uvMax});
}
