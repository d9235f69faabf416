// The commands of the rankings and of their rewards.

#include "config/rows/rankings.h"
#include "config/rows/gates.h"
#include "config/store.h"
#include "player/records/ins_rank.h"
#include "server/belongings.h"
#include "server/progress.h"
#include "server/rivals.h"

#include <algorithm>

namespace StandIn {

enum class Board { Stages = 1, FightPower };

// What a board gives rewards for once anybody has reached it: the id of a stage, or a fight power.
struct Milestone {
    int id = 0, score = 0;
    std::string reward;
};

static std::vector<Milestone> milestonesOf(Board board) {
    std::vector<Milestone> list;
    if (board == Board::FightPower) {
        for (const sm_rank_fightpowerreward& row : GameConfigData::Ins().Rank_Fightpowerreward())
            list.push_back({row.fightPower, row.fightPower, row.reward});
        return list;
    }
    for (const sm_rank_passgatereward& row : GameConfigData::Ins().Rank_Passgatereward())
        if (const sm_gate* gate = GameConfigData::GetgateMo(row.passGateId))
            list.push_back({row.passGateId, gate->gateNum, row.reward});
    return list;
}

static int scoreOf(const Player& player, Board board) {
    return board == Board::Stages ? player.gates.maxPassGateNumId() : player.FightPower();
}

static Ins_rank lineOf(const Player& player, Board board, int rank = 0) {
    const Info_UserBase& base = player.baseInfo;
    return {rank, player.uid, base.name, base.headImg, double(scoreOf(player, board))};
}

// Everybody as saved, but who asks as the command finds him; then the rivals.
static std::vector<PlayerRecord> everybody(const PlayerRecord& asking) {
    std::vector<PlayerRecord> all = Players::all();
    const auto own =
        std::ranges::find(all, asking.player.uid, [](const PlayerRecord& other) { return other.player.uid; });
    own == all.end() ? all.push_back(asking) : void(*own = asking);
    for (const Rival& rival : rivals()) all.push_back(rival.record);
    return all;
}

bool reachMilestones(PlayerRecord& record, std::int64_t moment) {
    const std::size_t known = record.milestones.size();
    for (const Board board : {Board::Stages, Board::FightPower}) {
        const int score = scoreOf(record.player, board);
        for (const Milestone& milestone : milestonesOf(board))
            if (score >= milestone.score && !record.milestones.contains(milestone.id))
                record.milestones[milestone.id] = moment;
    }
    return record.milestones.size() > known;
}

void noteMilestones(PlayerRecord& record) {
    if (reachMilestones(record, serverNow())) updateRankTips(record);
}

// Who was the first at each milestone that anybody has reached.
static OrderedMap<int, Ins_rank> firstOnes(const std::vector<PlayerRecord>& all, Board board) {
    OrderedMap<int, Ins_rank> first;
    for (const Milestone& milestone : milestonesOf(board)) {
        const PlayerRecord* winner = nullptr;
        for (const PlayerRecord& record : all) {
            const std::int64_t* moment = record.milestones.find(milestone.id);
            if (moment && (!winner || *moment < *winner->milestones.find(milestone.id))) winner = &record;
        }
        if (winner) first[milestone.id] = lineOf(winner->player, board, 1);
    }
    return first;
}

static std::vector<int>& takenOf(Player& player, Board board) {
    Info_PrivateState& state = player.privateState;
    return board == Board::Stages ? state.rankReward_drawed_MainGate : state.rankReward_drawed_fightPower;
}

static std::vector<Milestone> claimable(const std::vector<PlayerRecord>& all, Player& player, Board board) {
    const auto reached = firstOnes(all, board);
    std::vector<Milestone> list = milestonesOf(board);
    std::erase_if(list, [&](const Milestone& milestone) {
        return !reached.contains(milestone.id) || std::ranges::count(takenOf(player, board), milestone.id);
    });
    return list;
}

static int& tipOf(Player& player, Board board) {
    Info_PrivateState& state = player.privateState;
    return board == Board::Stages ? state.redTip_RewardMainGateRank : state.redTip_RewardFightPowerRank;
}

void updateRankTips(PlayerRecord& record) {
    const std::vector<PlayerRecord> all = everybody(record);
    for (const Board board : {Board::Stages, Board::FightPower})
        tipOf(record.player, board) = !claimable(all, record.player, board).empty();
}

static Board boardOf(int type) { return type == int(Board::Stages) ? Board::Stages : Board::FightPower; }

static Answer showRanking(Call& call) {
    constexpr std::size_t longest = 100;
    const Board board = boardOf(call.arg(0)), other = board == Board::Stages ? Board::FightPower : Board::Stages;
    const std::vector<PlayerRecord> all = everybody(call.record);
    std::vector<Ins_rank> ranks;
    for (const PlayerRecord& record : all)
        if (const Ins_rank line = lineOf(record.player, board); line.score > 0) ranks.push_back(line);
    std::ranges::stable_sort(ranks, std::greater(), &Ins_rank::score);
    Ins_rank own = lineOf(call.player, board);
    for (std::size_t i = 0; i < ranks.size(); ++i) {
        ranks[i].rank = int(i) + 1;
        if (ranks[i].uid == own.uid) own = ranks[i];
    }
    ranks.resize(std::min(ranks.size(), longest));
    return {{},
        JsonObject{{"rankInfo", toJson(ranks)}, {"selfRank", toJson(own)}, {"selfIsHasRank", own.rank > 0 ? 1 : 0},
            {"isExistFinishReward", !claimable(all, call.player, board).empty()},
            {"isExistFinishReward_other", !claimable(all, call.player, other).empty()}}};
}

template<Board board> static Answer showMilestones(Call& call) {
    return {{}, JsonObject{{"rankReward", toJson(firstOnes(everybody(call.record), board))}}};
}

// What others may see of a player: the heroes, and what they wear.
static Answer showPlayer(Call& call) {
    const auto uid = call.arg<std::string>(0);
    for (const PlayerRecord& record : everybody(call.record)) {
        const Player& player = record.player;
        if (player.uid != uid) continue;
        Player seen;
        seen.baseInfo.name = player.baseInfo.name;
        seen.baseInfo.shortId = player.baseInfo.shortId;
        seen.baseInfo.headImg = player.baseInfo.headImg;
        seen.baseInfo.level = player.baseInfo.level;
        seen.gates.evolveMaxId_left = player.gates.evolveMaxId_left;
        seen.gates.evolveMaxId_right = player.gates.evolveMaxId_right;
        seen.store = player.store;
        seen.store.items.clear();
        seen.store.gemStore.clear();
        seen.store.equip.clear();
        for (const Ins_Equip* piece : player.store.worn()) seen.store.equip[piece->uidNumber()] = *piece;
        return {{},
            JsonObject{{"heros", toJson(player.heros)}, {"store", toJson(seen.store)}, {"gates", toJson(seen.gates)},
                {"baseInfo", toJson(seen.baseInfo)}}};
    }
    throw Refusal{ErrCode::user_interact_no_err};
}

static Answer claim(
    Call& call, Board board, const std::vector<Milestone>& milestones, const std::vector<PlayerRecord>& all) {
    Won won;
    for (const Milestone& milestone : milestones) {
        won.add(grant(call.record, milestone.reward));
        takenOf(call.player, board).push_back(milestone.id);
    }
    int& tip = tipOf(call.player, board);
    tip = !claimable(all, call.player, board).empty();
    Json answer = toJson(won);
    JsonObject more = *answer.object();
    more.emplace_back("redTip", tip);
    return {{"gold", "cash", "store", "task", "rankReward_drawed_MainGate", "rankReward_drawed_fightPower"}, more};
}

template<Board board> static Answer claimOne(Call& call) {
    const int id = call.arg(0);
    require(!std::ranges::count(takenOf(call.player, board), id), ErrCode::active_hasgetted);
    const std::vector<PlayerRecord> all = everybody(call.record);
    std::vector<Milestone> open = claimable(all, call.player, board);
    std::erase_if(open, [id](const Milestone& milestone) { return milestone.id != id; });
    require(!open.empty(), ErrCode::ope_err);
    return claim(call, board, open, all);
}

static Answer claimAll(Call& call) {
    const Board board = boardOf(call.arg(0));
    const std::vector<PlayerRecord> all = everybody(call.record);
    const std::vector<Milestone> open = claimable(all, call.player, board);
    require(!open.empty(), ErrCode::ope_err);
    return claim(call, board, open, all);
}

void addRankingCommands(Commands& commands) {
    commands[CmdCode::fight_rankInfo] = showRanking;
    commands[CmdCode::fight_rank_uidEquipInfo] = showPlayer;
    commands[CmdCode::fight_rank_GetMainGateRankRewardInfo] = showMilestones<Board::Stages>;
    commands[CmdCode::fight_rank_GetFightPowerRankRewardInfo] = showMilestones<Board::FightPower>;
    commands[CmdCode::fight_rank_ReceiveRankReward_MainGate] = claimOne<Board::Stages>;
    commands[CmdCode::fight_rank_ReceiveRankReward_FightPower] = claimOne<Board::FightPower>;
    commands[CmdCode::fight_rank_ReceiveRankReward] = claimAll;
}

}
