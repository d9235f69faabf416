/*
 * Answers what the flip-card event shows, from the config tables and the player's private state,
 * and sends the request that turns a card. The reply to that request is written into the player's
 * records first, and the screen's callback runs last, so views that are asked from it already see
 * the new board. The milestone boxes are handled one at a time, in the order of their table. Red
 * dots for the box and the shop are hooked in at start-up.
 */
#include "services/activities/flip_cards.h"

#include "config/rows/items.h"
#include "config/rows/lotteries.h"
#include "config/rows/settings.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"
#include "services/activities/active_proc.h"

static const sm_glc2& cardSettings() { return GameConfigData::Ins().glc2(); }

int FlipCardLottery_AccumulateReward::lotteryNum() const { return state().flipCardNum_all; }
// The id of a box is also its threshold: box 15 opens once 15 cards have been turned in all.
bool FlipCardLottery_AccumulateReward::isCanReceived() const { return lotteryNum() >= numId; }

bool FlipCardLottery_AccumulateReward::isHasReceived() const {
    return std::ranges::count(state().flipCardLottery_AccumulateReward, numId);
}

const sm_activity_flipcardlottery_accumulate* FlipCardLottery_AccumulateReward::mo() const {
    return GameConfigData::Getactivity_flipcardlottery_accumulateMo(numId);
}

std::vector<ItemVo> FlipCardLottery_AccumulateReward::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(mo(), &sm_activity_flipcardlottery_accumulate::reward));
}

bool filpCardLottery::grandRward::isUnlock() const { return isLineComplete(player(), id); }
std::vector<ItemVo> filpCardLottery::grandRward::reward() const { return lineReward(state(), id); }

// Returns the count of the first item type of this kind in the store. Counts of several types of
// one kind are not added up; 0 means that the player has none.
static int firstOwned(EnumItemType kind) {
    for (const auto& [type, count] : player().store.items)
        if (const sm_item* row = GameConfigData::GetitemMo(type); row && row->itemType == int(kind)) return count;
    return 0;
}

int filpCardLottery::lotteryTicketNum() const { return firstOwned(EnumItemType::LotteryItem_FlipCard); }
int filpCardLottery::lotteryActiveItemNum() const { return firstOwned(EnumItemType::LingSheGuo); }

int filpCardLottery::dailyCanFlipCardNum() const {
    // A count above the daily limit gives 0, not a negative number of cards.
    return std::max(cardSettings().FlipCardLotteryNum_Daily - state().flipCardNum_daily, 0);
}

std::int64_t filpCardLottery::dailyFlipCardEndTs() const {
    return midnightAfter(UserProxy::GetCurrentUnixTimeStamp(), 1);
}

std::int64_t filpCardLottery::activeEndTs() const {
    const auto* row = GameConfigData::Getsubfun_unlockMo(int(E_SubFunUnlockType::FlipCardLottery));
    // The table keeps the end as text, hence the parsing. 0 stands for a missing row.
    return row ? StrParser::number<std::int64_t>(row->endTs) : 0;
}

OrderedMap<int, std::optional<ItemVo>> filpCardLottery::GetCards() const {
    OrderedMap<int, std::optional<ItemVo>> board;
    for (int card = 1; card <= cardsOnBoard; ++card) board[card] = player().GetReward(card);
    return board;
}

std::vector<filpCardLottery::grandRward> filpCardLottery::GetGrandRward() const {
    std::vector<grandRward> lines;
    // A line's id is its position in this list, counted from 0, while the cards are counted from
    // 1.
    for (std::size_t line = 0; line < state().flipCard_randGrandReward.size(); ++line) lines.push_back({int(line)});
    return lines;
}

bool filpCardLottery::isRefersh() const {
    // The lines are counted anew from the turned cards, so this turns true as soon as the last
    // card needed is recorded.
    return std::ranges::count_if(GetGrandRward(), &grandRward::isUnlock) >= cardSettings().FlipCardLottery_ResetNum;
}

std::vector<Ins_ExchangeItem> filpCardLottery::GetExchangeItem() const {
    return exchangeOffers(GameConfigData::Ins().Activity_Flipcardlottery_Exchange(), state().flipCardLottery_exchange);
}

bool filpCardLottery::exchange_redTip() const {
    // The flag silences the dot for the rest of the run, even when an offer becomes affordable
    // later.
    return ActiveProc::Instance().filpCardLottery_exchangeRedTip && canExchangeAny(GetExchangeItem());
}

int filpCardLottery::LotteryTicketItemVo::costYuanbaoNum() const {
    return cardSettings().FlipCardLottery_Yuanbao_BuyOneTickets * buyNum;
}

// Finds the first box that is not both reached and taken, so a reached box holds back the later
// ones until it is taken. Progress runs from the box before: with boxes at 5 and 15, the first
// taken and 8 cards turned, it is (8 - 5) / (15 - 5) = 0.3. A reached box that still waits can be
// above 1. The rows must come in rising order of id, because each one is measured from the row
// before it.
std::optional<FlipCardLottery_AccumulateReward> ActiveProc::GetAccumulateBox_FlipCardLottery() {
    const int turned = state().flipCardNum_all;
    int before = 0;
    for (const auto& row : GameConfigData::Ins().Activity_Flipcardlottery_Accumulate()) {
        FlipCardLottery_AccumulateReward box{row.id};
        if (turned > before) box.progress = float(turned - before) / float(row.id - before);
        if (!box.isCanReceived() || !box.isHasReceived()) return box;
        before = row.id;
    }
    return std::nullopt;
}

namespace {

struct FlipCardLottery_Ret {
    int gold = 0, cash = 0, cardId = 0;
    std::optional<Info_Store> store;
    std::optional<Info_PrivateState> privateState;
    std::string cardReward; // card-type-count
    std::vector<int> curUnlockLine;

    FIELDS(gold, cash, cardId, store, privateState, cardReward, curUnlockLine)
};

}

void ActiveProc::FlipCardLottery_DrawReward(
    Callback<int, const ItemVo&, const std::vector<int>&> done, Callback<> refused) const {
    const auto show = [=](const FlipCardLottery_Ret& ret) {
        Player& own = UserProxy::player;
        // Money, store and state are taken over before the callback, which may read them.
        takeMoney(own.baseInfo, ret);
        take(own.store, ret.store);
        take(own.privateState, ret.privateState);
        const std::vector<int> reward = StrParser::Explode<int>(ret.cardReward, '-');
        // The text "7-601-20" gives 20 of item 601. Anything but three parts gives an empty item,
        // and the card number comes from its own field, not from the text.
        done(ret.cardId, reward.size() == 3 ? ItemVo(reward[1], reward[2]) : ItemVo(), ret.curUnlockLine);
    };
    Post<FlipCardLottery_Ret>(CmdCode::active_FlipCardLottery_DrawCardReward, {}, show, alsoTell(refused));
}

// No box left means no dot. The shop's dot goes through the flag that mutes it after a look.
[[maybe_unused]] static const bool cardsGiveDots = [] {
    RedTips::flipCardBox = [] {
        const auto box = ActiveProc::GetAccumulateBox_FlipCardLottery();
        return box && box->isCanReceived() && !box->isHasReceived();
    };
    RedTips::flipCardExchange = [] { return filpCardLottery().exchange_redTip(); };
    return true;
}();
