#pragma once

#include "battle/skills/slots.h"

// The skills of a duel's opponent, one type for each family that it can cast at the hero. They stand on an entity with
// a MirrorTag, from whose place they are cast.
struct PvpBingZhuiMo : SkillSlot {};
struct PvpShanDianMo : SkillSlot {};
struct PvpFeiJianMo : SkillSlot {};
struct PvpSkillJGBMo : SkillSlot {};
struct PvPSkillFHLMo : SkillSlot {};
struct PvpSkillLiuShaManTianMo : SkillSlot {};
struct PvpNewQingYunJianMo : SkillNewQingYunJianMo {};
struct PvPSkillMoZhangMo : SkillSlot {};
struct PvpSkillHuoJianQiangMo : SkillSlot {};
struct PvpQingZhuanMo : SkillSlot {};
struct PvpSkillShuangDongXinXingMo : SkillSlot {};
struct PvpSkillShenHuoZhaoMo : SkillSlot {
    static inline int HasUpdate = 0;
};
struct PvpSkillYanHuoZhuMo : SkillSlot {};
struct PvpSkillZhanLongJueMo : SkillSlot {};

// What an extra skill of the opponent is known by: the hero may have the same one, with other values.
constexpr int mirrored(int skillId) { return -skillId; }
