// What follows from the magic treasures that a player owns.

#include "player/records/info_store.h"

#include "config/rows/treasures.h"
#include "config/store.h"

#include <algorithm>

// Star levels count from 1 up to and including this one.
constexpr int highestStar = 6;
constexpr int slotCount = 6;

// There is a row for each star level, so values such as attack change with the star as well as
// with the type.
const sm_fabao* Ins_FaBao::Mo() const { return GameConfigData::GetfabaoMo(type, star); }

int Ins_FaBao::atk() const {
    const sm_fabao* row = Mo();
    return row ? row->attack : 0;
}

int Ins_FaBao::hp() const {
    const sm_fabao* row = Mo();
    return row ? row->hp : 0;
}

Enum_FaBaoProperty Ins_FaBao::property() const {
    const sm_fabao* row = Mo();
    return row ? Enum_FaBaoProperty(row->element) : Enum_FaBaoProperty::None;
}

// Only the first item of the cost counts; a cost without items gives an empty result.
std::optional<ItemVo> Ins_FaBao::upgradeCost() const {
    const sm_fabao* row = Mo();
    const auto cost = ItemVo::ParsItemContentStr(columnOf(row, &sm_fabao::upgrade_cost));
    return cost.empty() ? std::nullopt : std::optional(cost[0]);
}

// Tables need not have all star levels, so their absence is no fault.
static const sm_fabao* rowAt(int type, int star) {
    // The key joins type and star, so type 12 with three stars is "12-3". A missing row comes back
    // as null.
    return GameConfigData::Ins().Fabao().find(std::to_string(type) + "-" + std::to_string(star));
}

// Stars without a row or a text get no entry, so the keys may have gaps, such as 1, 2 and 4.
std::map<int, std::string> Info_Store::GetSkillDesc(int fabaoType) {
    std::map<int, std::string> descriptions;
    for (int star = 1; star <= highestStar; ++star)
        if (const sm_fabao* row = rowAt(fabaoType, star); row && !row->skillDesc.empty())
            descriptions[star] = row->skillDesc;
    return descriptions;
}

static bool isWorn(const OrderedMap<int, int>& slots, int type) {
    return std::ranges::any_of(slots, [type](const auto& slot) { return slot.second == type; });
}

// The treasure as the player has it; one that is new, or not owned yet, as it is with its first star.
std::optional<Ins_FaBao> Info_Store::TransformFaBao(int fabaoType, bool isNew) const {
    // With isNew the owned treasure is ignored, and the result is the first star even if the
    // player has more.
    const Ins_FaBao* owned = isNew ? nullptr : fabao_star.find(fabaoType);
    Ins_FaBao treasure;
    if (owned) {
        treasure = *owned;
        treasure.isUnlock = true;
        if (const sm_fabao* row = treasure.Mo()) {
            treasure.typeId = row->typeId;
            // The category picks which slots to look in, so a row with category 0 counts as not
            // worn without asking for slots.
            treasure.isEquiped = row->category && isWorn(fabaoSlots(Enum_FaBaoCategory(row->category)), fabaoType);
        }
        // Shows how much of the upgrade item is in stock. If the player has no entry for that
        // item, ItemVo_self keeps its default.
        if (const auto cost = treasure.upgradeCost(); cost && items.contains(cost->typeId))
            treasure.ItemVo_self = {cost->typeId, GetItemNum(cost->typeId)};
    } else {
        const sm_fabao* row = rowAt(fabaoType, 1);
        // The only way to an empty result: a treasure that is not owned and has no row for its
        // first star. An owned one gives a value even without a row.
        if (!row) return {};
        treasure.typeId = row->typeId;
        treasure.type = fabaoType;
        treasure.star = 1;
    }
    treasure.skillDesc = GetSkillDesc(fabaoType);
    return treasure;
}

OrderedMap<int, std::optional<Ins_FaBao>> Info_Store::GetFaBao_Equip(Enum_FaBaoCategory type) const {
    OrderedMap<int, std::optional<Ins_FaBao>> worn;
    // The slot stays in the result even when its treasure cannot be made; its value is then empty.
    for (const auto& [slot, treasure] : fabaoSlots(type)) worn[slot] = TransformFaBao(treasure);
    return worn;
}

static int qualOf(const Ins_FaBao& treasure) {
    const sm_fabao* row = treasure.Mo();
    return row ? row->qual : 0;
}

std::vector<Ins_FaBao> Info_Store::GetFaBaos(Enum_FaBaoCategory type) const {
    std::vector<Ins_FaBao> treasures;
    for (const sm_fabao& row : GameConfigData::Ins().Fabao()) {
        // A type can have a row for each star, and the count lets it into the list only once.
        if (row.category != int(type) || std::ranges::count(treasures, row.type, &Ins_FaBao::type)) continue;
        if (auto treasure = TransformFaBao(row.type)) treasures.push_back(std::move(*treasure));
    }
    // Worn ones lead, then unlocked ones, then the higher quality. A worn treasure of quality 3
    // gives (true, true, 3) and so comes before an unlocked one of quality 5 with (false, true,
    // 5).
    std::ranges::stable_sort(treasures, std::greater(),
        [](const Ins_FaBao& treasure) { return std::tuple(treasure.isEquiped, treasure.isUnlock, qualOf(treasure)); });
    return treasures;
}

std::vector<Ins_FaBao> Info_Store::GetFaBao_CanEquip(Enum_FaBaoCategory type) const {
    std::vector<Ins_FaBao> treasures;
    for (const auto& [treasureType, owned] : fabao_star) {
        const sm_fabao* row = owned.Mo();
        // The result of TransformFaBao can be read without a check, because the type is a key of
        // fabao_star and an owned treasure always gives a value.
        if (row && row->category == int(type) && !isWorn(fabaoSlots(type), treasureType))
            treasures.push_back(*TransformFaBao(treasureType));
    }
    // Negating the quality puts the best first while the types of equal quality still ascend.
    std::ranges::stable_sort(
        treasures, {}, [](const Ins_FaBao& treasure) { return std::pair(-qualOf(treasure), treasure.type); });
    return treasures;
}

// Searches the zhudong slots before the beidong ones. The number does not tell which of the two it
// came from, and 0 means that the treasure is not worn.
int Info_Store::GetFaBaoEquipIndex(int faBaoType) const {
    for (const auto* slots : {&fabao_equip_zhudong, &fabao_equip_beidong})
        for (const auto& [slot, type] : *slots)
            if (type == faBaoType) return slot;
    return 0;
}

std::map<int, int> Info_Store::FaBaoPosition_RedTip(Enum_FaBaoCategory type) const {
    // Asked once before the loop, since the answer is the same for all slots.
    const bool isAnyLeft = !GetFaBao_CanEquip(type).empty();
    std::map<int, int> tips;
    // A tip is 1 for an empty slot while something is left to wear, otherwise 0. With slots 1 and
    // 2 filled, 3 to 6 get a 1; with nothing left, all six get 0.
    for (int slot = 1; slot <= slotCount; ++slot) tips[slot] = isAnyLeft && !fabaoSlots(type).get(slot);
    return tips;
}
