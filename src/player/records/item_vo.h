#pragma once

#include "config/enums.h"
#include "core/formats/fields.h"

struct sm_item;

// Some of an item: a reward, a cost, a cell of the bag. Owned pieces that differ from each other have a uid.
struct ItemVo {
    std::string uid;
    int count = 0, typeId = 0;
    int _itemType = 0; // 0 and none: as the item's row says
    std::optional<std::string> _itemName, _desc;
    bool isNew = false;

    FIELDS(uid, count, typeId, _itemType, _itemName, _desc, isNew)

    ItemVo() = default;
    ItemVo(int typeId, int count) : count(count), typeId(typeId) {}

    const sm_item* itemMo() const;
    EnumItemType ItemType() const;
    std::string name() const;
    std::string desc() const;
    int qual() const;
    int uidNumber() const; // 0 for what has none
    std::string ToString() const;

    // Rewards and costs are written as "type,count;type,count". A DataError is thrown for any other text but an empty
    // one. The second form adds up what is of one type.
    static std::vector<ItemVo> ParsItemContentStr(std::string_view content);
    static std::vector<ItemVo> ParsItemContentStr_zip(std::string_view content);

    // The item that stands for a piece of this position and quality when others are composed (1: equipment, 2: pets).
    // 0 when there is none.
    static int GetComposeMaterial(int type, int qual, int equipOrPetType);
};
