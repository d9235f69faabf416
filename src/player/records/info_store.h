#pragma once

#include "player/records/item_vo.h"

#include <map>

struct sm_equip;
struct sm_equip_levelup;
struct sm_fabao;
struct sm_gem;
struct sm_predicate;
struct Vo_Equip_Suit;
struct gemVo;

// A piece of equipment. Gem slots count from 1 and hold the uid of a gem, or less than 2 when they are free.
struct Ins_Equip : ItemVo {
    int level = 0, qual = 0;
    int isNew = 0;
    OrderedMap<int, int> gemSetSlot;

    FIELDS(uid, count, typeId, _itemType, _itemName, _desc, level, qual, isNew, gemSetSlot)

    const sm_equip* Mo() const;
    const sm_equip_levelup* levelupMp() const;
    int posId() const;
    std::string icon() const;
    std::string icon_suit() const;
    int Atk() const;
    int Hp() const;
    float mulFightPower() const;
    std::string qualName() const;
    std::string qualAdd_num() const; // "+2": how far it is above the first quality of its colour
    std::vector<const sm_predicate*> UnlockedPredicates() const;
    bool isComposeMaterial() const { return uid == "0"; } // an item that stands for a piece
};

// A quality's name in a setting such as "1:普通;2:优秀", by its place there and whatever number that entry has.
std::string qualNameAt(std::string_view names, int qual);

// A gem and the attribute that was rolled on it.
struct Ins_Gem : ItemVo {
    int predicateId = 0, isUnlock = 0;
    int isNew = 0;
    int isShowToCompose = 1;

    FIELDS(uid, count, typeId, _itemType, _itemName, _desc, predicateId, isUnlock, isNew, isShowToCompose)

    const sm_gem* Mo() const;
    const sm_predicate* predicateMo() const;
    int qual() const;
    int position() const;
    std::string name() const;
    std::string icon() const;
    std::string predicateDesc() const;
    std::string uniqueKey() const; // gems with the same kind of attribute share it
    bool isOpenXilian() const { return qual() > 4; }
    std::vector<std::string> predicateList() const; // all that washing could bring
};

enum class Enum_FaBaoProperty { None, water, fire, wind, thunder, ice, poison };

// A magic treasure. The player has one of a type, at a star level.
struct Ins_FaBao : ItemVo {
    int type = 0, star = 0;

    // Known once the store has shown it.
    bool isUnlock = false, isEquiped = false;
    ItemVo ItemVo_self;                   // what the player has of the item that its next star takes
    std::map<int, std::string> skillDesc; // by star
    std::map<int, bool> skillunlock;

    FIELDS(uid, count, typeId, _itemType, _itemName, _desc, isNew, type, star)

    const sm_fabao* Mo() const;
    int atk() const;
    int hp() const;
    Enum_FaBaoProperty property() const;
    std::optional<ItemVo> upgradeCost() const;
};

// One of the six positions of equipment.
struct Ins_EquipPosition {
    int typeId = 0, level = 0, tip = 0;

    FIELDS(typeId, level, tip)
};

// The orders in which equipment can be listed.
enum class E_EquipSelecType { Qual = 1, Position, TaoZhuang, Level };

// What the player owns and wears. Instances stand under their uids, treasures under their types; a slot without a
// treasure is absent or 0.
//
// Lists hold copies: replies replace the whole store at any time.
struct Info_Store {
    OrderedMap<int, int> items;
    OrderedMap<int, Ins_Gem> gemStore;
    OrderedMap<int, Ins_Equip> equip;
    OrderedMap<E_EquipPositionNew, int> equipLocation;
    OrderedMap<E_EquipPosition, Ins_EquipPosition> equipPosition;
    OrderedMap<int, OrderedMap<E_EquipPosition, OrderedMap<int, Ins_Gem>>> gemEquip;
    OrderedMap<int, Ins_FaBao> fabao_star;
    OrderedMap<int, int> fabao_equip_zhudong, fabao_equip_beidong;

    FIELDS(items, gemStore, equip, equipLocation, equipPosition, gemEquip, fabao_star, fabao_equip_zhudong,
        fabao_equip_beidong)

    int GetItemNum(int itemId) const { return items.get(itemId); }
    int xilianStone_self(int xilianStoreId) const { return GetItemNum(xilianStoreId); }
    int GetHeroDebrisCount(int HeroId) const;
    std::vector<ItemVo> GetAllItems() const; // the highest type first
    std::vector<ItemVo> GetItems_Store() const { return GetAllItems(); }
    std::vector<ItemVo> GetTuzhiList() const;
    std::vector<ItemVo> GetStoreItems_All() const;
    // What a reply lists as won, by uids joined with ",". The store of the same reply must be in place.
    std::vector<ItemVo> ParsItemContentStr_gem_zip(std::string_view reward_Gem) const;
    std::vector<ItemVo> ParsItemContentStr_equip_zip(std::string_view reward_equip) const;

    // Equipment.
    std::vector<const Ins_Equip*> worn() const; // good until the next reply
    OrderedMap<E_EquipPositionNew, Ins_Equip> GetEquipeds() const;
    bool Equip_isEquipped(int uid) const;
    std::optional<Ins_Equip> ConverItemVoToIns_Equip(const ItemVo& item) const;
    std::vector<Ins_Equip> GetIns_Equips(E_EquipSelecType type) const;
    int EquipExtraAtk() const;
    int EquipExtraHp() const;
    std::vector<Vo_Equip_Suit> Equip_Suit_All() const; // only complete ones
    Vo_Equip_Suit Equip_Suit(const Ins_Equip& equipItem) const;

    // What pieces are composed of: other pieces, or items that stand for them.
    int GetEquip_ComposeMaterial_TypeId(int equipUid) const;
    std::vector<Ins_Equip> ComposeMaterial_Distribute(int composeMaterial_typeId) const;
    std::vector<Ins_Equip> GetEquip_ComposeMaterial_All(bool isDistribute) const;
    std::vector<Ins_Equip> GetEquip_Not_ComposeMaterial(int equipUid) const;
    std::vector<Ins_Equip> equip_composeMaterial(const Ins_Equip& eq, int num_select) const;
    bool isCanCompose(const Ins_Equip& eq) const;
    std::vector<Ins_Equip> equips_compose(const Ins_Equip& eq) const;
    std::vector<Ins_Equip> equips_noCompose(const Ins_Equip& eq) const;
    std::vector<Ins_Equip> GetIns_Equips_Compose() const;
    std::vector<Ins_Equip> Equip_Red_CanCompose(E_EquipPositionNew type) const;

    // Gems.
    static std::vector<gemVo> Gems_Stacking(const OrderedMap<int, Ins_Gem>& dic);
    static std::optional<ItemVo> xiLianStone(int qual); // what washing a gem of this quality takes
    std::vector<ItemVo> GetGems_Store() const;
    std::vector<gemVo> GetIns_Gems(E_EquipPositionNew type) const; // those that are in no slot
    bool isGemSetd(const ItemVo& gem) const;
    void RemoveNewGemTip(int uid);
    static const Ins_Gem* gem(E_EquipPosition /*equip_pos*/) { return nullptr; } // gems belong to pieces

    // Magic treasures.
    static std::map<int, std::string> GetSkillDesc(int fabaoType);
    std::optional<Ins_FaBao> TransformFaBao(int fabaoType, bool isNew = false) const;
    OrderedMap<int, std::optional<Ins_FaBao>> GetFaBao_Equip(Enum_FaBaoCategory type) const;
    std::vector<Ins_FaBao> GetFaBaos(Enum_FaBaoCategory type) const;
    std::vector<Ins_FaBao> GetFaBao_CanEquip(Enum_FaBaoCategory type) const;
    std::vector<Ins_FaBao> GetFaBao_replace(Enum_FaBaoCategory type) const { return GetFaBao_CanEquip(type); }
    int GetFaBaoEquipIndex(int faBaoType) const;
    std::map<int, int> FaBaoPosition_RedTip(Enum_FaBaoCategory type) const; // 1 for a slot that could be filled
    const OrderedMap<int, int>& fabaoSlots(Enum_FaBaoCategory type) const {
        return type == Enum_FaBaoCategory::zhudong ? fabao_equip_zhudong : fabao_equip_beidong;
    }
};

// How much of a suit is worn.
struct Vo_Equip_Suit {
    int typeId = 0, cur = 0;

    const struct sm_equip_suit* Mo() const;
    int max() const;
    std::string predicateDesc() const;
};

// Gems of one type with the same kind of attribute.
struct gemVo {
    int num = 0;
    std::vector<Ins_Gem> gem;
};
