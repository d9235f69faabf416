#pragma once

#include "config/record.h"

struct sm_predicate;

// A hero at one star level; all star levels of a hero share typeID.
struct HeroColumns {
    int id = 0, typeID = 0, heroResID = 0, starLv = 0, Maxlevel = 0, isDefaultUnlock = 0, skillId = 0,
        specific_skillId = 0, attack = 0, hp = 0, recover_Hp = 0, acc_id = 0, is_hide = 0, unlock_needGold = 0,
        skillNumMax = 0, add_bulletnum = 0, add_reliveTimes = 0, roleCard = 0;
    float speed = 0, dec_demage = 0, bigHit_rate = 0, bigHit_Val = 0, sentHit_rate = 0, instantKillMonsterRate = 0,
          pickup_radius = 0, size = 0, mul_atk = 0, mul_bullet_speed = 0, mul_bullet_sustainTime = 0, mul_atk_range = 0,
          mul_cooldown = 0, mul_gainExp = 0, mul_gainGold = 0, mulFightPower = 0;
    TextCell name, rarity, desc, heroDebris_need, specific_skillDesc, img, imgBig, special_predicate, headImg;

    COLUMNS(id, typeID, heroResID, name, starLv, Maxlevel, rarity, desc, isDefaultUnlock, heroDebris_need, skillId,
        specific_skillId, specific_skillDesc, img, imgBig, attack, speed, hp, recover_Hp, dec_demage, bigHit_rate,
        bigHit_Val, sentHit_rate, instantKillMonsterRate, pickup_radius, acc_id, is_hide, size, unlock_needGold,
        skillNumMax, mul_atk, mul_bullet_speed, mul_bullet_sustainTime, mul_atk_range, mul_cooldown, add_bulletnum,
        add_reliveTimes, mul_gainExp, mul_gainGold, special_predicate, headImg, roleCard, mulFightPower)
};

struct sm_hero : Row<sm_hero>, HeroColumns {
    std::vector<const sm_predicate*> SpecialPredicates() const;
    std::string derived() const;

    static const sm_hero* GetMobyID(int id) { return byId(id); }
    static bool TryGetMo(int id, const sm_hero*& mo); // leaves no word in the log
};

// The rows of hero again, listed by typeID, so that the star levels of one hero can be walked.
struct sm_heroType_typeId : Row<sm_heroType_typeId>, HeroColumns {};

// A hero attribute as windows name it; isPer 1 shows its value as a percentage.
struct sm_heroattr : Row<sm_heroattr> {
    int id = 0, isPer = 0;
    TextCell name, icon;

    COLUMNS(id, name, icon, isPer)
};

// A step of the player's evolution. specificEvolveId is its step on the special track, 0 for none.
struct sm_evolve : Row<sm_evolve> {
    int typeId = 0, predicateId = 0, needGold_unlock = 0, level = 0, specificEvolveId = 0, specificPredicateId = 0;
    TextCell icon, specificEvolveCost, specificIcon;

    COLUMNS(typeId, predicateId, needGold_unlock, icon, level, specificEvolveId, specificPredicateId,
        specificEvolveCost, specificIcon)
};
