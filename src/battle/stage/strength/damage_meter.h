#pragma once

#include "core/formats/fields.h"

// Measures for the makers of the game how much each skill family does. The result is "SkillInfo.json" in the data
// folder.
class SkillInfoCollectHelper {
public:
    struct SkillInfo {
        std::string skillName;
        int skillId = 0, damageCount = 0; // the family, and how often it has hit
        std::int64_t damage = 0;
        std::string damagePercentage;
        int bigHitCount = 0;

        FIELDS(skillName, skillId, damageCount, damage, damagePercentage, bigHitCount)
    };
    struct RoleSkill {
        std::int64_t totalDamage = 0;
        float time = 0; // seconds
        std::vector<SkillInfo> infos;

        FIELDS(totalDamage, time, infos)
    };

    static SkillInfoCollectHelper& Instance();
    void StartCollect();
    void StopCollect(bool bSave = true); // the file is written either way
    void Collect(int skillId, std::int64_t damage, int damageCount, bool isBigHit);
    static std::string GetStringHurt(double hurt);

private:
    std::optional<RoleSkill> roleSkill;
    double collectTime = 0;
};
