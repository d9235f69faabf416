/*
 * Carries a fight from its start to its settlement with the server, along with revivals and
 * sweeps. StartFight() notes the fight and, for stages and the tower, announces it; a start whose
 * answer was lost is kept in unheardStart and sent again by a timer or just before the result,
 * whichever comes first. The count fightsBegun tells late answers and timers whether their fight
 * is still the one being played. Replies are copied into the player's records before the caller's
 * callback runs.
 */
#include "services/fights/fight_proxy.h"

#include "battle/stage/fight_snapshot.h"
#include "battle/stage/gate_manager.h"
#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/prices.h"
#include "shell/windows/level_manager.h"

// The initializer does the joining: it gives HttpHelper its check for a started fight and makes
// this proxy the server that the stage talks to.
const bool FightProxy::joined = [] {
    HttpHelper::isFightStarted = GateManager::startFight;
    return FightServer::current = &Instance();
}();

static std::function<void()> unheardStart; // tells the server again of the fight that runs

// The server refuses a result whose start was lost before it. After the start it counts, so it is to be sent again.
FightProxy::OnFail FightProxy::tell(Failure failed) {
    return [failed = std::move(failed)](int err) {
        if (!failed) return true;
        // unheardStart is looked at when the failure arrives, not when the request is sent. If the
        // repeated start was lost again and the result was then refused with ope_err, the stage is
        // told of a loss; sending the result once more sends the start ahead of it.
        const bool isLost = ErrCode::isLost(err) || (err == ErrCode::ope_err && unheardStart);
        // True stands for a lost connection, false for a refusal.
        failed(isLost);
        return isLost;
    };
}

FightProxy::OnFail FightProxy::tell(Action failed) {
    // The wrapping lambda is never empty, so the check for a missing callback doesn't cover this
    // overload: the action must be callable.
    return tell([failed = std::move(failed)](bool) { failed(); });
}

// Serves as the identity of the current fight, as the same stage can be played twice in a row.
static int fightsBegun;

void FightProxy::repeatStart() {
    // Emptied before the call, so that the timer and the settlement don't both send it, and so
    // that another loss can store a new one.
    if (const auto repeat = std::exchange(unheardStart, {})) repeat();
}

void FightProxy::ReStoreFight(int gateId, int waveId, E_FightModel fightModel, int difficult) {
    // From here on, answers and timers of the fight before no longer count as running, and its
    // unheard start is dropped, lest it be sent for the new fight.
    ++fightsBegun;
    unheardStart = {};
    currentFight = {gateId, waveId, fightModel, std::uint8_t(difficult)};
}

namespace {

struct Ret_StartFight {
    int tili = 0, tili_ts = 0;
    FIELDS(tili, tili_ts)
};

}

static bool stillRuns(int fight) {
    return fight == fightsBegun && LevelManager::pInit && LevelManager::pInit->mCurLevel == E_Level::Battle;
}

void FightProxy::StartFight(int gateId, int waveId, E_FightModel fightModel, int difficult, Callback<int> ok) const {
    // Has to precede tellOfStart(), which remembers the count that is raised here.
    ReStoreFight(gateId, waveId, fightModel, difficult);
    HttpHelper::Instance().forgetLastFight(); // each one has a start and a result of its own
    if (fightModel == E_FightModel::MainPlot || fightModel == E_FightModel::Tower) tellOfStart(gateId, waveId, ok);
}

// A lost answer doesn't end the fight: the server hears of it again after some seconds, and before the result. When it
// refuses, the battle is left, since nobody wins anything there, and it must not be resumed either.
void FightProxy::tellOfStart(int gateId, int waveId, const Callback<int>& ok) const {
    const auto started = [=](const Ret_StartFight& ret) {
        const sm_gate* gate = GameConfigData::GetgateMo(gateId);
        if (gate && gate->gateType() == int(E_FightModel::Tower)) {
            // The answer carries stamina but no chances, so the chance is counted down here.
            --player().gates.TowerGate.TodayChanNum;
            LogHelper::LogWarning("挑战模式 次数--");
        } else {
            player().baseInfo.tili = ret.tili;
            player().baseInfo.tili_ts = ret.tili_ts;
            // The battle pass counts stamina spent: a stage that costs 5 adds 5, while the stamina
            // itself is set from the answer. A missing row adds nothing.
            player().privateState.battlePass_tili += gate ? gate->cost_tili : 0;
        }
        ok(player().CurTili());
    };
    // The count is copied when the request goes out; read inside the handler, the static would
    // give the fight of that later moment and every answer would seem current.
    const auto failed = [=, this, fight = fightsBegun](int err) {
        const bool runs = stillRuns(fight), isLost = ErrCode::isLost(err);
        if (runs && isLost) {
            unheardStart = [=, this] { tellOfStart(gateId, waveId, ok); };
            LevelManager::pInit->later(5, [fight] {
                // If the settlement has already sent the start again, unheardStart is empty and
                // this does nothing.
                if (stillRuns(fight)) repeatStart();
            });
        } else if (runs) {
            SSR::Clear();
            LevelManager::pInit->toMain();
        }
        return isLost;
    };
    Post<Ret_StartFight>(CmdCode::fight_startFight, {gateId, waveId}, started, failed);
}

// Rises are celebrated later, in the main scene.
template<class Ret> static void noteLevels(const Ret& ret) {
    // Without a rise nothing is written, so one that still waits to be celebrated isn't wiped out
    // by the next fight.
    if (ret.oldLevel == ret.newLevel) return;
    player().privateState.oldLevel = ret.oldLevel;
    player().privateState.upLevel = ret.newLevel;
}

namespace {

struct FightSEttle_ret {
    std::optional<Info_Gates> gates;
    std::optional<Info_Store> store;
    std::optional<Info_Task> task;
    std::optional<Info_UserBase> baseInfo;
    int gold = 0, exp = 0;
    std::vector<std::string> reward, reward_Gem, reward_equip;
    int oldLevel = 0, newLevel = 0;
    std::optional<Info_PrivateState> privateState;

    FIELDS(gates, store, task, baseInfo, gold, exp, reward, reward_Gem, reward_equip, oldLevel, newLevel, privateState)
};

}

// A stage counts as held out after half an hour.
void FightProxy::FightSettle(
    const FightReport& report, std::function<void(const ::FightSettle&)> done, Failure failed) {
    constexpr int heldOutSeconds = 1800;
    // The names bind by position. Reordering fields of the same type in FightReport would swap
    // values here without an error.
    const auto& [won, gateId, gold, curTs, pickups, layer, hpPercent, monsters, bosses, level, relives] = report;
    const Ins_GateInfo* current = player().gates.CurrentGate();
    ::FightSettle result;
    // Without a current stage nothing is posted: the caller gets a result at once, with no
    // rewards, and `won` decides its type.
    if (!current) {
        result.settleType = won;
        result.gateId = player().gates.CurrentGateId;
        return done(result);
    }
    result.gateId = gateId;
    // Copied before the post, as the answer may replace the gates that `current` points into. It
    // is thus the record from before this fight.
    result.historyTs = current->MaxSeconds;
    result.curTs = curTs;
    // 1799 seconds give false, 1800 give true. The `won` of the report goes to the server but
    // doesn't count here.
    result.settleType = curTs >= heldOutSeconds;
    repeatStart();
    // The handler runs after this method has returned, so it owns a copy of the result and, being
    // mutable, fills that in.
    const auto settled = [result, done](const FightSEttle_ret& ret) mutable {
        take(player().gates, ret.gates);
        take(player().store, ret.store);
        take(player().task, ret.task);
        take(player().baseInfo, ret.baseInfo);
        take(player().privateState, ret.privateState);
        // Must follow the private state, which holds the noted levels and would otherwise
        // overwrite them.
        noteLevels(ret);
        result.gold = ret.gold;
        result.exp = ret.exp;
        result.pickedUpItems = rewards(ret);
        done(result);
    };
    Post<FightSEttle_ret>(CmdCode::fight_settle,
        {won, gateId, gold, curTs, pickups, layer, hpPercent, monsters, bosses, level, relives}, settled,
        tell(std::move(failed)));
}

void FightProxy::ReliveCost(int reliveNum, Action done, Action failed) {
    const auto paid = [=](const Ret_null&) {
        // The answer names no sum, so the price is worked out here for the same revival number
        // that was sent. A failed request takes no cash.
        player().baseInfo.cash -= revivalPrice(reliveNum);
        done();
    };
    Post<Ret_null>(CmdCode::fihgt_ReliveCost, {reliveNum}, paid, tell(std::move(failed)));
}

namespace {

struct FightSweep_ret {
    int gold = 0, cash = 0, xp = 0, maxXp = 0, level = 0, fightSweepNum = 0, fightSweepTs = 0;
    std::optional<Info_Store> store;
    std::optional<Info_Task> task;
    std::vector<std::string> reward, reward_Gem, reward_equip;
    int oldLevel = 0, newLevel = 0;
    std::optional<int> gateSettleGold_daily;

    FIELDS(gold, cash, xp, maxXp, level, fightSweepNum, fightSweepTs, store, task, reward, reward_Gem, reward_equip,
        oldLevel, newLevel, gateSettleGold_daily)
};

}

void FightProxy::FightSweep(RewardAction done, Callback<> failed) const {
    const auto swept = [=](const FightSweep_ret& ret) {
        take(player().store, ret.store);
        take(player().task, ret.task);
        Info_UserBase& base = player().baseInfo;
        base.xp = ret.xp;
        base.maxXp = ret.maxXp;
        base.level = ret.level;
        takeMoney(base, ret);
        player().gates.fightSweepNum = ret.fightSweepNum;
        player().gates.fightSweepTs = ret.fightSweepTs;
        // Counted from the configured cost of a sweep, since the answer doesn't give the stamina
        // spent.
        player().privateState.battlePass_tili += GameConfigData::Ins().globalsettings().sweep_cost_tili;
        take(player().privateState.gateSettleGold_daily, ret.gateSettleGold_daily);
        noteLevels(ret);
        done(rewards(ret));
    };
    Post<FightSweep_ret>(CmdCode::fight_sweep, {}, swept, alsoTell(failed));
}
