// The stages of the main line and their boxes.

#include "config/rows/gates.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "services/fights/fight_proxy.h"

// Rows keep the order of the config table. GateVo returns positions in this list, so a new filter
// or a sort here would shift its results.
std::vector<GateInfoVo> FightProxy::GetGateVo() {
    std::vector<GateInfoVo> list;
    for (const sm_gate& gate : GameConfigData::Ins().Gate())
        if (gate.gateType() == int(E_FightModel::MainPlot) && gate.gateId != introGate) list.push_back({gate.gateId});
    // GetGateInfoVos dereferences gateMo() without a check, which works because entries without a
    // row are dropped here.
    std::erase_if(list, [](const GateInfoVo& gate) { return !gate.gateMo(); }); // it stands under another key
    return list;
}

std::vector<GateInfoVo> FightProxy::GetGateInfoVos(int chapterId) {
    std::vector<GateInfoVo> list = GetGateVo();
    std::erase_if(list, [&](const GateInfoVo& gate) { return gate.gateMo()->chapterId != chapterId; });
    return list;
}

// Gives the zero-based position on the main line: with stages 101, 102 and 103 in the list, 103
// gives 2. An id that is not listed gives 0 as well, the same answer as for the first stage.
int FightProxy::GateVo(int gateId) {
    const std::vector<GateInfoVo> list = GetGateVo();
    const auto found = std::ranges::find(list, gateId, &GateInfoVo::gateId);
    return found == list.end() ? 0 : int(found - list.begin());
}

void FightProxy::selectGate(int gateId, Callback<const GateInfoVo&> done, Callback<> failed) const {
    const auto selected = [=](const Ret_null&) {
        // The current stage changes when the server has agreed, and before done runs, so the
        // callback already sees the new id.
        player().gates.CurrentGateId = gateId;
        done(GateInfoVo{gateId});
    };
    Post<Ret_null>(CmdCode::fight_selectGate, {gateId}, selected, alsoTell(failed));
}

namespace {

struct MGCR_ret {
    std::optional<Info_Store> store;
    std::optional<Info_Gates> gates;
    std::optional<Info_Task> task;
    int gold = 0, cash = 0;
    std::vector<std::string> reward, reward_Gem, reward_equip;
    std::vector<int> funUnlockRecord, funUnlockRecord_2, funUnlockRecord_3;

    FIELDS(store, gates, task, gold, cash, reward, reward_Gem, reward_equip, funUnlockRecord, funUnlockRecord_2,
        funUnlockRecord_3)
};

}

static void openBoxes(const MGCR_ret& ret) {
    take(player().store, ret.store);
    take(player().gates, ret.gates);
    take(player().task, ret.task);
    takeMoney(player().baseInfo, ret);
    Info_PrivateState& state = player().privateState;
    // The three unlock records are plain lists, not optional ones, and replace the player's whole:
    // an empty list in the reply empties the record.
    state.funUnlockRecord = ret.funUnlockRecord;
    state.funUnlockRecord_2 = ret.funUnlockRecord_2;
    state.funUnlockRecord_3 = ret.funUnlockRecord_3;
}

void FightProxy::PassGateTsPrizeReceive(int gateId, int index, RewardAction done) const {
    Post<MGCR_ret>(CmdCode::fight_passGateTsPrizeReceive, {gateId, index}, [=](const MGCR_ret& ret) {
        // The player's data are updated first, so whatever done opens or redraws reads the state
        // after the claim.
        openBoxes(ret);
        done(rewards(ret));
    });
}

void FightProxy::AllGateBoxReceive(RewardAction done) const {
    Post<MGCR_ret>(CmdCode::fight_allGateBoxReceive, {}, [=](const MGCR_ret& ret) {
        openBoxes(ret);
        done(rewards(ret));
    });
}

void FightProxy::resetMapChapterUnlockEffect(Callback<> done) const {
    Post<Ret_null>(CmdCode::fight_resetMapChapterUnlockEffect, {}, [=](const Ret_null&) {
        // Both ids become equal here, before done runs, so a map redrawn by the callback finds no
        // difference between them.
        player().gates.oldChapterId = player().gates.newChapterId = 0;
        done();
    });
}
