#pragma once

#include "battle/world/records.h"

// A skill that a fighter has, ready to be cast. Each family has a type of its own, so that its caster finds it alone.
struct SkillSlot {
    int playerId = 0; // whose it is: 0 the player's, 1 that of a duel's opponent
    EcsSkillMo skillData;
    float skillCD = 0;  // seconds until the next cast
    int skillCount = 0; // most families: casts since the last extra one
};

using ISkillDataMo = SkillSlot;

struct SkillJGBMo : SkillSlot {};
struct SkillQingYunJianMo : SkillSlot {};
struct SkillQingZhuanMo : SkillSlot {};
struct SkillZuanXinDingMo : SkillSlot {};
struct SkillShenHuoZhaoMo : SkillSlot {
    static inline int HasUpdate = 0;
};
struct SkillQianKunQuanMo : SkillSlot {};
struct SkillBaoZhuMo : SkillSlot {};
struct SkillZhanLongJueMo : SkillSlot {};
struct SkillYanHuoZhuMo : SkillSlot {};
struct SkillFengHuoLunMo : SkillSlot {};
struct SkillShanDianMo : SkillSlot {};
struct SkillMoZhangMo : SkillSlot {};
struct SkillHuoJianQiangMo : SkillSlot {};
struct SkillBingZhuiMo : SkillSlot {};
struct SkillXiGuaZhaDanMo : SkillSlot {};
struct SkillLiuShaManTianMo : SkillSlot {};
struct SkillShanDianLianMo : SkillSlot {};
struct SkillShuangDongXinXingMo : SkillSlot {};
struct SkillYaoHuYiHuoMo : SkillSlot {};
struct SkillNewQingYunJianMo : SkillSlot {
    int isFireSwitch = 0;
};
struct SkillFeiJianMo : SkillSlot {};
struct SkillXinYueFeiWuMo : SkillSlot {};
struct SkillNewJGBMo : SkillSlot {};
struct SkillZhongJiFengBaoCreate : SkillSlot {};
