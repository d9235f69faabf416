#pragma once

#include "core/fields.h"

struct Ins_Hero {
    int Id = 0, isUnlock = 0, isNewHeadImgTip = 0;

    FIELDS(Id, isUnlock, isNewHeadImgTip)
};

// The player's heroes by their ids, and which of them goes into battle.
struct Info_Heros {
    int CurrentHeroId = 0;
    OrderedMap<int, Ins_Hero> Dic;
    std::vector<int> roleCardUnlockHeroList;

    FIELDS(CurrentHeroId, Dic, roleCardUnlockHeroList)
};
