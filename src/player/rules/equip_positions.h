#pragma once

#include "player/records/info_store.h"

struct sm_equip_position;

// The positions of equipment as they were levelled before pieces had levels of their own. A level costs nothing now. No
// window uses them yet.

struct Vo_EquipPosition : Ins_EquipPosition {
    static constexpr int needGold = 0, tuzhiNeedNum = 0, qual = 0, AttackNum = 0, hp = 0;

    const sm_equip_position* Mo() const;
    int selfGold() const;
    int tuzhiSelfNum() const;
    bool isCanLvUpgrade() const { return selfGold() >= needGold && tuzhiSelfNum() >= tuzhiNeedNum; }
};

struct EquipUIDataVo {
    static constexpr bool isHasCompose = false, isHasRedTip_heroLock_strengthen = false;

    static std::vector<gemVo> GetComposeInfo() { return {}; }
    OrderedMap<E_EquipPosition, Vo_EquipPosition> GetEquipData() const;
    int attackNum() const;
    int hp() const;
    bool isHasRedTip_allEquipLevel() const;
};

// A position and the gems that are set there.
struct equipItem {
    static constexpr int needGold = 0, tuzhiNeedNum = 0;

    E_EquipPosition posId = E_EquipPosition::None;
    OrderedMap<int, std::optional<Ins_Gem>> gem = {};

    static ItemVo gold() { return {1, needGold}; }
    int selfGold() const;
    int qual() const; // three gems are worth the best of them, fewer are worth less
};
