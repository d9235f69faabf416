#pragma once

#include "core/formats/fields.h"

struct ItemVo;
struct sm_hero;

struct Ins_Hero {
    int Id = 0, isUnlock = 0, isNewHeadImgTip = 0;

    FIELDS(Id, isUnlock, isNewHeadImgTip)

    const sm_hero* Mo() const;
};

// The player's heroes by their ids, and which of them goes into battle.
struct Info_Heros {
    int CurrentHeroId = 0;
    OrderedMap<int, Ins_Hero> Dic;
    std::vector<int> roleCardUnlockHeroList;

    FIELDS(CurrentHeroId, Dic, roleCardUnlockHeroList)

    const Ins_Hero* CurHero() const { return Dic.find(CurrentHeroId); }
    const Ins_Hero* GetRoleCardUnlockHero(const ItemVo& item) const; // whom a role card has unlocked
    bool isHasRedTip_heroLock_strengthen() const;
};
