/*
 * Reports won tiers, tower results and claimed tier rewards to the server, fetches an opponent for
 * a duel and keeps the challenge button's red dot. Local records change in the reply handlers, so
 * a failed request leaves them as they were. Calls that come from the stage pass their failures
 * through tell().
 */
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "services/fights/fight_proxy.h"

#include <algorithm>

// Harder tiers of the stages, the tower's layers, and duels.

namespace {

struct Ret_PassMainTZ {
    std::optional<Info_Task> task;
    std::optional<Info_PrivateState> privateState;

    FIELDS(task, privateState)
};

}

void FightProxy::PassMainTZ(int gateId, int index, int killMonsterNum, int killBossNum, Action done, Failure failed) {
    const auto passed = [=](const Ret_PassMainTZ& ret) {
        // If the stage isn't in the player's list, the answer's records are dropped, yet the
        // caller still hears that it is done.
        if (Ins_GateInfo* gate = player().gates.GateList.find(gateId)) {
            take(player().privateState, ret.privateState);
            // The highest tier won is kept: winning tier 1 again after tier 3 leaves 3.
            gate->tz_state = std::max(gate->tz_state, index);
            take(player().task, ret.task);
        }
        done();
    };
    Post<Ret_PassMainTZ>(
        CmdCode::fight_MainTZPass, {gateId, index, killMonsterNum, killBossNum}, passed, tell(std::move(failed)));
}

namespace {

struct GCR_ret {
    std::optional<Info_Store> store;
    int gold = 0, cash = 0;
    std::optional<Info_Task> task;

    FIELDS(store, gold, cash, task)
};

}

void FightProxy::GateTowerChallengeRewards(
    int finalLayer, int killedMonster, int killedBoss, Action done, Failure failed) {
    // Must come before the result is posted, because the server refuses the result of a fight
    // whose start it hasn't heard of.
    repeatStart();
    const auto settled = [=](const GCR_ret& ret) {
        player().gates.TowerGate.CurLayer = finalLayer;
        take(player().store, ret.store);
        take(player().task, ret.task);
        takeMoney(player().baseInfo, ret);
        done();
    };
    Post<GCR_ret>(
        CmdCode::fight_gateChallengeRewards, {finalLayer, killedMonster, killedBoss}, settled, tell(std::move(failed)));
}

void FightProxy::PvPmatchOnePlayer(std::function<void(const Player&)> done, Action failed) {
    // The opponent's data goes straight to the caller and doesn't touch the player's own records.
    Post<Player>(
        CmdCode::fight_PvP_GetPlayerData, {}, [=](const Player& opponent) { done(opponent); }, tell(std::move(failed)));
}

namespace {

struct Ret_MainTZReward {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::vector<std::string> reward, reward_Gem, reward_equip;

    FIELDS(gold, cash, store, reward, reward_Gem, reward_equip)
};

}

void FightProxy::GetMainTZReward(int gateId, int index, RewardAction done) const {
    Post<Ret_MainTZReward>(CmdCode::fight_MainTZGetReward, {gateId, index}, [=](const Ret_MainTZReward& ret) {
        take(player().store, ret.store);
        takeMoney(player().baseInfo, ret);
        // Tier 1 sets bit 0 and tier 3 sets bit 2, which adds 4; GateInfoVo::tz_rewarded() reads
        // the same bits. The index must be at least 1, since a negative shift is undefined.
        if (Ins_GateInfo* gate = player().gates.GateList.find(gateId)) gate->tz_rewards |= 1 << (index - 1);
        done(rewards(ret));
    });
}

void FightProxy::ResetChallange_RedMask(Callback<> done) const {
    Post<Ret_null>(CmdCode::fight_ResetChallange_RedMask, {}, [=](const Ret_null&) {
        // Set on the reply, so the dot stays if the request fails.
        player().privateState.challange_RedMask = 1;
        done();
    });
}

bool FightProxy::isHasRedTip_Challange() {
    return UserProxy::isUnlock_FunType(E_FunUnlockType::Challange) && !player().privateState.challange_RedMask;
}
