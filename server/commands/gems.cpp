// The commands of gems: slots, setting, composing and washing.

#include "config/rows/equipment.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/texts/str_parser.h"
#include "player/rules/gem_set.h"
#include "server/belongings.h"
#include "server/progress.h"

namespace StandIn {

static Ins_Gem& gemOf(Player& player, int uid) {
    Ins_Gem* gem = player.store.gemStore.find(uid);
    require(gem, ErrCode::user_store_NotExistGem);
    return *gem;
}

// A gem takes the place of one with the same kind of attribute, or a free slot, or the slot that the player names.
static Answer set(Call& call) {
    Player& player = call.player;
    const int pieceUid = call.arg(0), gemUid = call.arg(1), wishedSlot = call.arg(3);
    const Ins_Gem& gem = gemOf(player, gemUid);
    Ins_Equip* piece = player.store.equip.find(pieceUid);
    require(piece, ErrCode::user_store_NoEquip);
    const Vo_Equip_GemSet panel{&player, pieceUid};
    require(panel.isCanGemSet() && gem.position() == piece->posId() && !panel.gem_isSet(gem),
        ErrCode::user_store_GemCanotSet);

    const GemTarget target = panel.GemSetType(gemUid);
    int slot = target.slot;
    if (target.kind != GemTarget::replace && piece->gemSetSlot.get(wishedSlot) >= 2) slot = wishedSlot;
    for (const auto& [free, uid] : piece->gemSetSlot)
        if (!slot && !uid) slot = free;
    require(slot, ErrCode::user_store_NoExistGemReplace);
    piece->gemSetSlot[slot] = gemUid;
    count(call.record, Counted::GemsSet);
    return {{"store", "task"}};
}

static Answer remove(Call& call) {
    gemOf(call.player, call.arg(0));
    for (auto& [uid, piece] : call.player.store.equip)
        for (auto& [slot, gem] : piece.gemSetSlot)
            if (gem == call.arg(0)) gem = 0;
    return {{"store"}};
}

// One recipe is ",uid,uid,uid-,type": gems, and what each group of them becomes.
static void composeGems(PlayerRecord& record, std::string_view recipe, std::vector<int>& made) {
    Info_Store& store = record.player.store;
    const auto sides = StrParser::Split(recipe, '-');
    require(sides.size() == 2, ErrCode::paras_err);
    const auto uids = StrParser::Explode<int>(sides[0], ','), types = StrParser::Explode<int>(sides[1], ',');
    const sm_gem* result = types.empty() ? nullptr : GameConfigData::GetgemMo(types[0]);
    require(result && !result->synthesis.empty(), ErrCode::user_store_GemCanotCompose);
    const auto [position, qual, number] = Deconstruct<3>(StrParser::Parser(result->synthesis).UnderScore_int());
    require(uids.size() == types.size() * std::size_t(number), ErrCode::user_store_GemCanotCompose);
    for (const int uid : uids) {
        const Ins_Gem& gem = gemOf(record.player, uid);
        require(gem.qual() == qual && gem.position() == position && !gem.isUnlock && !store.isGemSetd(gem),
            ErrCode::user_store_GemCanotCompose);
        store.gemStore.erase(uid);
    }
    for (const int type : types) {
        require(type == result->typeId, ErrCode::user_store_GemCanotCompose);
        for (const std::string& uid : grant(record, {{type, 1}}).reward_Gem) made.push_back(StrParser::Parse<int>(uid));
    }
}

static Answer compose(Call& call) {
    std::vector<int> made;
    const auto recipes = call.arg<std::string>(0);
    for (const std::string_view recipe : StrParser::Split(recipes, ';')) composeGems(call.record, recipe, made);
    return {{"store", "task"}, JsonObject{{"composeGemIds", toJson(made)}}};
}

// A gem that is locked is safe from composing.
static Answer lock(Call& call) {
    Ins_Gem& gem = gemOf(call.player, call.arg(0));
    gem.isUnlock = !gem.isUnlock;
    return {{"store"}};
}

static Answer clearNewGemMark(Call& call) {
    gemOf(call.player, call.arg(0)).isNew = 0;
    return {};
}

static Answer wash(Call& call) {
    Ins_Gem& gem = gemOf(call.player, call.arg(0));
    const auto cost = Info_Store::xiLianStone(gem.qual());
    require(gem.isOpenXilian() && cost, ErrCode::ope_err);
    require(call.player.store.GetItemNum(cost->typeId) >= cost->count, ErrCode::user_store_XilianStoneNoEnough);
    pay(call.record, *cost);
    gem.predicateId = rollPredicate(gem.typeId, gem.predicateId);
    return {{},
        JsonObject{{"xilianStone", call.player.store.GetItemNum(cost->typeId)}, {"xilianStoneId", cost->typeId},
            {"predicateId", gem.predicateId}}};
}

static Answer buySlot(Call& call) {
    Ins_Equip* piece = call.player.store.equip.find(call.arg(0));
    require(piece, ErrCode::user_store_NoEquip);
    const sm_gem_slotposition* slots = GameConfigData::Getgem_slotpositionMo(piece->qual);
    int* slot = piece->gemSetSlot.find(call.arg(1));
    require(slots && slot && *slot == 1, ErrCode::ope_err);
    for (const ItemVo& price : ItemVo::ParsItemContentStr(slots->cost)) pay(call.record, price);
    *slot = 0;
    return {{"store", "cash"}};
}

// Answered with a bare number: the stamina that is left.
static Answer spendStamina(Call& call) {
    require(call.arg(0) > 0, ErrCode::paras_err);
    pay(call.record, {int(EnumItemType::Tili), call.arg(0)});
    return {{}, call.player.baseInfo.tili};
}

void addGemCommands(Commands& commands) {
    commands[CmdCode::store_gemSet] = set;
    commands[CmdCode::store_gemRemove] = remove;
    commands[CmdCode::store_gemCompose] = compose;
    commands[CmdCode::store_comsumeTili] = spendStamina;
    commands[CmdCode::store_gemLockState] = lock;
    commands[CmdCode::store_equip_removeNewGemTip] = clearNewGemMark;
    commands[CmdCode::store_gemXiLian] = wash;
    commands[CmdCode::store_equip_gemSlotBuy] = buySlot;
}

}
