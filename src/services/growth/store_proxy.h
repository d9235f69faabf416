#pragma once

#include "core/events/events.h"
#include "net/proxy_base.h"
#include "player/records/player.h"

// What the player does with equipment, gems and magic treasures. Pieces are named by their uids, treasures by their
// types; a slot of treasures by its category and number.
class StoreProxy : public ProxyBase<StoreProxy> {
public:
    void Equiped(int uid, Callback<> done = {}) const;
    void RemoveEquiped(int uid, Callback<> done = {}) const;
    void EquipLevelUpgrade(int uid, Callback<> done = {}) const;
    void EquipLevelUpgrade_MaxLevel(int uid, Callback<> done = {}) const;
    // A piece is composed of others, and of items that stand for pieces; both are lists joined with ",".
    void Equip_Compose(int uid, const std::string& equipUids_cost, const std::string& composeMaterial_typeIds,
        Callback<> done = {}) const;
    void Equip_OnekeyCompose(Callback<const std::vector<Ins_Equip>&> done = {}) const; // the best pieces first
    void Equip_DownGradingLevel(int equipUid, Callback<> done = {}) const;
    void Equip_DownGradingQual(int equipUid, Callback<> done = {}) const;
    void RemoveNewEquipTip(int type, int uid, Callback<> done = {}) const; // type 1: of this piece, else of all

    void Equip_GemSet(int equipUid, int equipGemUid, int type, int replaceSlotId, Callback<> done = {}) const;
    void Equip_RemoveGem(int uid, Callback<> done = {}) const;
    void Gem_BuySlot(int equipUid, int slotId, Callback<> done = {}) const;
    void gemCompose(const std::string& gemStr, Callback<const std::vector<Ins_Gem>&> done = {}) const;
    void gemLockState(int uid, Callback<const Ins_Gem&> done = {}) const;
    void GemXiLian(int uid, Callback<const std::string&> done = {}) const; // hears what its new attribute does
    void NewGemTip(int uid, Callback<> done = {}) const;

    void FaBao_Equip(Enum_FaBaoCategory category, int index, int fabao_type, Callback<> done = {}) const;
    void FaBao_Remove(Enum_FaBaoCategory category, int index, Callback<> done = {}) const;
    void FaBao_Replace(Enum_FaBaoCategory category, int index, int fabao_type, Callback<> done = {}) const;

    void ComsumeTili(int amt, Callback<int> done = {}) const;

    static std::vector<ItemVo> GetAllItems();
    static std::vector<ItemVo> GetItems_Item(); // keys and blueprints
    // Nothing in the bag is used up by hand, and only the server puts things there.
    static std::vector<ItemVo> GetItems_Consume() { return {}; }
    static void PutItemsInStore(const std::string& /*str*/, const Callback<>& /*done*/) {}

private:
    struct Store_ret;
    // The player's data change first, then the caller hears of it, then the fight power is counted anew.
    static void change(int cmd, JsonList args, void (*patch)(const Store_ret& ret), Callback<> done,
        E_FightPowerChangeReason reason = E_FightPowerChangeReason::None);
};
