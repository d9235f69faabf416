#pragma once

#include "player/rules/predicates.h"

// The hero as it enters a battle: equipment, treasures and evolution are worked in.
struct Battle_HeroBase {
    int HeroId = 0;
    int hp = 0, atk = 0;
    float dec_damage = 0, speed = 0, collectRadius = 0, hevHit_rate = 0, hevHit_multy = 0, sentHit_rate = 0,
          instantKillMonsterRate = 0;
    ECSAttrBuffInfo BaseBuff;
    std::vector<PredicateIns> PredicateInss_Equip, PredicateInss_EnvovleR;

    const struct sm_hero* Mo() const;
};
