#pragma once

#include "config/enums.h"
#include "player/item_vo.h"

// A piece of equipment. Gem slots count from 1 and hold the uid of a gem, or less than 2 when they are free.
struct Ins_Equip : ItemVo {
    int level = 0, qual = 0;
    int isNew = 0;
    OrderedMap<int, int> gemSetSlot;

    FIELDS(uid, count, typeId, level, qual, isNew, gemSetSlot)
};

// A gem and the attribute that was rolled on it.
struct Ins_Gem : ItemVo {
    int predicateId = 0, isUnlock = 0;
    int isNew = 0;
    int isShowToCompose = 1;

    FIELDS(uid, count, typeId, predicateId, isUnlock, isNew, isShowToCompose)
};

// A magic treasure. The player has one of a type, at a star level.
struct Ins_FaBao : ItemVo {
    int type = 0, star = 0;

    FIELDS(uid, count, typeId, type, star)
};

// One of the six positions of equipment.
struct Ins_EquipPosition {
    int typeId = 0, level = 0, tip = 0;

    FIELDS(typeId, level, tip)
};

// What the player owns and wears. Instances stand under their uids, treasures under their types; a slot without a
// treasure is absent or 0.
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
};
