/*
 * Sends the player's actions on equipment, gems and magic treasures to the server and brings the
 * local player record into line with the replies. Most requests go through change, which takes the
 * new store, applies a small patch for money or tasks, calls the caller back and then announces a
 * change of fight power. Requests with another kind of reply, or with a result to hand over, use
 * Post directly and keep the same order. Where a reply carries no store, the handler makes the
 * change itself.
 */
#include "services/growth/store_proxy.h"

#include "config/rows/buffs.h"
#include "core/events/event_manager.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

#include <algorithm>

using Reason = E_FightPowerChangeReason;

// Gold and cash are new totals and start at 0, so the patches that copy them belong only to
// commands whose reply carries them.
struct StoreProxy::Store_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::optional<Info_Task> task;
    std::vector<int> composeEquip;

    FIELDS(gold, cash, store, task, composeEquip)
};

namespace {

struct GemCompose_ret {
    std::vector<int> composeGemIds;
    std::optional<Info_Store> store;
    std::optional<Info_Task> task;

    FIELDS(composeGemIds, store, task)
};

struct xilian_ret {
    int xilianStone = 0, xilianStoneId = 0, predicateId = 0;

    FIELDS(xilianStone, xilianStoneId, predicateId)
};

struct Equiped_ret {
    std::optional<Info_PrivateState> privateState;
    FIELDS(privateState)
};

}

// A reference to the live record, so handlers that write through it change the player's own data.
static Info_Store& store() { return player().store; }

static void fire(Reason reason) { EventManager::Fire(&StoreProxy::Instance(), ChangeFightPowerEvent(reason)); }

void StoreProxy::change(
    int cmd, JsonList args, void (*patch)(const Store_ret& ret), Callback<> done, E_FightPowerChangeReason reason) {
    // The lambda has the name of the free function, hence the :: in the call inside it. It holds
    // copies of its arguments, so it does not depend on this call's locals.
    const auto take = [=](const Store_ret& ret) {
        ::take(store(), ret.store);
        // A null patch is for replies from which only the store is used.
        if (patch) patch(ret);
        done();
        if (reason != Reason::None) fire(reason);
    };
    Post<Store_ret>(cmd, std::move(args), take);
}

// What a reply changes beside the store.
static constexpr auto task = [](const auto& ret) { take(player().task, ret.task); };
// These helpers take any reply type: change receives them as plain function pointers, and other
// handlers call them directly with their own reply.
static constexpr auto gold = [](const auto& ret) { player().baseInfo.gold = ret.gold; };
static constexpr auto cash = [](const auto& ret) { player().baseInfo.cash = ret.cash; };
static constexpr auto goldAndTask = [](const auto& ret) {
    gold(ret);
    task(ret);
};

void StoreProxy::Equiped(int uid, Callback<> done) const {
    Post<Equiped_ret>(CmdCode::store_equiped, {uid}, [=](const Equiped_ret& ret) {
        // The slot comes from the piece itself, and the assignment pushes out whatever was worn
        // there. A uid that is not in the store changes no slot, but the callback and the event
        // still follow.
        if (const Ins_Equip* piece = store().equip.find(uid))
            store().equipLocation[E_EquipPositionNew(piece->posId())] = uid;
        take(player().privateState, ret.privateState);
        done();
        fire(Reason::Equip_equiped);
    });
}

void StoreProxy::RemoveEquiped(int uid, Callback<> done) const {
    Post<Ret_null>(CmdCode::store_remove_equip, {uid}, [=](const Ret_null&) {
        // The slot is cleared by position without a look at its occupant, so uid has to be the
        // piece that is worn there.
        if (const Ins_Equip* piece = store().equip.find(uid))
            store().equipLocation.erase(E_EquipPositionNew(piece->posId()));
        done();
        fire(Reason::Equip_remove_equip);
    });
}

void StoreProxy::EquipLevelUpgrade(int uid, Callback<> done) const {
    change(CmdCode::store_equipUpgrade, {uid}, goldAndTask, std::move(done), Reason::Equip_Upgrade);
}

// The command alone tells this from a single upgrade; the reply is handled in the same way and
// gives the same reason.
void StoreProxy::EquipLevelUpgrade_MaxLevel(int uid, Callback<> done) const {
    change(CmdCode::store_equipUpgrade_MaxLv, {uid}, goldAndTask, std::move(done), Reason::Equip_Upgrade);
}

void StoreProxy::Equip_Compose(
    int uid, const std::string& equipUids_cost, const std::string& composeMaterial_typeIds, Callback<> done) const {
    change(CmdCode::store_equip_compose, {uid, equipUids_cost, composeMaterial_typeIds}, goldAndTask, std::move(done),
        Reason::Equip_compose);
}

// The owned ones of these, in the order of the reply.
template<class Piece>
static std::vector<Piece> pieces(const OrderedMap<int, Piece>& owned, const std::vector<int>& uids) {
    // Copies are returned, so the list stays valid when the store changes later. Unknown uids are
    // skipped: 7, 9, 4 without an owned 9 gives 7, 4. Take the reply's store first, or new pieces
    // will not be found.
    std::vector<Piece> found;
    for (const int uid : uids)
        if (const Piece* piece = owned.find(uid)) found.push_back(*piece);
    return found;
}

void StoreProxy::Equip_OnekeyCompose(Callback<const std::vector<Ins_Equip>&> done) const {
    Post<Store_ret>(CmdCode::store_equip_OnekeyCompose, {}, [=](const Store_ret& ret) {
        take(store(), ret.store);
        goldAndTask(ret);
        std::vector<Ins_Equip> composed = pieces(store().equip, ret.composeEquip);
        // Higher quality comes first, and equal ones keep the order of the reply: qualities 2, 4,
        // 2 become 4, 2, 2.
        std::ranges::stable_sort(composed, std::greater(), &Ins_Equip::qual);
        done(composed);
        fire(Reason::Equip_compose);
    });
}

// Only gold is patched here and in the next method; the task record is left as it is.
void StoreProxy::Equip_DownGradingLevel(int equipUid, Callback<> done) const {
    change(CmdCode::store_equip_downGradingLevel, {equipUid}, gold, std::move(done), Reason::Equip_downGradingLevel);
}

void StoreProxy::Equip_DownGradingQual(int equipUid, Callback<> done) const {
    change(CmdCode::store_equip_downGradingQual, {equipUid}, gold, std::move(done), Reason::Equip_downGradingQual);
}

void StoreProxy::RemoveNewEquipTip(int type, int uid, Callback<> done) const {
    Post<Ret_null>(CmdCode::store_equip_removeNewEquipTip, {type, uid}, [=](const Ret_null&) {
        // The reply is empty, so the marks are cleared here. With type 1 only the piece with this
        // uid loses its mark; with any other type uid is ignored.
        for (auto& [own, piece] : store().equip)
            if (type != 1 || own == uid) piece.isNew = 0;
        done();
    });
}

void StoreProxy::Equip_GemSet(int equipUid, int equipGemUid, int type, int replaceSlotId, Callback<> done) const {
    change(CmdCode::store_gemSet, {equipUid, equipGemUid, type, replaceSlotId}, task, std::move(done), Reason::Gem_Set);
}

void StoreProxy::Equip_RemoveGem(int uid, Callback<> done) const {
    change(CmdCode::store_gemRemove, {uid}, nullptr, std::move(done), Reason::Gem_Remove);
}

// No reason is passed, so buying a slot fires no fight power event.
void StoreProxy::Gem_BuySlot(int equipUid, int slotId, Callback<> done) const {
    change(CmdCode::store_equip_gemSlotBuy, {equipUid, slotId}, cash, std::move(done));
}

void StoreProxy::gemCompose(const std::string& gemStr, Callback<const std::vector<Ins_Gem>&> done) const {
    Post<GemCompose_ret>(CmdCode::store_gemCompose, {gemStr}, [=](const GemCompose_ret& ret) {
        take(store(), ret.store);
        task(ret);
        // The ids in the reply are looked up as uids in the gem store, which has to be the new one
        // by now.
        done(pieces(store().gemStore, ret.composeGemIds));
        fire(Reason::Gem_Compose);
    });
}

void StoreProxy::gemLockState(int uid, Callback<const Ins_Gem&> done) const {
    // Wrapped so that the caller gets the gem as it stands in the new store. If the gem is not
    // there, done is not called at all.
    change(CmdCode::store_gemLockState, {uid}, nullptr, [=] {
        if (const Ins_Gem* gem = store().gemStore.find(uid)) done(*gem);
    });
}

// Only the gem's attribute and the stones change, so no store comes back.
void StoreProxy::GemXiLian(int uid, Callback<const std::string&> done) const {
    Post<xilian_ret>(CmdCode::store_gemXiLian, {uid}, [=](const xilian_ret& ret) {
        if (Ins_Gem* gem = store().gemStore.find(uid)) gem->predicateId = ret.predicateId;
        // The reply gives the stones that are left, not those spent. A stack of 5 that comes back
        // as 4 is overwritten, and one that comes back as 0 is removed by the next step, so no
        // empty stack stays behind.
        if (int* stones = store().items.find(ret.xilianStoneId)) *stones = ret.xilianStone;
        if (!ret.xilianStone) store().items.erase(ret.xilianStoneId);
        // The text is made from the reply and not from the gem, so it does not depend on the gem
        // having been found.
        done(sm_predicate::getPredicateDesc(ret.predicateId));
        fire(Reason::Gem_XiLian);
    });
}

void StoreProxy::NewGemTip(int uid, Callback<> done) const {
    Post<Ret_null>(CmdCode::store_equip_removeNewGemTip, {uid}, [=](const Ret_null&) {
        store().RemoveNewGemTip(uid);
        done();
    });
}

// Treasure slots change only through the store in the reply. None of the three treasure requests
// gives a reason, so no fight power event follows.
void StoreProxy::FaBao_Equip(Enum_FaBaoCategory category, int index, int fabao_type, Callback<> done) const {
    change(CmdCode::store_fabao_equip, {category, index, fabao_type}, nullptr, std::move(done));
}

void StoreProxy::FaBao_Remove(Enum_FaBaoCategory category, int index, Callback<> done) const {
    change(CmdCode::store_fabao_remove, {category, index}, nullptr, std::move(done));
}

void StoreProxy::FaBao_Replace(Enum_FaBaoCategory category, int index, int fabao_type, Callback<> done) const {
    change(CmdCode::store_fabao_replace, {category, index, fabao_type}, nullptr, std::move(done));
}

void StoreProxy::ComsumeTili(int amt, Callback<int> done) const {
    // Nothing in the player's record is changed here; the number from the reply goes to the
    // callback alone.
    Post<int>(CmdCode::store_comsumeTili, {amt}, [=](int left) { done(left); });
}

std::vector<ItemVo> StoreProxy::GetAllItems() { return store().GetAllItems(); }

std::vector<ItemVo> StoreProxy::GetItems_Item() {
    std::vector<ItemVo> items = GetAllItems();
    // Filters the list that GetAllItems returned, so the store itself loses nothing.
    std::erase_if(items, [](const ItemVo& item) {
        return item.ItemType() != EnumItemType::YaoShi && item.ItemType() != EnumItemType::Tuzhi;
    });
    return items;
}
