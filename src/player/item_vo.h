#pragma once

#include "core/fields.h"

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
};
