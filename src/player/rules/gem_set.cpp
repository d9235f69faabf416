/*
 * Tells which gems a piece of equipment can take, where a gem would go, and which gems can be
 * composed into better ones. The view holds only the player and a uid and looks the piece up at
 * each call, so it follows changes in the store but must not outlive the player. A piece holds at
 * most one gem of each uniqueKey, and most answers rest on that rule. GemComposeInfo is the
 * exception to plain reading: it also writes ComposeGemParas.
 */
#include "player/rules/gem_set.h"

#include "config/rows/equipment.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/texts/str_parser.h"
#include "player/records/player.h"

#include <algorithm>

constexpr int slotCount = 5;

Vo_Equip_GemSet Player::equip_GemSet(int uid) const { return {this, uid}; }

const Ins_Equip* Vo_Equip_GemSet::ins_equip() const { return player->store.equip.find(uid); }

bool Vo_Equip_GemSet::isCanGemSet() const { return ins_equip() && ins_equip()->qual >= firstQualWithGems; }

static const sm_gem_slotposition* slotsOf(const Ins_Equip* piece) {
    // The row depends on the piece's present quality, so composing can change which slots are
    // open.
    return piece ? GameConfigData::Getgem_slotpositionMo(piece->qual) : nullptr;
}

bool Vo_Equip_GemSet::isFull_GemSlot() const {
    const Ins_Equip* piece = ins_equip();
    const sm_gem_slotposition* slots = slotsOf(piece);
    if (!slots) return false;
    for (int slot = 1; slot <= slots->initNum_slot + slots->buyNum_slot; ++slot)
        if (!piece->gemSetSlot.get(slot)) return false;
    return true;
}

bool Vo_Equip_GemSet::gem_isSet(const ItemVo& gem) const { return player->store.isGemSetd(gem); }

std::vector<gemVo> Vo_Equip_GemSet::gems() const {
    const Ins_Equip* piece = ins_equip();
    return piece ? player->store.GetIns_Gems(E_EquipPositionNew(piece->posId())) : std::vector<gemVo>();
}

// The slot that holds a gem with the same kind of attribute; 0 when there is none.
static int slotAlike(const Info_Store& store, const Ins_Equip& piece, const Ins_Gem& gem, int except) {
    // Values below 2 are not looked up as gems. The gem named by except is passed over, so that a
    // gem already set does not count as its own rival; an except of 0 passes over nothing.
    for (const auto& [slot, uid] : piece.gemSetSlot) {
        const Ins_Gem* other = uid >= 2 && uid != except ? store.gemStore.find(uid) : nullptr;
        if (other && slot && other->uniqueKey() == gem.uniqueKey()) return slot;
    }
    return 0;
}

bool Vo_Equip_GemSet::GetFreeGems() const {
    const Ins_Equip* piece = ins_equip();
    if (!piece) return false;
    // One gem of a kind not yet on the piece is enough. Whether a slot is free for it is not asked
    // here.
    return std::ranges::any_of(gems(), [&](const gemVo& stack) {
        return std::ranges::any_of(
            stack.gem, [&](const Ins_Gem& gem) { return !slotAlike(player->store, *piece, gem, 0); });
    });
}

GemTarget Vo_Equip_GemSet::GemSetType(int gemUid) const {
    const Ins_Equip* piece = ins_equip();
    const Ins_Gem* gem = player->store.gemStore.find(gemUid);
    if (!piece || !gem) return {GemTarget::none};
    // This comes before the search for a free slot because a second gem of the same kind may not
    // be added, only exchanged. After it, with 2 initial and 1 bought of the 5 slots, slots 1, 2
    // and 5 are open, while 3 and 4 are not offered even when empty.
    if (const int slot = slotAlike(player->store, *piece, *gem, gemUid)) return {GemTarget::replace, slot};
    // Bought slots are the last ones.
    if (const sm_gem_slotposition* slots = slotsOf(piece))
        for (const auto& [slot, uid] : piece->gemSetSlot)
            if (!uid && (slot <= slots->initNum_slot || slot > slotCount - slots->buyNum_slot))
                return {GemTarget::freeSlot};
    return {GemTarget::none};
}

static void addToGroup(std::vector<gemVo>& groups, const Ins_Gem& gem) {
    auto group =
        std::ranges::find_if(groups, [&](const gemVo& other) { return other.gem[0].uniqueKey() == gem.uniqueKey(); });
    // emplace may move the vector's storage, so the iterator is taken from its result. The new
    // group gets its gem at once, which is why the search above can read gem[0] of every group.
    if (group == groups.end()) group = groups.emplace(groups.end());
    ++group->num;
    group->gem.push_back(gem);
}

// For each recipe ",uid,uid,uid-,type": as many of its gems as make whole new ones, and what they become.
std::vector<gemVo> Vo_Equip_GemSet::GemComposeInfo() {
    std::vector<gemVo> taken;
    std::vector<std::string> paras;
    const Ins_Equip* piece = ins_equip();
    // The candidates below point into this copy, so it has to live, unchanged, until the recipes
    // are done.
    const std::vector<gemVo> stacks = gems();
    for (const auto& [madeQual, recipe] : sm_gem::GetGemConfInfo(piece ? piece->posId() : 0)) {
        // The recipe text holds position, quality and count in that order: "3_2_4" asks for four
        // gems of quality 2 for position 3.
        const auto [position, qual, count] = Deconstruct<3>(StrParser::Parser(recipe->synthesis).UnderScore_int());
        std::vector<const Ins_Gem*> candidates;
        for (const gemVo& stack : stacks)
            for (const Ins_Gem& gem : stack.gem)
                if (!gem.isUnlock && gem.qual() == qual && gem.position() == position) candidates.push_back(&gem);
        // The test for a count below 1 also guards the division in the next line.
        if (count < 1 || int(candidates.size()) < count) continue;
        // Rounds down to whole sets: 7 candidates at 3 for each new gem leave 6, and the loop
        // below then adds the recipe's typeId twice.
        candidates.resize(candidates.size() / std::size_t(count) * std::size_t(count));

        std::vector<gemVo> groups;
        std::string uids, made;
        for (std::size_t i = 0; i < candidates.size(); ++i) {
            if (candidates[i]->isShowToCompose == 1) {
                addToGroup(groups, *candidates[i]);
                uids += "," + candidates[i]->uid;
            }
            if ((i + 1) % std::size_t(count) == 0) made += "," + std::to_string(recipe->typeId);
        }
        paras.push_back(uids + "-" + made);
        std::ranges::move(groups, std::back_inserter(taken));
    }
    // Replaced at every call, and emptied when no recipe can be met. Read it from the same view
    // object after this method has run.
    ComposeGemParas = Implode(paras, ";");
    // Best quality first; the stable sort keeps groups of equal quality in the order of their
    // recipes.
    std::ranges::stable_sort(taken, std::greater(), [](const gemVo& group) { return group.gem[0].qual(); });
    return taken;
}
