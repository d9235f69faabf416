// The commands of the lucky turntable and of the flip-card event.

#include "config/rows/lotteries.h"
#include "config/rows/settings.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

static const sm_globalsettings& settings() { return GameConfigData::Ins().globalsettings(); }
static const sm_glc2& eventSettings() { return GameConfigData::Ins().glc2(); }

static void requireRunning(E_SubFunUnlockType event) {
    const auto* row = GameConfigData::Getsubfun_unlockMo(int(event));
    require(row && serverNow() >= StrParser::number<std::int64_t>(row->startTs) &&
            serverNow() < StrParser::number<std::int64_t>(row->endTs),
        ErrCode::user_shop_activeExpire);
}

static Answer drawn(const Won& won) { return {{"gold", "cash", "privateState", "store"}, toJson(won)}; }

// The table's chances add up to 1.
static const sm_activity_lottery_tree& spin() {
    const auto& prizes = GameConfigData::Ins().Activity_Lottery_Tree();
    double left = Chance::fraction();
    const sm_activity_lottery_tree* last = nullptr;
    for (const auto& prize : prizes) {
        last = &prize;
        if ((left -= prize.per) < 0) break;
    }
    require(last, ErrCode::err_const_no);
    return *last;
}

static std::string_view ticketsFor(int draws) {
    return draws == 10 ? settings().activity_lottery_tree_ten_cost : settings().activity_lottery_tree_one_cost;
}

static Answer drawAtTurntable(Call& call) {
    requireRunning(E_SubFunUnlockType::Lottory);
    Info_PrivateState& state = call.player.privateState;
    const int draws = call.arg(0);
    require(draws == 1 || draws == 10, ErrCode::paras_err);
    require(state.lotteryNum + draws <= settings().activity_lottery_allNum, ErrCode::user_shop_LimitNum);
    if (draws == 1 && state.lotteryNum_free < eventSettings().activity_lottery_FreeNum)
        ++state.lotteryNum_free;
    else
        for (const ItemVo& ticket : ItemVo::ParsItemContentStr(ticketsFor(draws))) pay(call.record, ticket);
    state.lotteryNum += draws;
    Won won;
    JsonList prizes;
    for (int draw = 0; draw < draws; ++draw) {
        const sm_activity_lottery_tree& prize = spin();
        prizes.push_back(prize.id);
        won.add(grant(call.record, prize.reward));
    }
    Answer answer = drawn(won);
    answer.more = JsonObject{{"indexReward", prizes}, {"reward", toJson(won.reward)},
        {"reward_Gem", toJson(won.reward_Gem)}, {"reward_equip", toJson(won.reward_equip)}};
    return answer;
}

// What is missing for one draw or for ten.
static Answer buyTurntableTickets(Call& call) {
    requireRunning(E_SubFunUnlockType::Lottory);
    const int draws = call.arg(0);
    require(draws == 1 || draws == 10, ErrCode::paras_err);
    Won won;
    for (ItemVo ticket : ItemVo::ParsItemContentStr(ticketsFor(draws))) {
        ticket.count -= call.player.store.GetItemNum(ticket.typeId);
        require(ticket.count > 0, ErrCode::ope_err);
        pay(call.record, {int(EnumItemType::Cash), ticket.count * settings().activity_lottery_oneCost_cash});
        won.add(grant(call.record, {ticket}));
    }
    return drawn(won);
}

static Answer openTurntableBox(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    const auto* box = GameConfigData::Getactivity_lotterynum_accumulateMo(call.arg(0));
    require(box, ErrCode::paras_err);
    require(state.lotteryNum >= box->id, ErrCode::ope_err);
    require(!contains(state.lotteryNumRewardReceived, box->id), ErrCode::active_hasgetted);
    state.lotteryNumRewardReceived.push_back(box->id);
    return drawn(grant(call.record, box->reward));
}

static Answer exchange(Call& call, const ExchangeColumns* offer, std::vector<int>& taken) {
    require(offer, ErrCode::paras_err);
    require(std::ranges::count(taken, offer->id) < offer->exchangeNum, ErrCode::user_shop_LimitNum);
    for (const ItemVo& price : ItemVo::ParsItemContentStr(offer->cost)) pay(call.record, price);
    taken.push_back(offer->id);
    return drawn(grant(call.record, offer->reward));
}

static Answer exchangeAtTurntable(Call& call) {
    requireRunning(E_SubFunUnlockType::Lottory_Exchange);
    return exchange(call, GameConfigData::Getactivity_lotteryitem_exchangeMo(call.arg(0)),
        call.player.privateState.lotteryExchange);
}

static void layOutCards(Info_PrivateState& state) {
    state.flipCard_RewardRecord.clear();
    state.flipCard_randGrandReward.clear();
    int choices = 1;
    for (const auto& row : GameConfigData::Ins().Activity_Flipcardlottery_Grandreward())
        if (state.flipCardNum_turnNum >= row.flipCount_start && state.flipCardNum_turnNum <= row.flipCount_end)
            choices = int(StrParser::Split(row.reward, ';').size());
    for (std::size_t line = 0; line < GameConfigData::Ins().Activity_Flipcardlottery_Lineids().size(); ++line)
        state.flipCard_randGrandReward.push_back(Chance::range(0, choices));
}

void turnDayOfLotteries(PlayerRecord& record) {
    Info_PrivateState& state = record.player.privateState;
    state.lotteryNum_free = 0;
    if (state.flipCard_randGrandReward.empty()) layOutCards(state);
}

static std::vector<int> completeLines(const Player& player) {
    std::vector<int> lines;
    for (std::size_t line = 0; line < player.privateState.flipCard_randGrandReward.size(); ++line)
        if (isLineComplete(player, int(line))) lines.push_back(int(line));
    return lines;
}

static Answer turnCard(Call& call) {
    requireRunning(E_SubFunUnlockType::FlipCardLottery);
    Info_PrivateState& state = call.player.privateState;
    require(state.flipCardNum_daily < eventSettings().FlipCardLotteryNum_Daily, ErrCode::user_shop_LimitNum);
    std::vector<int> down;
    for (int card = 1; card <= cardsOnBoard; ++card)
        if (!call.player.GetReward(card)) down.push_back(card);
    const std::vector<ItemVo> rewards = ItemVo::ParsItemContentStr(eventSettings().FlipCardLottery_CardRewards);
    require(!down.empty() && !rewards.empty(), ErrCode::err_const_no);
    pay(call.record, {flipTicket, 1});

    const int card = Chance::oneOf(down);
    const ItemVo& reward = Chance::oneOf(rewards);
    const std::string turned =
        std::to_string(card) + "-" + std::to_string(reward.typeId) + "-" + std::to_string(reward.count);
    const std::vector<int> before = completeLines(call.player);
    state.flipCard_RewardRecord.push_back(turned);
    ++state.flipCardNum_all;
    ++state.flipCardNum_daily;
    count(call.record, Counted::CardsFlipped);
    std::vector<int> lines = completeLines(call.player);
    std::erase_if(lines, [&](int line) { return contains(before, line); });
    grant(call.record, {reward});
    return {{"gold", "cash", "privateState", "store"},
        JsonObject{{"cardId", card}, {"cardReward", turned}, {"curUnlockLine", toJson(lines)}}};
}

static Answer buyFlipTickets(Call& call) {
    requireRunning(E_SubFunUnlockType::FlipCardLottery);
    const int tickets = call.arg(0);
    require(
        tickets >= 1 && tickets <= eventSettings().FlipCardLottery_BuyTickets_MaxNumLimit, ErrCode::user_shop_LimitNum);
    pay(call.record, {int(EnumItemType::Cash), tickets * eventSettings().FlipCardLottery_Yuanbao_BuyOneTickets});
    return drawn(grant(call.record, {{flipTicket, tickets}}));
}

// Enough complete lines pay, and the next board is laid out.
static Answer payLines(Call& call) {
    const std::vector<int> lines = completeLines(call.player);
    require(int(lines.size()) >= eventSettings().FlipCardLottery_ResetNum, ErrCode::ope_err);
    Won won;
    for (const int line : lines) won.add(grant(call.record, lineReward(call.player.privateState, line)));
    ++call.player.privateState.flipCardNum_turnNum;
    layOutCards(call.player.privateState);
    return drawn(won);
}

// The next box for turned cards.
static Answer openFlipBox(Call& call) {
    Info_PrivateState& state = call.player.privateState;
    for (const auto& box : GameConfigData::Ins().Activity_Flipcardlottery_Accumulate()) {
        if (contains(state.flipCardLottery_AccumulateReward, box.id)) continue;
        require(state.flipCardNum_all >= box.id, ErrCode::ope_err);
        state.flipCardLottery_AccumulateReward.push_back(box.id);
        return drawn(grant(call.record, box.reward));
    }
    throw Refusal{ErrCode::active_hasgetted};
}

static Answer exchangeForFlips(Call& call) {
    requireRunning(E_SubFunUnlockType::FlipCardLottery_exchange);
    return exchange(call, GameConfigData::Getactivity_flipcardlottery_exchangeMo(call.arg(0)),
        call.player.privateState.flipCardLottery_exchange);
}

void addLotteryCommands(Commands& commands) {
    commands[CmdCode::active_lottery_Tree] = drawAtTurntable;
    commands[CmdCode::active_lottery_Tree_cashExchange] = buyTurntableTickets;
    commands[CmdCode::active_lotteryNumBox_RewardReceived] = openTurntableBox;
    commands[CmdCode::active_LotteryExchangeItem] = exchangeAtTurntable;
    commands[CmdCode::active_FlipCardLottery_DrawCardReward] = turnCard;
    commands[CmdCode::active_FlipCardLottery_BuyTickets] = buyFlipTickets;
    commands[CmdCode::active_FlipCardLottery_DrawGrandReward] = payLines;
    commands[CmdCode::active_FlipCardLottery_DrawAccumulateReward] = openFlipBox;
    commands[CmdCode::active_FlipCardLottery_Exchange] = exchangeForFlips;
}

}
