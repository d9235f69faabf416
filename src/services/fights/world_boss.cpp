/*
 * Finds the running turn of the world boss from the config rows and the current time, and sends
 * the requests for damage, rank, claims and settlement. The turn is not stored: the boss, the
 * stage and the end time are looked up afresh at each call, so two calls in a row can fall into
 * different turns. Damage comes from a reply or from the score of the player's rank and is
 * compared with the thresholds of the current reward list. A claim adds its threshold to
 * worldBoss_received, which that comparison reads to tell claimed rewards from open ones.
 */
#include "services/fights/world_boss.h"

#include "config/rows/monsters.h"
#include "config/rows/world_boss.h"
#include "config/store.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"
#include "player/views/red_tips.h"
#include "services/fights/fight_proxy.h"

#include <algorithm>

using StrParser::number;

// Both ends of a turn belong to it: a turn from 100 to 200 holds at 100 and at 200. If two rows
// share a second, the earlier row in the table wins. The answer 0 means that no turn is running.
int Vo_WorldBoss_Main::GetTurnNum() {
    const std::int64_t now = UserProxy::GetCurrentUnixTimeStamp();
    LogHelper::Log("获取当前轮次的时候的时间----------------" + std::to_string(now));
    for (const sm_worldboss_turnnum& row : GameConfigData::Ins().Worldboss_Turnnum()) {
        if (now < number<std::int64_t>(row.startTs) || now > number<std::int64_t>(row.endTs)) continue;
        LogHelper::Log("获取当前轮次----有效------------" + std::to_string(row.turnId));
        return row.turnId;
    }
    LogHelper::Log("获取当前轮次----无效------------0");
    return 0;
}

// All zeros between two turns.
static sm_worldboss_turnnum turn() {
    const sm_worldboss_turnnum* row = GameConfigData::Ins().Worldboss_Turnnum().find(Vo_WorldBoss_Main::GetTurnNum());
    // A copy is returned, with a default row in place of a missing one, so the getters below can
    // read a field without a null check.
    return row ? *row : sm_worldboss_turnnum();
}

std::int64_t Vo_WorldBoss_Main::turns_endDownTs() { return number<std::int64_t>(turn().endTs); }
int Vo_WorldBoss_Main::curBossId() { return turn().bossId; }
int Vo_WorldBoss_Main::gateId() { return turn().gateId; }
const sm_monster* Vo_WorldBoss_Main::monsterMo() { return GameConfigData::GetmonsterMo(curBossId()); }

bool Vo_WorldBoss_Main::isCanFighting() {
    constexpr int settlementSeconds = 600;
    // With a turn that ends at 10000, fighting is possible up to 9399 and closed from 9400 on.
    return UserProxy::GetCurrentUnixTimeStamp() < turns_endDownTs() - settlementSeconds;
}

bool Vo_WorldBoss_Main::isRedTip_DamageReward() const {
    // The count turns into a bool, so one reward that is reached and not yet claimed is enough.
    return std::ranges::count(GetDamageRewardInfo().damageReward(), Enum_RewardReceiveType::Finish,
        &Vo_WorldBoss_DamegeReward::damageRewardInfo::type);
}

// The last second of a turn already belongs to the rewards of the next one.
int Vo_WorldBoss_DamegeReward::orderId() {
    const std::int64_t now = UserProxy::GetCurrentUnixTimeStamp();
    for (const sm_worldboss_turnnum& row : GameConfigData::Ins().Worldboss_Turnnum())
        if (isOn(row, now)) return row.orderId;
    return 0;
}

double Vo_WorldBoss_DamegeReward::lastDamageNum() const {
    // The first threshold above the damage decides, so the rows must stand in ascending order for
    // this to be the nearest one. With thresholds 100, 500 and 1000, a damage of 300 gives 200.
    // Past the last threshold, or with no reward list, the result is 0.
    for (const damageRewardInfo& threshold : damageReward())
        if (curDamageNum < threshold.damageNum) return threshold.damageNum - curDamageNum;
    return 0;
}

std::vector<Vo_WorldBoss_DamegeReward::damageRewardInfo> Vo_WorldBoss_DamegeReward::damageReward() const {
    std::vector<damageRewardInfo> list;
    const int order = orderId();
    // Without a reward list the result is empty, and with it both the red dot and the missing
    // damage vanish.
    if (!order) return list;
    for (const sm_worldboss_demagereward& row : GameConfigData::Getworldboss_demagerewardMo(order)) {
        // The order of the checks matters, as a claimed reward is normally reached too and Draw
        // has to win over Finish. The threshold itself serves as the id of the claim. With damage
        // 300, thresholds 100, 200 and 500, and 100 already claimed, the states are Draw, Finish
        // and NotCompleted.
        auto type = Enum_RewardReceiveType::NotCompleted;
        if (curDamageNum >= row.demageValId) type = Enum_RewardReceiveType::Finish;
        if (std::ranges::count(player().privateState.worldBoss_received, row.demageValId))
            type = Enum_RewardReceiveType::Draw;
        list.push_back({row.demageValId, type, ItemVo::ParsItemContentStr(row.reward)});
    }
    return list;
}

namespace {

struct DamageVal_Ret {
    int DamageVal = 0;
    FIELDS(DamageVal)
};

}

void FightProxy::WorldBoss_GetRankDamageVal(Callback<const Vo_WorldBoss_DamegeReward&> done) const {
    Post<DamageVal_Ret>(CmdCode::fight_WorldBoss_getRankDamageVal, {},
        [=](const DamageVal_Ret& ret) { done(Vo_WorldBoss_DamegeReward{double(ret.DamageVal)}); });
}

namespace {

struct WorldBoss_selfRank_Ret {
    Ins_rank selfRank;
    FIELDS(selfRank)
};

}

void FightProxy::WorldBoss_GetSelfRank(Callback<const Vo_WorldBoss_Main&> done) const {
    Post<WorldBoss_selfRank_Ret>(CmdCode::fight_WorldBoss_getSelfRank, {}, [=](const WorldBoss_selfRank_Ret& ret) {
        Vo_WorldBoss_Main view;
        view.selfRankInfo = ret.selfRank;
        for (const sm_worldboss_rankreward& row : GameConfigData::Ins().Worldboss_Rankreward()) {
            const std::vector<ItemVo> reward = ItemVo::ParsItemContentStr(row.reward);
            view.rankRewardList.push_back({row.rank_start, row.rank_end, reward});
            // Both ends count: rank 7 falls into the range from 6 to 10. The loop goes on after a
            // match because the full list is needed for display, so overlapping ranges would add
            // their rewards together.
            if (row.rank_start <= ret.selfRank.rank && ret.selfRank.rank <= row.rank_end)
                std::ranges::copy(reward, std::back_inserter(view.selfRankRewardList));
        }
        done(view);
    });
}

namespace {

struct WorldBoss_ClaimRewards_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::vector<std::string> reward, reward_Gem, reward_equip;

    FIELDS(gold, cash, store, reward, reward_Gem, reward_equip)
};

}

void FightProxy::WorldBoss_ClaimRewards(int damageValId, RewardAction done) const {
    Post<WorldBoss_ClaimRewards_ret>(
        CmdCode::fight_WorldBoss_ClaimRewards, {damageValId}, [=](const WorldBoss_ClaimRewards_ret& ret) {
            takeMoney(player().baseInfo, ret);
            take(player().store, ret.store);
            // The reply brings no list of claims, so the claimed threshold is noted here. This has
            // to come before done, or a window that redraws would still show the reward as open.
            player().privateState.worldBoss_received.push_back(damageValId);
            done(rewards(ret));
        });
}

void FightProxy::WorldBoss_settle(std::int64_t damageNum, Callback<> done, Callback<> failed) const {
    // Settling changes nothing in the player's data here; a new rank or damage has to be asked for
    // again.
    const auto settled = [=](const Ret_null&) { done(); };
    Post<Ret_null>(CmdCode::fight_WorldBoss_settle, {damageNum}, settled, alsoTell(failed));
}

[[maybe_unused]] static const bool bossGivesDots = [] {
    // The dot depends on the score alone, so the two reward lists of the view can stay empty.
    RedTips::worldBoss = [](const Ins_rank& own) { return Vo_WorldBoss_Main{own, {}, {}}.isRedTip_DamageReward(); };
    return true;
}();
