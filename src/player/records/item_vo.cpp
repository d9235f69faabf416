/*
 * Resolves what an item is and reads or writes its text form. Type, name and description prefer a
 * value set on the item itself and fall back to its configured row; without a row they are 0 or
 * empty. Parsing gives items with a type and a count but no uid.
 */
#include "player/records/item_vo.h"

#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "config/store.h"
#include "core/formats/data_error.h"
#include "core/texts/str_parser.h"

const sm_item* ItemVo::itemMo() const { return GameConfigData::GetitemMo(typeId); }

EnumItemType ItemVo::ItemType() const {
    if (_itemType) return EnumItemType(_itemType);
    const sm_item* row = itemMo();
    return EnumItemType(row ? row->itemType : 0);
}

std::string ItemVo::name() const {
    // A name that is set but empty still wins over the row.
    if (_itemName) return *_itemName;
    const sm_item* row = itemMo();
    return row ? row->name : "";
}

std::string ItemVo::desc() const {
    if (_desc) return *_desc;
    const sm_item* row = itemMo();
    return row ? row->desc : "";
}

int ItemVo::qual() const {
    // Gems take their quality from their own table. The type asked here may be the one set on the
    // item, so that also chooses the table.
    if (ItemType() == EnumItemType::Gem) {
        const sm_gem* gem = GameConfigData::GetgemMo(typeId);
        return gem ? gem->qual : 0;
    }
    const sm_item* row = itemMo();
    return row ? row->quality : 0;
}

int ItemVo::uidNumber() const { return StrParser::number<int>(uid); }

std::string ItemVo::ToString() const { return std::to_string(typeId) + "," + std::to_string(count); }

std::vector<ItemVo> ItemVo::ParsItemContentStr(std::string_view content) {
    std::vector<ItemVo> items;
    if (StrParser::Trim(content).empty()) return items;
    for (const std::string_view pair : StrParser::Split(content, ';')) {
        const auto parts = StrParser::Split(pair, ',');
        // Further parts are ignored: "5,10,1" reads as 10 of item 5.
        if (parts.size() < 2) throw DataError("\"" + std::string(content) + "\" is no list of items");
        items.emplace_back(StrParser::Parse<int>(parts[0]), StrParser::Parse<int>(parts[1]));
    }
    return items;
}

std::vector<ItemVo> ItemVo::ParsItemContentStr_zip(std::string_view content) {
    OrderedMap<int, int> counts;
    // "5,10;7,1;5,2" becomes 12 of item 5 and 1 of item 7.
    for (const ItemVo& item : ParsItemContentStr(content)) counts[item.typeId] += item.count;
    std::vector<ItemVo> items;
    for (const auto& [type, count] : counts) items.emplace_back(type, count);
    return items;
}

// The last four digits of such an item are the quality and the position that it stands for.
int ItemVo::GetComposeMaterial(int type, int qual, int equipOrPetType) {
    if (equipOrPetType != 1 && equipOrPetType != 2) return 0;
    const auto kind = equipOrPetType == 1 ? EnumItemType::ComposeMaterial_Equip : EnumItemType::ComposeMaterial_Pet;
    // With type 4 and quality 3 it looks for an id that ends in 0304. The first match in the table
    // is returned.
    for (const sm_item& item : GameConfigData::Ins().Item())
        if (item.itemType == int(kind) && item.typeId % 100 == type && item.typeId / 100 % 100 == qual)
            return item.typeId;
    return 0;
}
