#pragma once

#include "core/singleton.h"
#include "engine/widgets/graphic.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

// The icon groups. Each is a bundle "IconContainer_" + group that lists its icons and their drawings.
namespace IconPrefixConst {
inline constexpr const char *SkillIcon = "Skill", *ItemIcon = "Item", *GateIcon = "Gate", *GateListIcon = "GateIcon",
                            *RoleBody = "RoleBody", *RoleIcon = "RoleIcon", *BossBody = "BossBody",
                            *EquipIcon = "Equip", *PetSkill = "PetSkill", *PetIcon = "Pet", *PetBody = "PetBody",
                            *PetArea = "PetArea", *FabaoBody = "FabaoBody", *FabaoIcon = "FabaoIcon",
                            *Default = "default";
std::string getIconContainerName(std::string_view group);
}

// Puts icons of the game's data on images.
class IconManager : public SingletonComponent<IconManager> {
public:
    using Done = std::function<void()>;

    // An empty icon changes nothing; one that no group holds clears the image.
    void SetIcon(Image& mImage, std::string_view iconContainer, std::string_view icon, bool isNativeSize = false,
        const Done& succeedCallBack = {}, const Done& failCallBack = {}, float scale = 1);
    // Only tells whether there is such an icon: the caller's sprite stays as it is.
    void SetIcon(const Sprite* mSprite, std::string_view iconContainer, std::string_view icon, bool isNativeSize,
        const Done& succeedCallBack, const Done& failCallBack = {}, float scale = 1);
    // The page on which an icon is drawn, and where on it; nothing for one that no group holds.
    void GetIconTexture(std::string_view iconContainer, std::string_view icon, bool isNativeSize,
        const std::function<void(int page, const Box& uv)>& succeedCallBack);
    // The drawing of an icon; empty when there is none.
    std::string GetSprite(std::string_view iconContainer, std::string_view resName);
    // Takes in the icons of a group's bundle, as far as there is one, and then calls.
    void LoadRes(const std::string& bundleName, const Done& ac = {});

private:
    void OnAwake() override { mIconRes.clear(); }

    // Icon to drawing. One name space for all groups: the group read last decides.
    std::map<std::string, std::string, std::less<>> mIconRes;
};
