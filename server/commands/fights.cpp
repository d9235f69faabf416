// The commands of a fight in the story: its start, revivals and settlement, and the sweep.

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/collections.h"
#include "player/rules/prices.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

static bool isTower(const sm_gate& gate) { return E_FightModel(gate.gateType()) == E_FightModel::Tower; }

static Answer start(Call& call) {
    const sm_gate* gate = GameConfigData::GetgateMo(call.arg(0));
    require(gate, ErrCode::gate_NoUserGateInfo);
    Info_Gates& gates = call.player.gates;
    if (isTower(*gate)) {
        require(gates.TowerGate.TodayChanNum > 0, ErrCode::tower_timeNo);
        --gates.TowerGate.TodayChanNum;
        count(call.record, Counted::TowerFights);
    } else {
        Ins_GateInfo* stage = gates.GateList.find(gate->gateId);
        require(stage, ErrCode::gate_GateNoUnlock);
        pay(call.record, {int(EnumItemType::Tili), gate->cost_tili});
        call.player.privateState.battlePass_tili += gate->cost_tili;
        ++stage->fightNum;
        count(call.record, Counted::StoryFights);
    }
    gates.lastStartFightTs = serverNow();
    constexpr std::size_t most = 20; // older ones were given up
    std::vector<int>& fights = call.record.fights;
    fights.push_back(gate->gateId);
    if (fights.size() > most) fights.erase(fights.begin());
    return {{"tili", "tili_ts"}};
}

void listChallengeGates(const PlayerRecord& record, Info_Gates& told) {
    const int tower = GameConfigData::Ins().globalsettings().TowerGateId;
    for (const int gateId : {std::ranges::count(record.fights, tower) ? tower : 0, worldBossGate()}) {
        if (!gateId) continue;
        told.GateList[gateId].GateId = gateId;
        told.GateList[gateId].FirstReward = {1, 2, 3}; // they have no boxes that the map could offer
    }
}

void openStages(Info_Gates& gates) {
    for (const sm_gate& next : GameConfigData::Ins().Gate()) {
        const Ins_GateInfo* stage = gates.GateList.find(next.unlockGateId);
        const sm_gate* passed = stage && stage->pass ? stage->Mo() : nullptr;
        if (!passed || E_FightModel(next.gateType()) != E_FightModel::MainPlot) continue;
        if (gates.GateList.contains(next.gateId)) continue;
        gates.GateList[next.gateId].GateId = next.gateId;
        gates.UnlockedGatesMaxId = std::max(gates.UnlockedGatesMaxId, next.gateId);
        if (gates.CurrentGateId == passed->gateId) gates.CurrentGateId = next.gateId;
        if (next.chapterId == passed->chapterId) continue;
        gates.oldChapterId = passed->chapterId;
        gates.newChapterId = next.chapterId;
    }
}

static void pass(Info_Gates& gates, const sm_gate& stage) {
    gates.GateList.find(stage.gateId)->pass = 1;
    openStages(gates);
}

void passStages(PlayerRecord& record, int last) {
    Info_Gates& gates = record.player.gates;
    for (const sm_gate& gate : GameConfigData::Ins().Gate())
        if (Ins_GateInfo* stage = gate.gateNum <= last ? gates.GateList.find(gate.gateId) : nullptr) {
            stage->fightNum = std::max(stage->fightNum, 1);
            pass(gates, gate);
        }
    gates.oldChapterId = gates.newChapterId = 0;
    for (const sm_guide& step : GameConfigData::Ins().Guide()) record.finishedGuides.push_back(step.id);
}

static int goldForToday(Info_PrivateState& state, int gold) {
    int& today = state.gateSettleGold_daily;
    const int granted = std::clamp(gold, 0, std::max(state.stageGoldOfDay() - today, 0));
    today += granted;
    return granted;
}

// A reward as the result window shows it: gold and experience as numbers, the rest as items.
struct StageReward {
    int gold = 0, exp = 0, oldLevel = 0, newLevel = 0;
    Won won;
};

static StageReward reward(PlayerRecord& record, const std::string& items, int foundGold) {
    StageReward result;
    result.gold = foundGold;
    result.oldLevel = record.player.baseInfo.level;
    std::vector<ItemVo> others;
    for (const ItemVo& item : ItemVo::ParsItemContentStr_zip(items)) {
        if (item.ItemType() == EnumItemType::Gold)
            result.gold += item.count;
        else if (item.ItemType() == EnumItemType::Exp)
            result.exp += item.count;
        else
            others.push_back(item);
    }
    result.gold = goldForToday(record.player.privateState, result.gold);
    grant(record, {{int(EnumItemType::Gold), result.gold}, {int(EnumItemType::Exp), result.exp}});
    result.won = grant(record, others);
    result.newLevel = record.player.baseInfo.level;
    return result;
}

// What the hero has picked up: things for the bag, never money.
static std::string foundItems(const std::string& pickups) {
    constexpr int most = 99;
    std::vector<std::string> found;
    for (const ItemVo& item : ItemVo::ParsItemContentStr_zip(pickups))
        if (GameConfigData::Ins().Item().find(item.typeId) && int(item.ItemType()) >= int(EnumItemType::Tuzhi))
            found.push_back(ItemVo(item.typeId, std::clamp(item.count, 0, most)).ToString());
    return Implode(found, ";");
}

static std::string joined(const std::string& a, const std::string& b) {
    return a.empty() || b.empty() ? a + b : a + ";" + b;
}

void endFight(PlayerRecord& record, int gateId) {
    const auto fight = std::ranges::find(record.fights, gateId);
    require(fight != record.fights.end(), ErrCode::ope_err);
    record.fights.erase(fight);
}

static Answer settle(Call& call) {
    const bool won = call.arg<bool>(0);
    const int gateId = call.arg(1), foundGold = call.arg(2), seconds = call.arg(3);
    const sm_gate* gate = GameConfigData::GetgateMo(gateId);
    Ins_GateInfo* stage = call.player.gates.GateList.find(gateId);
    require(gate && stage, ErrCode::gate_NoUserGateInfo);
    endFight(call.record, gateId);
    stage->setMaxSeconds(seconds);
    if (won)
        pass(call.player.gates, *gate);
    else
        ++stage->fightNum_fail;
    count(call.record, Counted::Monsters, std::max(call.arg(7), 0));
    count(call.record, Counted::Bosses, std::max(call.arg(8), 0));

    const std::string items = joined(won ? gate->reward_win : gate->reward_fail, foundItems(call.arg<std::string>(4)));
    const StageReward result = reward(call.record, items, std::max(foundGold, 0));
    JsonObject more = *toJson(result.won).object();
    more.insert(more.end(),
        {{"gold", result.gold}, {"exp", result.exp}, {"oldLevel", result.oldLevel}, {"newLevel", result.newLevel}});
    return {{"gates", "store", "task", "baseInfo", "privateState"}, more};
}

// Of challenges and the world boss no start was heard.
static Answer revive(Call& call) {
    require(call.arg(0) >= 0, ErrCode::paras_err);
    pay(call.record, {int(EnumItemType::Cash), revivalPrice(call.arg(0))});
    return {};
}

// The highest passed stage, as its button says. Free sweeps are counted; each one after an advert needs a pause.
static Answer sweep(Call& call) {
    constexpr int pauseSeconds = 30;
    const sm_globalsettings& settings = GameConfigData::Ins().globalsettings();
    Info_Gates& gates = call.player.gates;
    const sm_gate* gate = GameConfigData::GetgateMo(gates.maxPassGateId());
    require(gate, ErrCode::gate_NoSweep);
    const bool isFree = gates.fightSweepNum < settings.sweepMaxNum || call.player.privateState.isHonourCardValid();
    require(isFree || gates.fightSweepTs <= serverNow(), ErrCode::gate_SweepMaxNum_limit);
    pay(call.record, {int(EnumItemType::Tili), settings.sweep_cost_tili});
    call.player.privateState.battlePass_tili += settings.sweep_cost_tili;
    ++gates.fightSweepNum;
    if (gates.fightSweepNum >= settings.sweepMaxNum) gates.fightSweepTs = serverNow() + pauseSeconds;
    count(call.record, Counted::Sweeps);

    std::string items;
    for (const TextCell* cell : {&gate->sweep_gold, &gate->sweep_tuzhi, &gate->sweep_gem, &gate->sweep_qiling})
        items = joined(items, *cell);
    StageReward result = reward(call.record, items.empty() ? std::string(gate->reward_win) : items, 0);
    if (result.gold) result.won.reward.insert(result.won.reward.begin(), ItemVo(1, result.gold).ToString());
    JsonObject more = *toJson(result.won).object();
    more.insert(more.end(), {{"oldLevel", result.oldLevel}, {"newLevel", result.newLevel}});
    return {{"gold", "cash", "tili", "tili_ts", "xp", "maxXp", "level", "fightSweepNum", "fightSweepTs", "store",
                "task", "gateSettleGold_daily"},
        more};
}

void addFightCommands(Commands& commands) {
    commands[CmdCode::fight_startFight] = start;
    commands[CmdCode::fight_settle] = settle;
    commands[CmdCode::fihgt_ReliveCost] = revive;
    commands[CmdCode::fight_sweep] = sweep;
}

}
