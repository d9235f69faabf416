#pragma once

// Skills and boxes as the windows of a fight show them.

#include "player/rules/predicates.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

struct sm_skills;

// A partner that turns a passive card's skill into its super form.
struct ComposeSkillVo {
    int type = 0; // the partner's family
    std::optional<std::vector<int>> zhudongList;

    const sm_skills* mo() const;
    std::string icon() const;
    bool isFlicker() const; // the hero has it
};

// A skill card. It keeps ids only: what it shows is read anew each time.
struct SkillItemVo {
    int typeId = 0;                              // the skill, not its family
    std::optional<std::vector<int>> zhudongList; // the active skills that the hero has, where they matter
    int isLock = 0;
    bool isFlicker = false;                 // a partner of a skill on offer
    int damagePercent = 0, damageValue = 0; // its share of the damage; nothing counts it yet

    const sm_skills* mo() const;
    std::string name() const;
    std::string desc() const;
    std::string icon() const;
    int skillType() const;
    bool isTupo() const; // the step beyond the last star
    int lv() const;
    int maxLv() const;
    std::vector<ComposeSkillVo> composeSkill() const;
    std::map<int, PredicateIns> PredicateInss() const; // regeneration and extra lives
};

// The skills on offer, beside those that the hero has.
struct FightSkillInfo {
    std::vector<SkillItemVo> randomSkillList;
    std::vector<int> zhudongList, beidongList;
    bool isAll = false; // another draw would bring the same

    std::vector<SkillItemVo> zhudongSkill() const;
    std::vector<SkillItemVo> beidongSkill() const;
};

struct SkillBoxVo {
    std::vector<SkillItemVo> boxList, prizeList;
    int gold = 0;
};

struct GoldBujiVo {
    int id = 0;
    std::string name, icon;
    int goldNum = 0;
    std::string desc;
};

struct GoldBoxVo {
    std::vector<GoldBujiVo> boxList, prizeList;
};

// The skills that the tower offers, and what it costs to draw them again.
struct ChallengeStateSkillInfo {
    std::vector<SkillItemVo> zhudongSkillList, beidongSkillList;

    int remainTime() const; // free draws left today
    int CostType() const;   // 0 free, 1 gold, 2 yuanbao
    int CostNum() const;
    bool isCanRefersh() const;
};
