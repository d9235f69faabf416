// The commands of equipment: wearing, levels, composing, and giving back.

#include "config/rows/equipment.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/rules/equip_views.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

static Ins_Equip& pieceOf(Player& player, int uid) {
    Ins_Equip* piece = player.store.equip.find(uid);
    require(piece, ErrCode::user_store_NoEquip);
    return *piece;
}

// Slots that are for sale are closed by a 1.
void openGemSlots(Ins_Equip& piece) {
    const sm_gem_slotposition* slots = GameConfigData::Getgem_slotpositionMo(piece.qual);
    if (!slots) return;
    for (int slot = 1; slot <= slots->initNum_slot + slots->buyNum_slot; ++slot)
        if (!piece.gemSetSlot.contains(slot)) piece.gemSetSlot[slot] = slot > slots->initNum_slot;
}

static void levelUp(PlayerRecord& record, Ins_Equip& piece) {
    const Vo_Equip_levelUpGrade next(piece, record.player);
    require(piece.level < next.maxLevel() && next.levelupmaterialMo(), ErrCode::ope_err);
    pay(record, {int(EnumItemType::Gold), next.need_Gold()});
    pay(record, next.need_ItemVo());
    ++piece.level;
    count(record, Counted::Levels);
}

static Answer upgrade(Call& call) {
    levelUp(call.record, pieceOf(call.player, call.arg(0)));
    return {{"store", "gold", "task"}};
}

static Answer upgradeToMost(Call& call) {
    Ins_Equip& piece = pieceOf(call.player, call.arg(0));
    do levelUp(call.record, piece);
    while (Vo_Equip_levelUpGrade(piece, call.player).isCanLevelUp());
    return {{"store", "gold", "task"}};
}

static Answer wear(Call& call) {
    const Ins_Equip& piece = pieceOf(call.player, call.arg(0));
    call.player.store.equipLocation[E_EquipPositionNew(piece.posId())] = call.arg(0);
    return {{"privateState"}};
}

static Answer takeOff(Call& call) {
    const Ins_Equip& piece = pieceOf(call.player, call.arg(0));
    call.player.store.equipLocation.erase(E_EquipPositionNew(piece.posId()));
    return {};
}

static Answer clearNewMark(Call& call) {
    const bool onlyOne = call.arg(0) == 1;
    for (auto& [uid, piece] : call.player.store.equip)
        if (!onlyOne || uid == call.arg(1)) piece.isNew = 0;
    return {};
}

static void refundLevels(PlayerRecord& record, const Ins_Equip& piece) {
    const Vo_Equip_DownGrading back = Player::Equip_DownGrading_Vo(piece, E_DownGradingType::DownGrading_Level);
    grant(record, {back.gold, back.tuzhiItem});
}

// What went into the levels of a piece that is taken in comes back.
static void compose(PlayerRecord& record, int uid, const std::vector<int>& pieces, int materials) {
    Info_Store& store = record.player.store;
    Ins_Equip& piece = pieceOf(record.player, uid);
    const auto composed = Vo_Equip_Compose::Equip_NewCompose(piece);
    const auto usable = store.equip_composeMaterial(piece, 0);
    require(composed && int(pieces.size()) + materials == Vo_Equip_Compose::composeCostNum(piece), ErrCode::ope_err);
    for (const int other : pieces)
        require(std::ranges::count(pieces, other) == 1 &&
                std::ranges::any_of(usable, [&](const Ins_Equip& one) { return one.uidNumber() == other; }),
            ErrCode::ope_err);
    if (materials) {
        const int material = store.GetEquip_ComposeMaterial_TypeId(uid);
        require(material, ErrCode::ope_err);
        pay(record, {material, materials});
    }
    piece.typeId = composed->typeId;
    piece.qual = composed->qual;
    openGemSlots(piece);
    for (const int other : pieces) {
        refundLevels(record, *store.equip.find(other));
        store.equip.erase(other);
    }
    count(record, Counted::Qualities);
}

static Answer composed(const std::vector<int>& uids) {
    return {{"store", "gold", "task"}, JsonObject{{"composeEquip", toJson(uids)}}};
}

static Answer composeOne(Call& call) {
    const int uid = call.arg(0);
    const auto pieces = StrParser::Explode<int>(call.arg<std::string>(1), ',');
    const auto materials = StrParser::Explode<int>(call.arg<std::string>(2), ',');
    const int own = call.player.store.GetEquip_ComposeMaterial_TypeId(uid);
    for (const int type : materials) require(type == own, ErrCode::ope_err);
    compose(call.record, uid, pieces, int(materials.size()));
    return composed({uid});
}

static Answer composeAll(Call& call) {
    Info_Store& store = call.player.store;
    std::vector<int> raised;
    while (const int uid = call.player.equip_compose().next_Onekey()) {
        const Ins_Equip& piece = *store.equip.find(uid);
        const int needed = Vo_Equip_Compose::composeCostNum(piece);
        std::vector<int> pieces;
        for (const Ins_Equip& one : store.equip_composeMaterial(piece, needed))
            if (!one.isComposeMaterial() && int(pieces.size()) < needed) pieces.push_back(one.uidNumber());
        compose(call.record, uid, pieces, needed - int(pieces.size()));
        std::erase(raised, uid);
        raised.push_back(uid);
    }
    std::erase_if(raised, [&](int uid) { return !store.equip.contains(uid); });
    return composed(raised);
}

static Answer giveBackLevels(Call& call) {
    Ins_Equip& piece = pieceOf(call.player, call.arg(0));
    require(piece.level > 1, ErrCode::ope_err);
    refundLevels(call.record, piece);
    piece.level = 1;
    return {{"store", "gold"}};
}

static Answer giveBackQuality(Call& call) {
    Ins_Equip& piece = pieceOf(call.player, call.arg(0));
    const Vo_Equip_DownGrading back = Player::Equip_DownGrading_Vo(piece, E_DownGradingType::DownGrading_Qual);
    require(!back.isNotDownGrading && back.equip.qual, ErrCode::ope_err);
    refundLevels(call.record, piece);
    if (back.composeMaterial) grant(call.record, {*back.composeMaterial});
    piece.level = 1;
    piece.qual = back.equip.qual;
    return {{"store", "gold"}};
}

void addEquipmentCommands(Commands& commands) {
    commands[CmdCode::store_equipUpgrade] = upgrade;
    commands[CmdCode::store_equipUpgrade_MaxLv] = upgradeToMost;
    commands[CmdCode::store_equip_removeNewEquipTip] = clearNewMark;
    commands[CmdCode::store_equiped] = wear;
    commands[CmdCode::store_remove_equip] = takeOff;
    commands[CmdCode::store_equip_compose] = composeOne;
    commands[CmdCode::store_equip_OnekeyCompose] = composeAll;
    commands[CmdCode::store_equip_downGradingLevel] = giveBackLevels;
    commands[CmdCode::store_equip_downGradingQual] = giveBackQuality;
}

}
