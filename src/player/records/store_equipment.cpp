// What follows from the equipment that a player owns.

#include "player/records/info_store.h"

#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>
#include <array>

// Null for a type without a row; the methods built on it then fall back to 0 or an empty text.
const sm_equip* Ins_Equip::Mo() const { return GameConfigData::GetequipMo(typeId); }

const sm_equip_levelup* Ins_Equip::levelupMp() const {
    const sm_equip* row = Mo();
    return row ? GameConfigData::Getequip_levelupMo(row->rarity, qual, row->position) : nullptr;
}

int Ins_Equip::posId() const {
    const sm_equip* row = Mo();
    return row ? row->position : 0;
}

std::string Ins_Equip::icon() const {
    const sm_equip* row = Mo();
    return row ? row->icon : "";
}

std::string Ins_Equip::icon_suit() const {
    const sm_equip* row = Mo();
    const sm_equip_suit* suit = row ? GameConfigData::Getequip_suitMo(row->suitId) : nullptr;
    return suit ? suit->icon : "";
}

// Weapons, gloves and necklaces give attack, the others hit points.
int Ins_Equip::Atk() const {
    // Odd positions give attack. The first level has the base value alone, so a base of 100 with
    // 10 per level makes 140 at level 5.
    const sm_equip_levelup* values = posId() % 2 ? levelupMp() : nullptr;
    return values ? values->base_attck + values->add_attck * (level - 1) : 0;
}

int Ins_Equip::Hp() const {
    // Even positions give hit points. A type without a row has position 0 and ends up here too,
    // but it has no levelupMp either and so gives 0.
    const sm_equip_levelup* values = posId() % 2 ? nullptr : levelupMp();
    return values ? values->base_hp + values->add_hp * (level - 1) : 0;
}

float Ins_Equip::mulFightPower() const {
    const sm_equip* row = Mo();
    const sm_equip_power* worth = row ? GameConfigData::Getequip_powerMo(row->rarity, qual, row->position) : nullptr;
    return worth ? worth->power : 0;
}

// The quality with which a colour begins.
static int firstOfColour(int qual) {
    // The ranges are 4 to 6, 7 to 10 and 11 to 15. A quality outside them, such as 3 or 16, begins
    // its own colour.
    if (qual >= 4 && qual <= 6) return 4;
    if (qual >= 7 && qual <= 10) return 7;
    return qual >= 11 && qual <= 15 ? 11 : qual;
}

std::string Ins_Equip::qualName() const {
    for (const std::string_view entry : StrParser::Split(GameConfigData::Ins().globalsettings().equipQualName, ';')) {
        const auto parts = StrParser::Split(entry, ':');
        // Entries read "quality:name" and are looked up by the first quality of the colour, so a
        // piece of quality 8 takes the name at 7. An entry with an unreadable number is passed
        // over.
        if (parts.size() == 2 && StrParser::TryParse<int>(parts[0]) == firstOfColour(qual))
            return std::string(parts[1]);
    }
    return "";
}

std::string Ins_Equip::qualAdd_num() const {
    // Quality 8 lies one step above 7 and gives "+1", while 7 itself gives no text.
    const int steps = qual - firstOfColour(qual);
    return steps ? "+" + std::to_string(steps) : "";
}

// Of several predicates that do the same, the last one counts.
std::vector<const sm_predicate*> Ins_Equip::UnlockedPredicates() const {
    std::vector<const sm_predicate*> unlocked;
    const sm_equip* row = Mo();
    if (!row) return unlocked;
    for (const auto& [neededQual, id] : StrParser::Parser(row->qual_predicateId).CommaSemicolon_IntTuples()) {
        // A pair counts once the piece has reached its quality. Ids of 0 or less are dropped
        // before the lookup.
        const sm_predicate* predicate = neededQual <= qual && id > 0 ? sm_predicate::byId(id) : nullptr;
        if (!predicate) continue;
        const auto same = std::ranges::find_if(
            unlocked, [&](const sm_predicate* other) { return other->actionType == predicate->actionType; });
        // The earlier one is removed and the new one goes to the end, so action types A, B, A
        // leave B, A. The order of the pairs in the cell therefore decides which predicate holds,
        // not their quality.
        if (same != unlocked.end()) unlocked.erase(same);
        unlocked.push_back(predicate);
    }
    return unlocked;
}

const sm_equip_suit* Vo_Equip_Suit::Mo() const { return GameConfigData::Getequip_suitMo(typeId); }

int Vo_Equip_Suit::max() const {
    const sm_equip_suit* suit = Mo();
    return suit ? suit->num : 0;
}

std::string Vo_Equip_Suit::predicateDesc() const {
    const sm_equip_suit* suit = Mo();
    return suit ? sm_predicate::getPredicateDesc(StrParser::number<int>(suit->effect)) : "";
}

// Slots whose uid belongs to no owned piece are left out, so callers need no null check. The
// pointers hold until equip changes.
std::vector<const Ins_Equip*> Info_Store::worn() const {
    std::vector<const Ins_Equip*> pieces;
    for (const auto& [slot, uid] : equipLocation)
        if (const Ins_Equip* piece = equip.find(uid)) pieces.push_back(piece);
    return pieces;
}

// Unlike worn(), this hands out copies, keyed by slot.
OrderedMap<E_EquipPositionNew, Ins_Equip> Info_Store::GetEquipeds() const {
    OrderedMap<E_EquipPositionNew, Ins_Equip> pieces;
    for (const auto& [slot, uid] : equipLocation)
        if (const Ins_Equip* piece = equip.find(uid)) pieces[slot] = *piece;
    return pieces;
}

bool Info_Store::Equip_isEquipped(int uid) const {
    const Ins_Equip* piece = uid ? equip.find(uid) : nullptr;
    // A piece counts as worn only if the slot of its own position holds its uid; being named in
    // another slot is not enough.
    return piece && equipLocation.get(E_EquipPositionNew(piece->posId())) == uid;
}

std::optional<Ins_Equip> Info_Store::ConverItemVoToIns_Equip(const ItemVo& item) const {
    // Compares the uid texts, not the number that is the key in equip.
    for (const auto& [uid, piece] : equip)
        if (piece.uid == item.uid) return piece;
    return {};
}

namespace {

// What pieces are ordered by; each order puts the keys in a sequence of its own.
struct SortedPiece {
    // The row's columns are read once per piece before sorting, so that comparisons need no
    // lookups in the tables.
    const Ins_Equip* piece;
    int position, rarity, suit;

    // All keys ascend, and negated ones put high values first: quality 5, rarity 2, level 10 gives
    // {-5, -2, -10, typeId, 0} for Qual. Sequences with four keys are filled up with a 0, which is
    // the same for all pieces and decides nothing.
    std::array<int, 5> keys(E_EquipSelecType type) const {
        const auto& [level, qual, typeId] = std::tie(piece->level, piece->qual, piece->typeId);
        switch (type) {
        case E_EquipSelecType::Qual:
            return {-qual, -rarity, -level, typeId};
        case E_EquipSelecType::Position:
            return {position, -rarity, -qual, -level, typeId};
        case E_EquipSelecType::TaoZhuang:
            return {suit, -rarity, -qual, typeId};
        case E_EquipSelecType::Level:
            return {-level, -rarity, -qual, typeId};
        }
        return {};
    }
};

}

std::vector<Ins_Equip> Info_Store::GetIns_Equips(E_EquipSelecType type) const {
    // A type outside this range has no keys and would give an unsorted list, so it gets an empty
    // one.
    if (type < E_EquipSelecType::Qual || type > E_EquipSelecType::Level) return {};
    std::vector<SortedPiece> sorted;
    for (const auto& [uid, piece] : equip) {
        const sm_equip* row = piece.Mo();
        // A piece without a row stays in the list, with 0 for all three columns.
        sorted.push_back({&piece, row ? row->position : 0, row ? row->rarity : 0, row ? row->suitId : 0});
    }
    std::ranges::stable_sort(sorted, {}, [type](const SortedPiece& piece) { return piece.keys(type); });
    std::vector<Ins_Equip> pieces;
    for (const SortedPiece& next : sorted) pieces.push_back(*next.piece);
    return pieces;
}

int Info_Store::EquipExtraAtk() const {
    int sum = 0;
    for (const Ins_Equip* piece : worn()) sum += piece->Atk();
    return sum;
}

int Info_Store::EquipExtraHp() const {
    int sum = 0;
    for (const Ins_Equip* piece : worn()) sum += piece->Hp();
    return sum;
}

// Counts worn pieces per suit and then keeps only the complete suits.
std::vector<Vo_Equip_Suit> Info_Store::Equip_Suit_All() const {
    std::vector<Vo_Equip_Suit> suits;
    for (const Ins_Equip* piece : worn()) {
        const sm_equip* row = piece->Mo();
        if (!row || !row->suitId) continue;
        const auto known = std::ranges::find(suits, row->suitId, &Vo_Equip_Suit::typeId);
        if (known == suits.end())
            suits.push_back({row->suitId, 1});
        else if (known->cur < known->max())
            ++known->cur;
    }
    // With a suit of 4, three worn pieces are not enough. A suit without a row has a max of 0 and
    // would pass as complete, hence the separate check for it.
    std::erase_if(suits, [](const Vo_Equip_Suit& suit) { return !suit.Mo() || suit.cur < suit.max(); });
    return suits;
}

Vo_Equip_Suit Info_Store::Equip_Suit(const Ins_Equip& equipItem) const {
    // The owned piece with this uid goes before the one passed in, which serves only if the player
    // has no such piece.
    const Ins_Equip* owned = equip.find(equipItem.uidNumber());
    const sm_equip* row = (owned ? *owned : equipItem).Mo();
    Vo_Equip_Suit suit{row ? row->suitId : 0, 0};
    if (!suit.typeId) return suit;
    for (const Ins_Equip* piece : worn())
        if (const sm_equip* other = piece->Mo(); other && other->suitId == suit.typeId) ++suit.cur;
    // An incomplete suit is returned with its count, such as 2 of 4, where Equip_Suit_All would
    // drop it. A suit without a row ends with 0.
    suit.cur = std::min(suit.cur, suit.max());
    return suit;
}
