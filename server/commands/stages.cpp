// The commands of the stage map: its chapters, the stages' boxes and their harder tiers.

#include "config/rows/gates.h"
#include "config/store.h"
#include "player/rules/stage_map.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

static Ins_GateInfo& stageOf(Player& player, int gateId) {
    Ins_GateInfo* stage = player.gates.GateList.find(gateId);
    require(stage && stage->Mo(), ErrCode::gate_GateNoUnlock);
    return *stage;
}

static Answer select(Call& call) {
    stageOf(call.player, call.arg(0));
    call.player.gates.CurrentGateId = call.arg(0);
    return {{"gates"}};
}

static Won open(PlayerRecord& record, const GateBoxVo& box) {
    record.player.gates.GateList.find(box.gateId)->FirstReward.push_back(box.index);
    return grant(record, box.prizeList());
}

static Answer opened(const Won& won) {
    return {{"store", "gates", "task", "gold", "cash", "funUnlockRecord", "funUnlockRecord_2", "funUnlockRecord_3"},
        toJson(won)};
}

static Answer openBox(Call& call) {
    const GateBoxVo box{call.arg(0), call.arg(1)};
    const Ins_GateInfo& stage = stageOf(call.player, box.gateId);
    require(box.index >= 1 && box.index <= 3, ErrCode::paras_err);
    require(!contains(stage.FirstReward, box.index), ErrCode::gate_GatePriceHasReceive);
    require(box.IsSatisfyCondition(call.player.gates), ErrCode::ope_err);
    return opened(open(call.record, box));
}

static Answer openAllBoxes(Call& call) {
    const Info_Gates& gates = call.player.gates;
    Won won;
    bool any = false;
    for (const auto& [id, stage] : gates.GateList)
        for (int index = 1; index <= 3; ++index)
            if (const GateBoxVo box{id, index};
                stage.Mo() && !contains(stage.FirstReward, index) && box.IsSatisfyCondition(gates))
                won.add(open(call.record, box)), any = true;
    require(any, ErrCode::gate_GatePriceHasReceive);
    return opened(won);
}

static Answer chapterShown(Call& call) {
    call.player.gates.oldChapterId = call.player.gates.newChapterId = 0;
    return {};
}

// The harder tiers of a stage are played in any order; the highest that was won counts.
static Answer passTier(Call& call) {
    Ins_GateInfo& stage = stageOf(call.player, call.arg(0));
    const int tier = call.arg(1);
    require(stage.pass && tier >= 1 && tier <= 3, ErrCode::gate_GateNoUnlock);
    stage.tz_state = std::max(stage.tz_state, tier);
    count(call.record, Counted::Monsters, std::max(call.arg(2), 0));
    count(call.record, Counted::Bosses, std::max(call.arg(3), 0));
    return {{"task", "privateState", "funUnlockRecord", "funUnlockRecord_2"}};
}

static Answer claimTier(Call& call) {
    Ins_GateInfo& stage = stageOf(call.player, call.arg(0));
    const int tier = call.arg(1);
    require(tier >= 1 && tier <= stage.tz_state, ErrCode::ope_err);
    const int bit = 1 << (tier - 1);
    require(!(stage.tz_rewards & bit), ErrCode::gate_GatePriceHasReceive);
    stage.tz_rewards |= bit;
    return {{"gold", "cash", "store"}, toJson(grant(call.record, stage.Mo()->tierReward(tier)))};
}

static Answer challengeSeen(Call& call) {
    call.player.privateState.challange_RedMask = 1;
    return {};
}

void addStageCommands(Commands& commands) {
    commands[CmdCode::fight_selectGate] = select;
    commands[CmdCode::fight_passGateTsPrizeReceive] = openBox;
    commands[CmdCode::fight_allGateBoxReceive] = openAllBoxes;
    commands[CmdCode::fight_resetMapChapterUnlockEffect] = chapterShown;
    commands[CmdCode::fight_MainTZPass] = passTier;
    commands[CmdCode::fight_MainTZGetReward] = claimTier;
    commands[CmdCode::fight_ResetChallange_RedMask] = challengeSeen;
}

}
