#pragma once

#include "battle/stage/strength/skill_views.h"

class GateBattlingInfo;

// What a fighter can learn, and what comes of its choice. It has six active and six passive skills at most.
namespace GateBattlingSkill {

FightSkillInfo GetFightSelectSkill(GateBattlingInfo& fighter);
void SelectOneSkill(GateBattlingInfo& fighter, int skillId);
SkillBoxVo GetFightSkillBoxOpen(GateBattlingInfo& fighter);

std::vector<SkillItemVo> GetFightSkill_Zhudong(const GateBattlingInfo& fighter);
std::vector<SkillItemVo> GetFightSkill_Beidong(const GateBattlingInfo& fighter);
const sm_skills* skillMo(int id);

// The families of a kind (1 active, 2 passive, 3 used at once) that are open to the fighter.
std::vector<int> GetSkill(const GateBattlingInfo& fighter, int skillType);
// The skill that lets this one rise to its super form: a passive one of a partner family, or an active one that is as
// far itself. 0 when the fighter has none.
int tryGetComposeSkillId(const GateBattlingInfo& fighter, int skillId);

}
