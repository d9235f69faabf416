/*
 * Keeps each player's best damage against the world boss for one turn, ranks players by it and
 * pays rewards for reaching thresholds. The turn comes from the configuration and the server
 * clock, and damageOf counts stored damage only if it belongs to that turn. So nothing needs
 * resetting when a turn ends: settle does it on the player's first fight of the next.
 * addWorldBossCommands enters the handlers into the command table.
 */
#include "config/world_boss.h"

#include "config/store.h"
#include "core/str_parser.h"
#include "player/ins_rank.h"
#include "server/belongings.h"

#include <algorithm>
#include <climits>

static std::int64_t moment(std::string_view cell) { return StrParser::TryParse<std::int64_t>(cell).value_or(0); }

static const sm_worldboss_turnnum* currentTurn() {
    // The start belongs to the turn and the end does not, so two adjoining turns never overlap. A
    // cell that does not parse counts as 0: such an end means that the turn never runs.
    for (const sm_worldboss_turnnum& turn : GameConfigData::Ins().Worldboss_Turnnum())
        if (moment(turn.startTs) <= serverNow() && serverNow() < moment(turn.endTs)) return &turn;
    return nullptr;
}

// Damage counts in the turn in which it was dealt.
static std::int64_t damageOf(const PlayerRecord& record) {
    const sm_worldboss_turnnum* turn = currentTurn();
    return turn && record.bossTurn == turn->turnId ? record.bossDamage : 0;
}

static std::vector<Ins_rank> ranking(const PlayerRecord& asking) {
    std::vector<Ins_rank> ranks;
    for (const PlayerRecord& saved : Players::all()) {
        // The asking player's record in hand replaces the saved one, so the list shows their
        // latest damage.
        const PlayerRecord& record = saved.player.uid == asking.player.uid ? asking : saved;
        const Info_UserBase& base = record.player.baseInfo;
        // Players without damage in this turn are left out, which is why rankOf may find nobody.
        if (const std::int64_t damage = damageOf(record))
            ranks.push_back({0, record.player.uid, base.name, base.headImg, double(damage)});
    }
    // Equal scores keep the order of Players::all() and still get different ranks: 500, 500 and
    // 300 become 1, 2 and 3.
    std::ranges::stable_sort(ranks, std::greater(), &Ins_rank::score);
    for (std::size_t i = 0; i < ranks.size(); ++i) ranks[i].rank = int(i) + 1;
    return ranks;
}

static Ins_rank rankOf(const std::vector<Ins_rank>& ranks, const Player& player) {
    const auto own = std::ranges::find(ranks, player.uid, &Ins_rank::uid);
    // Rank 0 marks a player who is not on the list; showRanking derives selfIsHasRank from it.
    return own != ranks.end() ? *own : Ins_rank{0, player.uid, player.baseInfo.name, player.baseInfo.headImg};
}

static Answer showRanking(Call& call) {
    const std::vector<Ins_rank> ranks = ranking(call.record);
    const Ins_rank own = rankOf(ranks, call.player);
    return {{},
        JsonObject{{"rankInfo", toJson(ranks)}, {"selfRank", toJson(own)}, {"selfIsHasRank", own.rank > 0 ? 1 : 0}}};
}

static Answer showOwnRank(Call& call) {
    return {{}, JsonObject{{"selfRank", toJson(rankOf(ranking(call.record), call.player))}}};
}

static Answer showDamage(Call& call) {
    // The record holds 64 bits, but the reply stops at INT_MAX: 3000000000 is sent as 2147483647.
    return {{}, JsonObject{{"DamageVal", std::min<std::int64_t>(damageOf(call.record), INT_MAX)}}};
}

// The best fight of a turn counts.
static Answer settle(Call& call) {
    const sm_worldboss_turnnum* turn = currentTurn();
    require(turn, ErrCode::user_shop_activeExpire);
    // Stores the current turn and compares the former one in a single step. With 900 left from an
    // earlier turn, a fight of 400 first resets to 0 and then stores 400; a later 250 changes
    // nothing.
    if (std::exchange(call.record.bossTurn, turn->turnId) != turn->turnId) {
        call.record.bossDamage = 0;
        call.player.privateState.worldBoss_received.clear();
    }
    call.record.bossDamage = std::max(call.record.bossDamage, call.arg<std::int64_t>(0));
    return {};
}

static Answer claim(Call& call) {
    const sm_worldboss_turnnum* turn = currentTurn();
    require(turn, ErrCode::user_shop_activeExpire);
    std::vector<int>& received = call.player.privateState.worldBoss_received;
    for (const sm_worldboss_demagereward& row : GameConfigData::Getworldboss_demagerewardMo(turn->orderId)) {
        if (row.demageValId != call.arg(0)) continue;
        // demageValId is both the row's key and the damage it demands. Damage above 0 means that
        // settle has run in this turn and emptied received, so older claims cannot block this one.
        require(damageOf(call.record) >= row.demageValId, ErrCode::ope_err);
        require(!std::ranges::count(received, row.demageValId), ErrCode::active_hasgetted);
        received.push_back(row.demageValId);
        return {{"gold", "cash", "store"}, toJson(grant(call.record, row.reward))};
    }
    throw Refusal{ErrCode::err_const_no};
}

void addWorldBossCommands(Commands& commands) {
    commands[CmdCode::fight_WorldBoss_rankInfo] = showRanking;
    commands[CmdCode::fight_WorldBoss_getSelfRank] = showOwnRank;
    commands[CmdCode::fight_WorldBoss_getRankDamageVal] = showDamage;
    commands[CmdCode::fight_WorldBoss_settle] = settle;
    commands[CmdCode::fight_WorldBoss_ClaimRewards] = claim;
}
