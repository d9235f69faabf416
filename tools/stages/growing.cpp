/*
 * Makes the player stronger between fights by sending the requests that the proxies offer. Most of
 * the work is cut into steps: a step looks at the player's present state, sends at most one
 * request and tells whether it did. repeat waits for the answer before it asks the step again, so
 * each choice rests on what the last one changed.
 */
#include "stages/growing.h"

#include "config/rows/settings.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/collections.h"
#include "engine/app/driver.h"
#include "player/proxies/task_proxy.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/equip_views.h"
#include "player/views/task_views.h"
#include "services/fights/fight_proxy.h"
#include "services/growth/store_proxy.h"
#include "services/mail/mail_proxy.h"
#include "services/shop/shop_proxy.h"

#include <algorithm>
#include <functional>

namespace Stages {

static const Player& player() { return UserProxy::player; }

// Driven time stands still while a request is under way.
void awaitAnswers() { Driver::pass(0.1); }

// Does a step again and again, each after the answer to the one before, until it finds nothing more to do.
static void repeat(const std::function<bool()>& step) {
    // A refused request leaves the state as it was, and the step would offer it for ever; the
    // 501st request in a row counts as such a case.
    constexpr int mostSteps = 500;
    for (int steps = 0; step(); awaitAnswers())
        if (++steps > mostSteps) Driver::fail("the servers refuse what the client offers");
}

// One reward a call. Returning at once also means that no loop goes on over tasks which the answer
// may change.
static bool takeReward() {
    if (UserProxy::isGateRewardRed_Main()) return FightProxy::Instance().AllGateBoxReceive(), true;
    for (const auto& [uid, task] : player().task.activeTaskInfo)
        if (task.isFinish()) return TaskProc::Instance().ActiveTaskRewardSettle(uid), true;
    for (const auto type : {Enum_ActiveType::happy_Day7, Enum_ActiveType::DailyTask, Enum_ActiveType::WeekTask})
        if (ActiveBoxUI{type}.isExistUnawardedBox()) return TaskProc::Instance().TaskBoxReceived(type), true;
    return false;
}

// This is no step for repeat: the list has to be fetched first, and a single request then draws
// all the mail.
static void takeMail() {
    MailProxy::Instance().QueryMyMails([](const std::vector<MailVo>& mails) {
        if (std::ranges::any_of(mails, [](const MailVo& mail) { return mail.IsRewardEmail() && !mail.isDrawed(); }))
            MailProxy::Instance().DrawAllMails();
    });
    awaitAnswers();
}

// What is free, then with keys; yuanbao go into the best box.
static bool openBox() {
    const std::vector<ShopUIData_GemBox> boxes = ShopUIData().EquipShopBoxList();
    for (const ShopUIData_GemBox& box : boxes) {
        const bool isFree = !box.lastFreeReceiveTs();
        // The address tells the last box in the list, so `box` must be a reference into `boxes`.
        // With 300 yuanbao and a price of 280 it is opened once; the 20 left do not pay for
        // another.
        const bool isBought = &box == &boxes.back() && player().baseInfo.cash >= box.cost_one();
        if (!isFree && !isBought && box.yaoshiNum_self().count < 1) continue;
        ShopProxy::Instance().BuyGift(EnumShopGift::EquipBox_Shop, box.typeId, isFree ? 0 : 1);
        return true;
    }
    return false;
}

// What is worn comes first.
static bool compose() {
    const Info_Store& store = player().store;
    const std::vector<Ins_Equip> pieces = store.GetIns_Equips_Compose();
    // The first piece alone is looked at; when it cannot be composed, the step is done.
    if (pieces.empty() || !store.isCanCompose(pieces[0])) return false;
    const Ins_Equip& piece = pieces[0];
    const int needed = Vo_Equip_Compose::composeCostNum(piece);
    std::vector<std::string> uids;
    for (const Ins_Equip& other : store.equip_composeMaterial(piece, needed)) uids.push_back(other.uid);
    // Real pieces are used first and the general material fills the gap: if 3 are needed and 1 is
    // found, its type id is listed twice. There must not be more pieces than needed, as the
    // subtraction is unsigned.
    const std::vector materials(
        std::size_t(needed) - uids.size(), std::to_string(store.GetEquip_ComposeMaterial_TypeId(piece.uidNumber())));
    StoreProxy::Instance().Equip_Compose(piece.uidNumber(), Implode(uids, ","), Implode(materials, ","));
    return true;
}

// The piece that is replaced gives its levels back first.
static bool wear() {
    const auto worn = player().store.GetEquipeds();
    for (const auto& [uid, piece] : player().store.equip) {
        const Ins_Equip* old = worn.find(E_EquipPositionNew(piece.posId()));
        // Equal quality stays on, otherwise two like pieces would take turns for ever. An empty
        // position takes any piece.
        if (old && old->qual >= piece.qual) continue;
        // Replacing a piece of level 8 takes two calls: the first sends it down, and the next,
        // finding it at level 1, puts on the better one.
        if (old && old->level > 1)
            StoreProxy::Instance().Equip_DownGradingLevel(old->uidNumber());
        else
            StoreProxy::Instance().Equiped(uid);
        return true;
    }
    return false;
}

static bool evolve() {
    if (!UserProxy::isUnlock_FunType(E_FunUnlockType::Qiling)) return false;
    for (const EvolveUI& step : FightProxy::GetEvolveUIs()) {
        // The first argument tells the way of unlocking, 1 for gold and 2 for an item, and each
        // has its own kind of id.
        if (step.isExistGoldUnlockButton && step.redMark)
            return FightProxy::Instance().EvolveUnlock(1, step.typeId), true;
        if (step.isExistItemUnlockButton && step.redMark_specifcEvolve)
            return FightProxy::Instance().EvolveUnlock(2, step.specifcEvolveId()), true;
    }
    return false;
}

// The lowest piece has the cheapest level.
static bool raiseLevel() {
    // Pieces that cannot be raised now are passed over. As the choice is made anew after each
    // request, the levels stay close together.
    const Ins_Equip* lowest = nullptr;
    for (const Ins_Equip* piece : player().store.worn())
        if (player().Equip_levelUpGradeVo(*piece).isCanLevelUp() && (!lowest || piece->level < lowest->level))
            lowest = piece;
    if (lowest) StoreProxy::Instance().EquipLevelUpgrade(lowest->uidNumber());
    return lowest;
}

void grow() {
    takeMail();
    // Rewards come first because they may supply the later steps, and wearing comes before raising
    // so that levels go to the new pieces. The second takeReward collects what these steps have
    // completed.
    for (bool (*step)() : {takeReward, openBox, compose, wear, evolve, raiseLevel, takeReward}) repeat(step);
}

void sweep() {
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    repeat([&] {
        const bool isFree = player().gates.maxPassGateId() && player().gates.fightSweepNum < settings.sweepMaxNum;
        // Twice the cost is asked for so that one sweep's worth is left: at a cost of 10, a
        // stamina of 35 gives two sweeps and leaves 15.
        if (!isFree || player().CurTili() < 2 * settings.sweep_cost_tili) return false;
        FightProxy::Instance().FightSweep({});
        return true;
    });
}

}
