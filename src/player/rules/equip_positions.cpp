/*
 * Supplies the figures for levelling equipment positions and for rating the gems set in one.
 * Everything except the gem rating reads the signed-in player at the moment of the call, so
 * nothing is kept between calls.
 */
#include "player/rules/equip_positions.h"

#include "config/rows/equipment.h"
#include "config/store.h"
#include "player/records/signed_in.h"

#include <algorithm>

const sm_equip_position* Vo_EquipPosition::Mo() const { return GameConfigData::Getequip_positionMo(typeId); }
int Vo_EquipPosition::selfGold() const { return SignedIn::player.baseInfo.gold; }
int Vo_EquipPosition::tuzhiSelfNum() const { return Mo() ? SignedIn::player.store.GetItemNum(Mo()->costTuzhiId) : 0; }

OrderedMap<E_EquipPosition, Vo_EquipPosition> EquipUIDataVo::GetEquipData() const {
    OrderedMap<E_EquipPosition, Vo_EquipPosition> positions;
    // Each position is copied, so changing the result does not touch the store.
    for (const auto& [id, position] : SignedIn::player.store.equipPosition) positions[id] = {position};
    return positions;
}

int EquipUIDataVo::attackNum() const { return SignedIn::player.Atk(); }
int EquipUIDataVo::hp() const { return SignedIn::player.Hp(); }

bool EquipUIDataVo::isHasRedTip_allEquipLevel() const {
    return std::ranges::any_of(GetEquipData(), [](const auto& entry) { return entry.second.isCanLvUpgrade(); });
}

int equipItem::selfGold() const { return SignedIn::player.baseInfo.gold; }

int equipItem::qual() const {
    int best = 0;
    for (const auto& [slot, set] : gem)
        if (set) best = std::max(best, set->qual());
    // With a best quality of 6, three entries give 6, two give 5 and one gives 2. The result never
    // drops below 1.
    if (gem.size() == 2) best -= 1;
    if (gem.size() < 2) best -= 4;
    return std::max(best, 1);
}
