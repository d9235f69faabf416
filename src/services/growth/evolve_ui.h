#pragma once

#include "player/records/item_vo.h"

struct sm_evolve;
struct sm_predicate;

// A row of the evolve path: a main step for gold, and perhaps a specific one for items. Steps are taken in their order.
struct EvolveUI {
    int typeId = 0;
    int level = 0;        // the label beside the row; 0 for none
    int level_unlock = 0; // the player's level that opens it
    // The next steps that can be taken have the buttons; the red marks are for those that the player can pay.
    bool isExistGoldUnlockButton = false, redMark = false;
    bool isExistItemUnlockButton = false, redMark_specifcEvolve = false;
    bool ShuTiao_brightState = false; // the line between the specific steps is lit
    bool existShuTiao = false;

    const sm_evolve* evolveMo() const;
    int citiaoId() const;
    const sm_predicate* predicateMo() const;
    std::string citiaoName() const;
    std::string citiaoDesc1() const;
    std::string citiaoDesc2() const;
    std::string icon() const { return ""; } // a step is drawn by what it does
    bool isUnlock() const;
    int unlockNeedGold() const;
    bool isCanUnlock() const;

    int specifcEvolveId() const; // 0: the row has none
    const sm_predicate* specificPredicateMo() const;
    std::string specifcEvolveName() const;
    std::string specifcEvolveDesc1() const;
    std::string specifcEvolveDesc2() const;
    bool isUnlock_specifcEvolve() const;
    std::optional<ItemVo> specifcEvolveCost() const;
    std::optional<ItemVo> QiLingStone_storeNum() const; // how many of these the player has
};
