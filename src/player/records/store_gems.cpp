// What follows from the gems that a player owns.

#include "player/records/info_store.h"

#include "config/rows/buffs.h"
#include "config/rows/equipment.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "core/texts/str_parser.h"

#include <algorithm>
#include <unordered_set>

const sm_gem* Ins_Gem::Mo() const { return GameConfigData::GetgemMo(typeId); }
const sm_predicate* Ins_Gem::predicateMo() const { return GameConfigData::GetpredicateMo(predicateId); }

int Ins_Gem::qual() const {
    const sm_gem* row = Mo();
    return row ? row->qual : 0;
}

int Ins_Gem::position() const {
    const sm_gem* row = Mo();
    return row ? row->position : 0;
}

std::string qualNameAt(std::string_view names, int qual) {
    const auto entries = StrParser::Split(names, ';');
    // Qualities count from 1, so quality 3 takes the third entry. Quality 0 turns into a huge
    // place, fails the range check below and gives an empty name.
    const std::size_t place = std::size_t(qual - 1);
    const std::string_view entry = place < entries.size() ? entries[place] : "";
    // When there is no colon, find gives npos, and adding 1 wraps to 0, so the whole entry is the
    // name.
    return std::string(entry.substr(entry.find(':') + 1));
}

// "武器•史诗宝石"
std::string Ins_Gem::name() const {
    const sm_equip_position* slot = GameConfigData::Getequip_positionMo(position());
    const std::string quality = qualNameAt(GameConfigData::Ins().globalsettings().GemQualName, qual());
    // A position without a row only leaves the first part empty; the quality is still named.
    return (slot ? slot->name : "") + "•" + quality + "宝石";
}

std::string Ins_Gem::icon() const { return "Gem_" + std::to_string(qual()) + "_Icon"; }

std::string Ins_Gem::predicateDesc() const {
    const sm_predicate* attribute = predicateMo();
    return attribute ? attribute->GetPredicageDesc() : "";
}

std::string Ins_Gem::uniqueKey() const {
    const sm_predicate* attribute = predicateMo();
    return attribute ? attribute->uniqueKey : "";
}

// Describes the predicates for gems that share this gem's quality and allow its position, leaving
// out the one it has.
std::vector<std::string> Ins_Gem::predicateList() const {
    std::vector<std::string> descriptions;
    for (const sm_predicate& other : GameConfigData::Ins().Predicate())
        if (other.attachTarget == "gem" && other.qual == qual() && other.id != predicateId &&
            std::ranges::count(other.AllowedPositions(), position()))
            descriptions.push_back(other.GetPredicageDesc());
    return descriptions;
}

// The uniqueKey is compared and not the predicateId, so two predicates with the same key still
// stack. Gems without a predicate have an empty key and stack with others of their type.
static bool areAlike(const Ins_Gem& a, const Ins_Gem& b) {
    return a.typeId == b.typeId && a.uniqueKey() == b.uniqueKey();
}

std::vector<gemVo> Info_Store::Gems_Stacking(const OrderedMap<int, Ins_Gem>& dic) {
    std::vector<gemVo> stacks;
    for (const auto& [uid, gem] : dic) {
        // The first gem speaks for its stack. It is there because a new stack gets its gem in the
        // same round.
        auto stack =
            std::ranges::find_if(stacks, [&gem = gem](const gemVo& other) { return areAlike(other.gem[0], gem); });
        // Adding a stack can move the others in memory, so the iterator is taken anew from
        // emplace.
        if (stack == stacks.end()) stack = stacks.emplace(stacks.end());
        ++stack->num;
        stack->gem.push_back(gem);
    }
    return stacks;
}

// Gives one item per gem, not per stack: stacking only brings like gems next to each other. Gems
// that sit in slots are included.
std::vector<ItemVo> Info_Store::GetGems_Store() const {
    std::vector<ItemVo> items;
    for (const gemVo& stack : Gems_Stacking(gemStore))
        for (const Ins_Gem& gem : stack.gem) {
            ItemVo& item = items.emplace_back(gem.typeId, 1);
            item.uid = gem.uid;
            item._desc = gem.predicateDesc();
            item.isNew = gem.isNew == 1;
        }
    return items;
}

// Goes through the slots of all owned pieces, worn or not. The set is built once per question, so
// that checking each gem is a quick lookup.
static std::unordered_set<int> gemsInSlots(const Info_Store& store) {
    std::unordered_set<int> uids;
    for (const auto& [piece, owned] : store.equip)
        for (const auto& [slot, gem] : owned.gemSetSlot) uids.insert(gem);
    return uids;
}

std::vector<gemVo> Info_Store::GetIns_Gems(E_EquipPositionNew type) const {
    const std::unordered_set<int> taken = gemsInSlots(*this);
    OrderedMap<int, Ins_Gem> free;
    // Only gems of exactly this position that sit in no slot are stacked.
    for (const auto& [uid, gem] : gemStore)
        if (gem.position() == int(type) && !taken.contains(uid)) free[uid] = gem;
    std::vector<gemVo> stacks = Gems_Stacking(free);
    // The best quality comes first, and equal stacks keep the order in which they arose. All gems
    // in a stack share a type, so the first one gives the quality of the whole.
    std::ranges::stable_sort(stacks, std::greater(), [](const gemVo& stack) { return stack.gem[0].qual(); });
    return stacks;
}

// Collects the slots anew at each call; a loop over many gems should keep one set, as GetIns_Gems
// does.
bool Info_Store::isGemSetd(const ItemVo& gem) const { return gemsInSlots(*this).contains(gem.uidNumber()); }

// A uid that is not in the store changes nothing.
void Info_Store::RemoveNewGemTip(int uid) {
    if (Ins_Gem* gem = gemStore.find(uid)) gem->isNew = 0;
}

std::optional<ItemVo> Info_Store::xiLianStone(int qual) {
    const TextCell& costs = GameConfigData::Ins().globalsettings().XILianGemlNeedXILianStone;
    for (const std::string_view entry : StrParser::Split(costs, ';')) {
        const auto parts = StrParser::Split(entry, ':');
        // Entries read "quality:cost". One that does not split into exactly two parts is passed
        // over, so a cost cannot contain a colon itself.
        if (parts.size() != 2 || StrParser::TryParse<int>(parts[0]) != qual) continue;
        const std::vector<ItemVo> cost = ItemVo::ParsItemContentStr(parts[1]);
        // The first entry with the quality decides, even if its cost is empty, and only the first
        // item of a cost is used.
        return cost.empty() ? std::nullopt : std::optional(cost[0]);
    }
    return {};
}
