// The commands of the stage map: its chapters, the stages' boxes and their harder tiers.

#include "config/rows/gates.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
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

// The first two boxes open to who survives some minutes, the third to who passes; passing opens all.
static bool canOpen(const Ins_GateInfo& stage, int box) {
    const sm_gate& gate = *stage.Mo();
    if (std::ranges::count(stage.FirstReward, box)) return false;
    if (stage.pass) return true;
    const auto minutes = StrParser::TryParse<int>(box == 1 ? gate.first_ts1 : gate.first_ts2);
    return box != 3 && minutes && stage.MaxSeconds >= *minutes * 60;
}

static Won open(PlayerRecord& record, Ins_GateInfo& stage, int box) {
    const sm_gate& gate = *stage.Mo();
    stage.FirstReward.push_back(box);
    return grant(record, box == 1 ? gate.first_reward1 : box == 2 ? gate.first_reward2 : gate.first_reward3);
}

static Answer opened(const Won& won) {
    return {{"store", "gates", "task", "gold", "cash", "funUnlockRecord", "funUnlockRecord_2", "funUnlockRecord_3"},
        toJson(won)};
}

static Answer openBox(Call& call) {
    Ins_GateInfo& stage = stageOf(call.player, call.arg(0));
    const int box = call.arg(1);
    require(box >= 1 && box <= 3, ErrCode::paras_err);
    require(!std::ranges::count(stage.FirstReward, box), ErrCode::gate_GatePriceHasReceive);
    require(canOpen(stage, box), ErrCode::ope_err);
    return opened(open(call.record, stage, box));
}

static Answer openAllBoxes(Call& call) {
    Won won;
    bool any = false;
    for (auto& [id, stage] : call.player.gates.GateList)
        for (int box = 1; box <= 3; ++box)
            if (stage.Mo() && canOpen(stage, box)) won.add(open(call.record, stage, box)), any = true;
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
    const sm_gate& gate = *stage.Mo();
    const Won won = grant(call.record, tier == 1 ? gate.tz_reward1 : tier == 2 ? gate.tz_reward2 : gate.tz_reward3);
    return {{"gold", "cash", "store"}, toJson(won)};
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
