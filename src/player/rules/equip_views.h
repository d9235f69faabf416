#pragma once

#include "player/records/info_store.h"
#include "player/rules/gem_set.h"

struct Player;
struct sm_equip_compose;
struct sm_equip_levelup_material;

// What a player wears: the signed-in one, or another whose profile is open.
struct EquipInfo_UI {
    const Player* player;

    OrderedMap<E_EquipPositionNew, Ins_Equip> equipedDic() const;
    std::vector<Ins_Equip> ins_Equips(E_EquipSelecType type) const;
    bool is_Equiped(int uid) const;
    int Atk() const;
    int Hp() const;
};

// What the next level of a piece gives and takes.
struct Vo_Equip_levelUpGrade {
    Ins_Equip eq;
    const Player* player;

    Vo_Equip_levelUpGrade(const Ins_Equip& eq, const Player& player); // an owned piece as it is now

    int typeId() const { return eq.typeId; }
    int level() const { return eq.level; }
    const sm_equip* equipMo() const { return eq.Mo(); }
    int maxLevel() const;
    const sm_equip_levelup* levelupMp() const; // by the quality with which the piece was made
    const sm_equip_levelup_material* levelupmaterialMo() const;
    int Atk() const;
    int Hp() const;
    int self_Gold() const;
    int need_Gold() const;
    ItemVo self_ItemVo() const;
    ItemVo need_ItemVo() const;
    bool isCanLevelUp() const;
};

// One line of a comparison: val before, lastVal after.
struct AttrVo {
    E_AttrType type;
    std::string val, lastVal;

    std::string name() const { return GetName(type); }
};

// What composing makes of a piece.
struct Vo_Equip_AttrChange {
    std::optional<Ins_Equip> _Equip_Old, _Equip_New;

    const sm_equip_compose* Mo() const;
    int materialType() const; // 1: of the same equipment, 2: of the same position
    int materialQual() const;
    int materialNum() const;
    std::string addNum() const;
    std::string materialName() const;
    int materialPosId() const;
    std::vector<AttrVo> attrs() const;
    std::string predicateDesc() const;
};

struct Vo_Equip_Compose {
    const Player* player;

    std::vector<Ins_Equip> equips() const;
    std::vector<Ins_Equip> equips_compose(const Ins_Equip& eq) const;
    std::vector<Ins_Equip> equips_noCompose(const Ins_Equip& eq) const;
    bool is_Equiped(int uid) const;
    bool isRedTip(const Ins_Equip& eq) const;
    bool isCanCompose() const;
    int next_Onekey() const; // the piece that composing at one touch raises next; 0 when there is none
    bool isCanCompose_Onekey() const { return next_Onekey(); }
    static std::vector<Ins_Equip> GetEquip_ComposeMaterial(int /*equipUid*/) { return {}; }
    static int composeCostNum(const Ins_Equip& eq);
    static std::optional<Ins_Equip> Equip_NewCompose(const Ins_Equip& eq); // the piece after one composing
    static Vo_Equip_AttrChange GetVo_Equip_AttrChange(
        const std::optional<Ins_Equip>& old_eq, const std::optional<Ins_Equip>& new_eq) {
        return {old_eq, new_eq};
    }
};

// The bonuses that a piece gives from each quality on, in the order of its row.
struct Vo_Equip_AttrAdd {
    Ins_Equip _Equip;
    OrderedMap<int, Vo_Equip_GemSet::GemSlotVo> gemSlot = {}; // filled by the window that wants to show them

    OrderedMap<int, std::string> qualPredicateDesc() const;
    OrderedMap<int, bool> qualPredicateUnlock() const;
    OrderedMap<int, std::string> gemPredicate() const; // what the gems in the slots give, by their qualities
};

enum class E_DownGradingType { DownGrading_Level = 1, DownGrading_Qual = 2 };

// One way to take a piece apart, and what comes back.
struct Vo_Equip_DownGrading {
    E_DownGradingType type = E_DownGradingType::DownGrading_Level;
    bool isNotDownGrading = false; // shown, but not open to this piece
    ItemVo gold, tuzhiItem;
    Ins_Equip equip; // the piece afterwards
    std::optional<ItemVo> composeMaterial;
};
