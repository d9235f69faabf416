/*
 * Sums up hits and damage per skill family between StartCollect and StopCollect and writes them
 * out as JSON. The running sums lie in shared statistics variables until StopCollect moves them
 * into roleSkill through Collect. An empty roleSkill means that nothing is being measured, and
 * then StopCollect and Collect do nothing.
 */
#include "battle/stage/strength/damage_meter.h"

#include "battle/world/helper.h"
#include "battle/world/hit.h"
#include "config/rows/skills.h"
#include "core/log_helper.h"
#include "engine/clock.h"
#include "engine/files/files.h"

#include <algorithm>
#include <cstdio>

using namespace SkillHitSystem;

SkillInfoCollectHelper& SkillInfoCollectHelper::Instance() {
    static SkillInfoCollectHelper helper;
    return helper;
}

void SkillInfoCollectHelper::StartCollect() {
    roleSkill = RoleSkill();
    collectTime = Clock::gameTime();
    statisticsHurts.clear();
    statisticsTotalDamage = 0;
    statisticsHurtState = 1;
}

void SkillInfoCollectHelper::StopCollect(bool) {
    if (!roleSkill) return;
    statisticsHurtState = 0;
    // The total must stand before the loop, since Collect divides by it for each share.
    roleSkill->totalDamage = statisticsTotalDamage;
    roleSkill->time = float(Clock::gameTime() - collectTime);
    for (const auto& [family, hurt] : statisticsHurts) Collect(family, hurt.damage, hurt.damageCount, false);
    statisticsHurts.clear();
    if (!Files::write("SkillInfo.json", toJson(*roleSkill).text()))
        LogHelper::LogError("SkillInfo.json cannot be written");
    roleSkill.reset();
}

void SkillInfoCollectHelper::Collect(int skillId, std::int64_t damage, int damageCount, bool isBigHit) {
    if (!roleSkill) return;
    auto& infos = roleSkill->infos;
    auto info = std::ranges::find(infos, skillId, &SkillInfo::skillId);
    if (info == infos.end()) {
        const auto levels = sm_skills::GetSkillListByTypeId(skillId);
        // Inserting can move the list's storage, so the iterator is taken anew.
        info = infos.emplace(info);
        info->skillId = skillId;
        if (!levels.empty()) info->skillName = levels.front()->name;
    }
    info->damageCount += damageCount;
    info->damage += damage;
    info->bigHitCount += isBigHit;
    // The share comes from the family's sum so far: 250 of 1000 gives "25.0000%". A total of 0
    // gives "0.0000%" and avoids the division.
    char share[32];
    std::snprintf(share, sizeof share, "%.4f%%",
        roleSkill->totalDamage ? double(float(info->damage) * 100 / float(roleSkill->totalDamage)) : 0);
    info->damagePercentage = share;
}

std::string SkillInfoCollectHelper::GetStringHurt(double hurt) { return GeneralHelper::GetStringHurt(hurt); }
