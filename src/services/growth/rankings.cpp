/*
 * Fetches rankings and milestone rewards and turns the replies into what the windows show. A
 * ranking passes through shown, which cuts it to the configured length. Milestones pass through
 * list, which joins the config rows with the player named for each and with the claims already
 * made. The claim requests write those claims and the red dot flags into privateState, where list
 * and isHasRedTip_Rank read them later. Stages and fight power keep separate claims and flags, so
 * each request has to touch the right pair.
 */
#include "services/growth/rankings.h"

#include "config/rows/gates.h"
#include "config/rows/rankings.h"
#include "config/rows/settings.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"
#include "services/fights/fight_proxy.h"

#include <algorithm>

constexpr int byStage = 1; // all other rankings count the fight power

namespace {

// The ordinary rankings and that of the world boss share this reply, but only GetRankInfo passes
// the two reward flags on.
struct rank_ret {
    std::vector<Ins_rank> rankInfo;
    Ins_rank selfRank;
    int selfIsHasRank = 0;
    bool isExistFinishReward = false, isExistFinishReward_other = false;

    FIELDS(rankInfo, selfRank, selfIsHasRank, isExistFinishReward, isExistFinishReward_other)
};

}

static RankInfo shown(const rank_ret& ret, int length) {
    RankInfo info{ret.rankInfo, ret.selfRank, ret.selfIsHasRank == 1};
    // The minimum makes resize shorten the list and never pad it with blank rows. The maximum
    // catches a negative length, which would turn into a huge unsigned number and let everything
    // through. For 100 rows, a length of 50 leaves 50 and a length of -1 leaves none. The player's
    // own rank is kept apart and survives the cut.
    info.rankInfo.resize(std::min(info.rankInfo.size(), std::size_t(std::max(length, 0))));
    return info;
}

void FightProxy::GetRankInfo(int type, Callback<const RankInfo&> done) const {
    Post<rank_ret>(CmdCode::fight_rankInfo, {type}, [=](const rank_ret& ret) {
        const sm_globalsettings& rules = GameConfigData::Ins().globalsettings();
        const bool isStages = type == byStage;
        RankInfo info = shown(ret, isStages ? rules.Rank_MainGateIndex_ShowRank : rules.Rank_FightPower_ShowRank);
        info.explain = isStages ? rules.Rank_MainGateIndex_Explain : rules.Rank_FightPower_Explain;
        info.isExistFinishReward = ret.isExistFinishReward;
        info.isExistFinishReward_other = ret.isExistFinishReward_other;
        // In the stage ranking the score is a stage number, which is resolved here to its config
        // row. This comes after the cut, so only rows that will be shown are looked up. In the
        // other rankings mo is left alone.
        if (isStages) {
            for (Ins_rank& row : info.rankInfo) row.mo = sm_gate::GetMoByGateNum(int(row.score));
            info.selfRank.mo = sm_gate::GetMoByGateNum(int(info.selfRank.score));
        }
        done(info);
    });
}

void FightProxy::WorldBoss_RankInfo(Callback<const RankInfo&> done) const {
    // Only the rows and the player's own rank are filled in here; the explanation and the reward
    // flags keep their defaults.
    Post<rank_ret>(CmdCode::fight_WorldBoss_rankInfo, {},
        [=](const rank_ret& ret) { done(shown(ret, GameConfigData::Ins().glc2().WorldBoss_RankShow)); });
}

// The other player's data are complete enough for a Vo_Hero and the windows of equipment.
void FightProxy::GetUidEquipInfo(const std::string& uid, Callback<const Player&> done) const {
    Post<Player>(CmdCode::fight_rank_uidEquipInfo, {uid}, [=](const Player& other) { done(other); });
}

namespace {

struct rankReward_ret {
    OrderedMap<int, Ins_rank> rankReward;
    FIELDS(rankReward)
};

}

// The two reward tables differ in the column that holds the milestone, so the caller passes a
// pointer to that member, from which Row is deduced. Take milestones 10, 20 and 30, a reply that
// names players for 10 and 20, and a claim made for 10: the first becomes Draw, the second Finish,
// and the third keeps its default state.
template<class Rows, class Row> static void list(const Rows& rows, int Row::*milestone, const rankReward_ret& ret,
    const std::vector<int>& taken, const FightProxy::Milestones& done) {
    std::vector<rankReward> all;
    for (const Row& row : rows) {
        rankReward& entry = all.emplace_back();
        // This field holds the milestone of either table, so for the fight power rewards it is a
        // fight power and not a stage.
        entry.passGateId = row.*milestone;
        entry.conditionName = row.name;
        entry.reward = ItemVo::ParsItemContentStr(row.reward);
        const Ins_rank* first = ret.rankReward.find(entry.passGateId);
        // A milestone that the reply does not name stays in the list with its condition and
        // reward, but without a player.
        if (!first) continue;
        entry.uid = first->uid;
        entry.headImg = first->headImg;
        entry.name = first->name;
        entry.type = std::ranges::count(taken, entry.passGateId) ? Enum_RankRewardReceiveType::Draw
                                                                 : Enum_RankRewardReceiveType::Finish;
    }
    // The second argument is the number of rewards that can be claimed now.
    done(all, std::ranges::count(all, Enum_RankRewardReceiveType::Finish, &rankReward::type));
}

void FightProxy::GetMainGateRankRewardInfo(Milestones done) const {
    Post<rankReward_ret>(CmdCode::fight_rank_GetMainGateRankRewardInfo, {}, [=](const rankReward_ret& ret) {
        list(GameConfigData::Ins().Rank_Passgatereward(), &sm_rank_passgatereward::passGateId, ret,
            player().privateState.rankReward_drawed_MainGate, done);
    });
}

void FightProxy::GetFightPowerRankRewardInfo(Milestones done) const {
    Post<rankReward_ret>(CmdCode::fight_rank_GetFightPowerRankRewardInfo, {}, [=](const rankReward_ret& ret) {
        list(GameConfigData::Ins().Rank_Fightpowerreward(), &sm_rank_fightpowerreward::fightPower, ret,
            player().privateState.rankReward_drawed_fightPower, done);
    });
}

namespace {

// Single claims and the claim for a whole ranking share this reply. The two lists of claims at its
// end are read only by ReceiveRankReward.
struct RankRewardRedMask {
    std::optional<Info_Task> task;
    int redTip = 0;
    std::vector<std::string> reward;
    std::vector<int> reward_Gem, reward_equip;
    std::optional<Info_Store> store;
    int cash = 0, gold = 0;
    std::vector<int> rankReward_drawed_fightPower, rankReward_drawed_MainGate;

    FIELDS(task, redTip, reward, reward_Gem, reward_equip, store, cash, gold, rankReward_drawed_fightPower,
        rankReward_drawed_MainGate)
};

}

static void takeGoods(const RankRewardRedMask& ret) {
    take(player().store, ret.store);
    take(player().task, ret.task);
    takeMoney(player().baseInfo, ret);
}

void FightProxy::ReceiveRankReward_MainGate(int gateId, RewardAction done) const {
    Post<RankRewardRedMask>(
        CmdCode::fight_rank_ReceiveRankReward_MainGate, {gateId}, [=](const RankRewardRedMask& ret) {
            // A single claim adds the milestone that was asked for, while the red dot takes its
            // new value from the reply. Both are in place before done runs, so a redrawn window is
            // up to date.
            player().privateState.rankReward_drawed_MainGate.push_back(gateId);
            player().privateState.redTip_RewardMainGateRank = ret.redTip;
            takeGoods(ret);
            done(rewards(ret));
        });
}

void FightProxy::ReceiveRankReward_FightPower(int fightPower, RewardAction done) const {
    Post<RankRewardRedMask>(
        CmdCode::fight_rank_ReceiveRankReward_FightPower, {fightPower}, [=](const RankRewardRedMask& ret) {
            player().privateState.rankReward_drawed_fightPower.push_back(fightPower);
            player().privateState.redTip_RewardFightPowerRank = ret.redTip;
            takeGoods(ret);
            done(rewards(ret));
        });
}

void FightProxy::ReceiveRankReward(int type, RewardAction done) const {
    Post<RankRewardRedMask>(CmdCode::fight_rank_ReceiveRankReward, {type}, [=](const RankRewardRedMask& ret) {
        Info_PrivateState& state = player().privateState;
        (type == byStage ? state.redTip_RewardMainGateRank : state.redTip_RewardFightPowerRank) = ret.redTip;
        // Here the list from the reply replaces the player's whole, as one request can claim
        // several milestones. Only the list of the chosen ranking is replaced; a type other than
        // byStage counts as fight power, both here and for the flag above.
        if (type == byStage)
            state.rankReward_drawed_MainGate = ret.rankReward_drawed_MainGate;
        else
            state.rankReward_drawed_fightPower = ret.rankReward_drawed_fightPower;
        takeGoods(ret);
        done(rewards(ret));
    });
}

bool FightProxy::isHasRedTip_Rank() {
    const Info_PrivateState& state = player().privateState;
    // The flags are numbers, and only the value 1 shows a dot. One of the two rankings is enough.
    return state.redTip_RewardMainGateRank == 1 || state.redTip_RewardFightPowerRank == 1;
}

// The bool exists for its initializer, which hooks the check into the red dots at program start,
// without a call from elsewhere.
[[maybe_unused]] static const bool rankingsGiveDots = [] {
    RedTips::rank = FightProxy::isHasRedTip_Rank;
    return true;
}();
