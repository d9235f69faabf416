// Which pieces of equipment can be composed, and out of which others.

#include "player/records/info_store.h"

#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "config/store.h"

#include <algorithm>
#include <array>

// Pieces of this quality or above get no rule, and the lists for composing them are empty.
constexpr int highestQual = 16;
constexpr int sameType = 1; // of materials; any other kind need only be of the same position

// Empty at the highest quality, without a row for the quality, or when the row names no materials.
// Callers take all three alike: the piece cannot be composed. The quality is checked first, so the
// table is not asked about pieces that are at the top.
static std::optional<sm_equip_compose::Materials> ruleOf(const Ins_Equip& eq) {
    const sm_equip_compose* row = eq.qual < highestQual ? GameConfigData::Getequip_composeMo(eq.qual) : nullptr;
    return row ? row->materials() : std::nullopt;
}

// Many types of equipment are no items, which is no fault here.
static bool isMaterial(int typeId) {
    const sm_item* item = GameConfigData::Ins().Item().find(typeId);
    return item && item->itemType == int(EnumItemType::ComposeMaterial_Equip);
}

// Gives an item the shape of a piece, so that one list can hold both. All such entries share the
// uid "0" and cannot be told apart by it.
static Ins_Equip materialOf(int typeId, int count, int level) {
    Ins_Equip entry;
    entry.uid = "0";
    entry.typeId = typeId;
    entry.count = count;
    entry.level = level;
    entry.qual = ItemVo(typeId, 1).qual();
    return entry;
}

static void append(std::vector<Ins_Equip>& list, std::vector<Ins_Equip> more) {
    std::ranges::move(more, std::back_inserter(list));
}

// The item that can stand in for pieces, or 0 when there is none: the piece is not owned, has no
// rule, or its rule takes only pieces of its own type. The item's quality is the one the rule asks
// for, which need not be the piece's.
int Info_Store::GetEquip_ComposeMaterial_TypeId(int equipUid) const {
    const Ins_Equip* piece = equip.find(equipUid);
    const auto rule = piece ? ruleOf(*piece) : std::nullopt;
    return rule && rule->type != sameType ? ItemVo::GetComposeMaterial(piece->posId(), rule->qual, 1) : 0;
}

// Each unit becomes an entry of its own, so 3 in stock give three entries with a count of 1. The
// lower bound of 0 matters because a negative count, turned into a size, would be enormous.
std::vector<Ins_Equip> Info_Store::ComposeMaterial_Distribute(int composeMaterial_typeId) const {
    const int count = std::max(GetItemNum(composeMaterial_typeId), 0);
    return count ? std::vector(std::size_t(count), materialOf(composeMaterial_typeId, 1, 1)) : std::vector<Ins_Equip>();
}

// Distributed entries have level 1 and a count of 1; otherwise there is one entry per type, with
// level 0 and the whole count.
std::vector<Ins_Equip> Info_Store::GetEquip_ComposeMaterial_All(bool isDistribute) const {
    std::vector<Ins_Equip> materials;
    for (const auto& [type, count] : items) {
        if (!isMaterial(type)) continue;
        if (isDistribute)
            append(materials, ComposeMaterial_Distribute(type));
        else
            materials.push_back(materialOf(type, count, 0));
    }
    return materials;
}

// Leaves out the one type that fits the piece. When the piece takes no items, own is 0 and no real
// type is held back.
std::vector<Ins_Equip> Info_Store::GetEquip_Not_ComposeMaterial(int equipUid) const {
    const int own = GetEquip_ComposeMaterial_TypeId(equipUid);
    std::vector<Ins_Equip> materials;
    for (const auto& [type, count] : items)
        if (type != own && isMaterial(type)) append(materials, ComposeMaterial_Distribute(type));
    return materials;
}

// The pieces that a piece can take in. Worn ones are safe; a count of 0 asks for all.
static std::vector<const Ins_Equip*> usablePieces(const Info_Store& store, const Ins_Equip& eq, int most) {
    // The pointers lead into the store's equip and hold only until that changes.
    std::vector<const Ins_Equip*> usable;
    const auto rule = ruleOf(eq);
    if (!rule) return usable;
    for (const auto& [uid, piece] : store.equip) {
        // The quality must be exactly the one the rule names. The piece never counts as its own
        // material.
        if (piece.qual != rule->qual || piece.uid == eq.uid) continue;
        if (rule->type == sameType ? piece.typeId != eq.typeId : piece.posId() != eq.posId()) continue;
        if (store.Equip_isEquipped(uid)) continue;
        usable.push_back(&piece);
        // The list has at least one entry here, so a limit of 0 is never met and the search runs
        // to the end.
        if (int(usable.size()) == most) break;
    }
    return usable;
}

std::vector<Ins_Equip> Info_Store::equip_composeMaterial(const Ins_Equip& eq, int num_select) const {
    std::vector<Ins_Equip> pieces;
    for (const Ins_Equip* piece : usablePieces(*this, eq, num_select)) pieces.push_back(*piece);
    return pieces;
}

bool Info_Store::isCanCompose(const Ins_Equip& eq) const {
    // Materials have no rule of their own here, even if their quality has a row.
    const auto rule = isMaterial(eq.typeId) ? std::nullopt : ruleOf(eq);
    if (!rule) return false;
    // The search stops at the number needed, as more would not change the answer. If the rule
    // wants 3 and 2 pieces are usable, 1 is missing, and a single fitting item in stock is enough.
    const int missing = rule->count - int(usablePieces(*this, eq, rule->count).size());
    return missing <= 0 || GetItemNum(GetEquip_ComposeMaterial_TypeId(eq.uidNumber())) >= missing;
}

// The piece itself comes first, then the items that fit it, then the usable pieces. Without a rule
// the piece may stand alone in the list.
std::vector<Ins_Equip> Info_Store::equips_compose(const Ins_Equip& eq) const {
    if (eq.qual >= highestQual) return {};
    std::vector<Ins_Equip> pieces{eq};
    append(pieces, ComposeMaterial_Distribute(GetEquip_ComposeMaterial_TypeId(eq.uidNumber())));
    append(pieces, equip_composeMaterial(eq, 0));
    return pieces;
}

// The counterpart of equips_compose: materials that do not fit, then all pieces that are neither
// this one nor usable for it, worn ones included.
std::vector<Ins_Equip> Info_Store::equips_noCompose(const Ins_Equip& eq) const {
    if (eq.qual >= highestQual) return {};
    std::vector<Ins_Equip> pieces = GetEquip_Not_ComposeMaterial(eq.uidNumber());
    const std::vector<const Ins_Equip*> usable = usablePieces(*this, eq, 0);
    // Usable pieces are recognised by address, which works because usablePieces points into this
    // same equip.
    for (const auto& [uid, piece] : equip)
        if (piece.uid != eq.uid && std::ranges::find(usable, &piece) == usable.end()) pieces.push_back(piece);
    return pieces;
}

// Composable pieces that are worn, then the other composable ones, then the rest.
std::vector<Ins_Equip> Info_Store::GetIns_Equips_Compose() const {
    std::vector<std::pair<std::array<int, 5>, const Ins_Equip*>> sorted;
    for (const auto& [uid, piece] : equip) {
        // Keys are compared in ascending order, so negated ones put high values first. A worn
        // composable piece of quality 5 starts with {0, -5} and comes before an unworn one of
        // quality 9 with {1, -9}.
        const int group = !isCanCompose(piece) ? 2 : Equip_isEquipped(uid) ? 0 : 1;
        sorted.push_back({{group, -piece.qual, piece.posId(), -piece.level, -piece.typeId}, &piece});
    }
    std::ranges::stable_sort(sorted, {}, &decltype(sorted)::value_type::first);
    std::vector<Ins_Equip> pieces;
    for (const auto& [keys, piece] : sorted) pieces.push_back(*piece);
    return pieces;
}

// None stands for all positions. The position is tested first because isCanCompose goes through
// the whole equipment again for each piece.
std::vector<Ins_Equip> Info_Store::Equip_Red_CanCompose(E_EquipPositionNew type) const {
    std::vector<Ins_Equip> pieces;
    for (const auto& [uid, piece] : equip)
        if ((type == E_EquipPositionNew::None || piece.posId() == int(type)) && isCanCompose(piece))
            pieces.push_back(piece);
    // The same keys as in GetIns_Equips_Compose, without the group, since all pieces here can be
    // composed.
    std::ranges::stable_sort(pieces, {}, [](const Ins_Equip& piece) {
        return std::array{-piece.qual, piece.posId(), -piece.level, -piece.typeId};
    });
    return pieces;
}
