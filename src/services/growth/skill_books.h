#pragma once

#include <string>
#include <utility>
#include <vector>

struct sm_hero;
struct sm_skills;

// All kinds of skills that a hero can meet in battle. Sealed ones are offered no more; there are some seals, and more
// can be bought.
struct UI_SkillBooks {
    struct SkillInfo {
        int skillId = 0;

        const sm_skills* Mo() const;
        int SkillTypeId() const;
        std::string Desc() const;
        bool shouldShownOnSkillBooks() const;
        bool isUnlocked() const;
        std::string UnlockCondition() const;
        const sm_hero* SpecialHero() const; // whose own skill it is
        std::string SpecialHeroName() const;
        std::string SpecialHeroIcon() const;
        // Each partner, and what the two become.
        std::vector<std::pair<std::string, std::string>> CombinedSkillIcons() const;
        bool Relocked() const;
    };

    std::vector<SkillInfo> skills() const; // one for each family
    std::vector<SkillInfo> UnlockedSkills() const;
    bool SkillReLockBtnEnable() const;
    int SkillRelockerMaxCount() const;
    int SkillRelockedNumber() const;
    std::pair<int, int> BuySkillRelockInfo() const; // seals after the next purchase, and its cash; 0 for no more
};
