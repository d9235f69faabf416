// The commands of the world boss: its fights, its ranking and its rewards.

#include "config/rows/world_boss.h"

#include "config/store.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/records/ins_rank.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"
#include "server/progress.h"
#include "server/rivals.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace StandIn {

using StrParser::number;

static const sm_worldboss_turnnum* currentTurn() {
    for (const sm_worldboss_turnnum& turn : GameConfigData::Ins().Worldboss_Turnnum())
        if (isOn(turn, serverNow())) return &turn;
    return nullptr;
}

int worldBossGate() { return currentTurn() ? currentTurn()->gateId : 0; }

// A round is known by its first day: tables that are packed anew count their turns from 1 again.
static int roundOf(const sm_worldboss_turnnum* turn) { return turn ? tsDay(number<std::int64_t>(turn->startTs)) : 0; }
static int currentRound() { return roundOf(currentTurn()); }

static std::int64_t damageOf(const PlayerRecord& record) { return record.bossDamage.get(currentRound()); }

static double partDone(const sm_worldboss_turnnum& turn) {
    const double length = std::max(double(number<std::int64_t>(turn.endTs) - number<std::int64_t>(turn.startTs)), 1.0);
    return std::clamp(double(serverNow() - number<std::int64_t>(turn.startTs)) / length, 0.0, 1.0);
}

// They need the whole turn to get as far as they do.
static void addRivals(std::vector<Ins_rank>& ranks, int round) {
    const sm_worldboss_turnnum* turn = currentTurn();
    const double part = turn && roundOf(turn) == round ? partDone(*turn) : 1;
    for (const Rival& rival : rivals()) {
        const Player& player = rival.record.player;
        if (const double damage = std::floor(rival.bossDamage * part); damage > 0)
            ranks.push_back({0, player.uid, player.baseInfo.name, player.baseInfo.headImg, damage});
    }
}

static std::vector<Ins_rank> ranking(const PlayerRecord& asking, int round) {
    std::vector<Ins_rank> ranks;
    if (!round) return ranks;
    for (const PlayerRecord& saved : Players::all()) {
        const PlayerRecord& record = saved.player.uid == asking.player.uid ? asking : saved;
        const Info_UserBase& base = record.player.baseInfo;
        if (const std::int64_t damage = record.bossDamage.get(round))
            ranks.push_back({0, record.player.uid, base.name, base.headImg, double(damage)});
    }
    addRivals(ranks, round);
    std::ranges::stable_sort(ranks, std::greater(), &Ins_rank::score);
    for (std::size_t i = 0; i < ranks.size(); ++i) ranks[i].rank = int(i) + 1;
    return ranks;
}

static Ins_rank rankOf(const std::vector<Ins_rank>& ranks, const Player& player) {
    const auto own = std::ranges::find(ranks, player.uid, &Ins_rank::uid);
    return own != ranks.end() ? *own : Ins_rank{0, player.uid, player.baseInfo.name, player.baseInfo.headImg};
}

static Answer showBossRanking(Call& call) {
    const std::vector<Ins_rank> ranks = ranking(call.record, currentRound());
    const Ins_rank own = rankOf(ranks, call.player);
    return {{},
        JsonObject{{"rankInfo", toJson(ranks)}, {"selfRank", toJson(own)}, {"selfIsHasRank", own.rank > 0 ? 1 : 0}}};
}

static Answer showOwnRank(Call& call) {
    return {{}, JsonObject{{"selfRank", toJson(rankOf(ranking(call.record, currentRound()), call.player))}}};
}

static Answer showDamage(Call& call) {
    return {{}, JsonObject{{"DamageVal", std::min<std::int64_t>(damageOf(call.record), INT_MAX)}}};
}

void turnBoss(PlayerRecord& record) {
    const int last = std::exchange(record.bossRound, currentRound());
    if (last == record.bossRound) return;
    record.player.privateState.worldBoss_received.clear();
    const int rank = rankOf(ranking(record, last), record.player).rank;
    for (const sm_worldboss_rankreward& row : GameConfigData::Ins().Worldboss_Rankreward())
        if (row.rank_start <= rank && rank <= row.rank_end)
            sendLetter(record,
                {.sender_name = "擂台管事",
                    .title = "世界首领排名奖励",
                    .content = "上一轮擂台已经清点完毕，您的伤害排在第" + std::to_string(rank) +
                        "名。\n奖品随信送到，首领说下次别打脸。",
                    .appendix = row.reward});
}

// The best fight of a turn counts.
static Answer settleBossFight(Call& call) {
    turnBoss(call.record);
    require(call.record.bossRound, ErrCode::user_shop_activeExpire);
    std::int64_t& best = call.record.bossDamage[call.record.bossRound];
    best = std::max(best, call.arg<std::int64_t>(0));
    return {};
}

static Answer claim(Call& call) {
    const sm_worldboss_turnnum* turn = currentTurn();
    require(turn, ErrCode::user_shop_activeExpire);
    std::vector<int>& received = call.player.privateState.worldBoss_received;
    for (const sm_worldboss_demagereward& row : GameConfigData::Getworldboss_demagerewardMo(turn->orderId)) {
        if (row.demageValId != call.arg(0)) continue;
        require(damageOf(call.record) >= row.demageValId, ErrCode::ope_err);
        require(!std::ranges::count(received, row.demageValId), ErrCode::active_hasgetted);
        received.push_back(row.demageValId);
        return {{"gold", "cash", "store"}, toJson(grant(call.record, row.reward))};
    }
    throw Refusal{ErrCode::err_const_no};
}

void addWorldBossCommands(Commands& commands) {
    commands[CmdCode::fight_WorldBoss_rankInfo] = showBossRanking;
    commands[CmdCode::fight_WorldBoss_getSelfRank] = showOwnRank;
    commands[CmdCode::fight_WorldBoss_getRankDamageVal] = showDamage;
    commands[CmdCode::fight_WorldBoss_settle] = settleBossFight;
    commands[CmdCode::fight_WorldBoss_ClaimRewards] = claim;
}

}
