/*
 * Describes the two treasure hunts to their windows and turns the server's reply to a draw into
 * things that can be shown. A hunt copies its table cells once, when it is constructed, while
 * tickets, money and draw counts are read from the player's record at each call. Both draw
 * requests end in receive, which updates the record first and then builds the list of prizes and
 * the list of new treasures and stars from it. That order matters, because the reply names
 * equipment only by uid and the stars are read from the store.
 */
#include "services/growth/treasure_hunts.h"

#include "config/rows/activities.h"
#include "config/rows/treasure_hunts.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "services/activities/active_proc.h"

#include <algorithm>

static std::array<int, 2> pairIn(const std::string& cell) { return Deconstruct<2>(StrParser::Parser(cell).CommaInt()); }

const sm_activity_time* Treasurehunt_Vo::orderMo() const { return Player::GetOrderMo(int(funType)); }

// The table keeps the time as text. Without a present edition the result is 0.
std::int64_t Treasurehunt_Vo::endTs() const {
    return orderMo() ? StrParser::number<std::int64_t>(orderMo()->endTs) : 0;
}

std::vector<Ins_FaBao> Treasurehunt_Vo::treasures(const std::string& items) {
    std::vector<Ins_FaBao> list;
    // Each item number is resolved to its table row and then to a treasure of that type; numbers
    // that fail at either step are left out.
    for (const int item : StrParser::Parser(items).CommaInt())
        if (const sm_fabao* row = sm_fabao::getFaBaoMoByTypeId(item))
            if (auto treasure = player().store.TransformFaBao(row->type, true)) list.push_back(std::move(*treasure));
    return list;
}

// The two hunts have separate draw counters. The first number of the cell is the goal: with "50,3"
// and 12 draws made, 38 are left. An empty cell gives 0.
int Treasurehunt_Vo::lotteryNum() const {
    const Info_Active& active = player().active;
    const bool isLimited = funType == E_FunUnlockType::LimitTime_TreasureHunt;
    const int drawn = isLimited ? active.limitTime_treasure_hunt_lotteryNum : active.permanentTreasureHuntLotteryNum;
    return bichu_2.empty() ? 0 : pairIn(bichu_2)[0] - drawn;
}

E_LotteryType Treasurehunt_Vo::lotteryType_one() const {
    // The record lists the hunts whose free draw is used up, by the number of their funType.
    const bool isUsed = std::ranges::count(player().active.treasure_mianfeiRecord, int(funType));
    return isUsed ? E_LotteryType::Ticket : E_LotteryType::MianFei;
}

// Computed from the current time at each call and not stored, so it gives a time even when the
// free draw is still open.
std::int64_t Treasurehunt_Vo::coolTs() const { return midnightAfter(UserProxy::GetCurrentUnixTimeStamp(), 1); }

// An empty cell means that no cost is known, and it is never handed to the parser.
static std::optional<ItemVo> costIn(const std::string& cell) {
    return cell.empty() ? std::nullopt : std::optional(firstItem(cell));
}

std::optional<ItemVo> Treasurehunt_Vo::lotteryTicket_one() const { return costIn(cost_one); }
std::optional<ItemVo> Treasurehunt_Vo::lotteryTicket_ten() const { return costIn(cost_ten); }

int Treasurehunt_Vo::ticket() const { return funType == E_FunUnlockType::LimitTime_TreasureHunt ? 804 : 803; }
int Treasurehunt_Vo::tickets() const { return player().store.GetItemNum(ticket()); }
// Any number of draws other than 1 reads the cell for ten. The second number is the amount, so a
// cell "803,10" gives 10.
int Treasurehunt_Vo::lotteryTicket(int draws) const { return pairIn(draws == 1 ? cost_one : cost_ten)[1]; }

// Only the missing tickets are charged. With 3 tickets in hand, 10 wanted and a price cell
// "1,100", the result is 7 * 100 = 700. The currency follows from the kind of hunt, not from the
// first number of the cell.
ItemVo Treasurehunt_Vo::exchangeTicket(int num) const {
    const int currency =
        int(funType == E_FunUnlockType::LimitTime_TreasureHunt ? EnumItemType::Cash : EnumItemType::Gold);
    return {currency, std::max(num - tickets(), 0) * pairIn(ticketPrice)[1]};
}

// The two tables name their price column differently, so the caller passes it as a pointer to
// member. Without a row the cells stay empty, which lotteryNum and costIn rely on.
template<class Row> static void readRow(Treasurehunt_Vo& hunt, const Row* row, TextCell Row::*ticketPrice) {
    if (!row) return;
    hunt.common_fabao = row->common_fabao;
    hunt.bichu_2 = row->bichu_2;
    hunt.ticketPrice = row->*ticketPrice;
    hunt.cost_one = row->lotteryCost_one_item;
    hunt.cost_ten = row->lotteryCost_ten_item;
    hunt.rules_desc = row->rules_desc;
    hunt.per_desc = row->per_desc;
}

// The base must get its funType first, since mo() finds the edition through it. The cells are not
// read again later, so a new edition needs a new object.
Permanent_Treasurehunt_Vo::Permanent_Treasurehunt_Vo() : Treasurehunt_Vo{E_FunUnlockType::Permanent_TreasureHunt} {
    readRow(*this, mo(), &sm_permanent_treasurehunt::exchangeOne_goldNum);
}

const sm_permanent_treasurehunt* Permanent_Treasurehunt_Vo::mo() const {
    return orderMo() ? GameConfigData::Getpermanent_treasurehuntMo(orderMo()->orderId) : nullptr;
}

ItemVo Permanent_Treasurehunt_Vo::selfGold() const { return {int(EnumItemType::Gold), player().baseInfo.gold}; }

// Covers only the gold that is short, one for one: a price of 700 with 450 gold in hand leaves
// 250, and enough gold leaves 0.
ItemVo Permanent_Treasurehunt_Vo::cash_exchangeTicket(int num) const {
    return {int(EnumItemType::Cash), std::max(gold_exchangeTicket(num).count - selfGold().count, 0)};
}

// Also true for a player with no cash at all, as long as the gold covers the price.
bool Permanent_Treasurehunt_Vo::isEnoughCash(int num) const {
    return player().baseInfo.cash >= cash_exchangeTicket(num).count;
}

limitedtime_treasurehunt_Vo::limitedtime_treasurehunt_Vo() : Treasurehunt_Vo{E_FunUnlockType::LimitTime_TreasureHunt} {
    readRow(*this, mo(), &sm_limitedtime_treasurehunt::exchangeOne_cashNum);
    up_fabao = columnOf(mo(), &sm_limitedtime_treasurehunt::up_fabao);
}

// This table is keyed by the kind of hunt as well as by the edition.
const sm_limitedtime_treasurehunt* limitedtime_treasurehunt_Vo::mo() const {
    return orderMo() ? GameConfigData::Getlimitedtime_treasurehuntMo(int(funType), orderMo()->orderId) : nullptr;
}

ItemVo limitedtime_treasurehunt_Vo::selfCash() const { return {int(EnumItemType::Cash), player().baseInfo.cash}; }

namespace {

struct TreasureHunt_ret {
    std::optional<Info_Store> store;
    std::optional<Info_Active> active;
    std::optional<Info_Task> task;
    int gold = 0, cash = 0;
    std::vector<int> posId; // the draws that brought no equipment
    std::vector<std::string> reward;
    std::vector<int> reward_equip, unlockArr, upStarArr;

    FIELDS(store, active, task, gold, cash, posId, reward, reward_equip, unlockArr, upStarArr)
};

}

// In the order of the draws.
static std::vector<ItemVo> drawn(const TreasureHunt_ret& ret, int draws) {
    // Draws count from 0, and posId decides which of two queues serves each one. For 3 draws,
    // posId 1 and equipment 70 and 71, the prizes are 70, the first reward text, then 71. Each
    // queue has its own index, and a queue that has run out adds nothing.
    std::vector<ItemVo> items;
    std::size_t plain = 0, piece = 0;
    for (int draw = 0; draw < draws; ++draw) {
        if (std::ranges::count(ret.posId, draw)) {
            if (plain >= ret.reward.size()) continue;
            for (const ItemVo& item : ItemVo::ParsItemContentStr(ret.reward[plain++])) items.push_back(item);
        } else if (piece < ret.reward_equip.size()) {
            // The reply holds only uids, so the new store must be in place before this lookup. The
            // index moves on even if the piece is not found.
            if (const Ins_Equip* equip = player().store.equip.find(ret.reward_equip[piece++])) items.push_back(*equip);
        }
    }
    return items;
}

static std::optional<Ins_FaBao> treasureOf(int item) {
    const sm_fabao* row = sm_fabao::getFaBaoMoByTypeId(item);
    auto treasure = row ? player().store.TransformFaBao(row->type, true) : std::nullopt;
    // The mark is set on the returned copy and not in the player's store.
    if (treasure) treasure->isUnlock = true;
    return treasure;
}

// Several stars of one treasure are shown one after the other, up to the one that it has now.
static FaBaoUnlock_UpSatr_Vo changes(const TreasureHunt_ret& ret) {
    FaBaoUnlock_UpSatr_Vo view;
    for (const int item : ret.unlockArr)
        if (const auto treasure = treasureOf(item)) view.unlockFabao.push_back(*treasure);
    std::vector<int> seen;
    // An item occurs once for each star gained, so repeats are counted together and handled at the
    // first occurrence.
    for (const int item : ret.upStarArr) {
        if (std::ranges::count(seen, item)) continue;
        seen.push_back(item);
        const auto treasure = treasureOf(item);
        if (!treasure) continue;
        const Ins_FaBao* owned = player().store.fabao_star.find(treasure->type);
        const int star = owned ? owned->star : 1, gained = int(std::ranges::count(ret.upStarArr, item));
        // Counts up to the present star: with star 4 and 3 gained, left runs 2, 1, 0 and the
        // entries show 2, 3, 4. The lower bound of 1 matters when more gains are listed than the
        // star allows.
        for (int left = gained - 1; left >= 0; --left) {
            view.upStarFabao.push_back(*treasure);
            view.upStarFabao.back().star = std::max(star - left, 1);
        }
    }
    return view;
}

static void receive(const TreasureHunt_ret& ret, int draws, const ActiveProc::HuntAction& done) {
    // The store comes first because drawn and changes both read it. The callback comes last, so it
    // sees the new money, tasks and counters too.
    take(player().store, ret.store);
    take(player().active, ret.active);
    take(player().task, ret.task);
    takeMoney(player().baseInfo, ret);
    done(drawn(ret, draws), changes(ret));
}

// The type goes to the server and is also used as the number of draws when the reply is unpacked,
// so it has to be the real count.
void ActiveProc::TreasureHunt_LotteryReward(E_FunUnlockType funType, int type, HuntAction done) const {
    Post<TreasureHunt_ret>(CmdCode::active_treasureHunt_lotteryReward, {funType, type},
        [=](const TreasureHunt_ret& ret) { receive(ret, type, done); });
}

void ActiveProc::PermanentTreasureHunt_LotteryReward(int type, HuntAction done) const {
    Post<TreasureHunt_ret>(CmdCode::active_permanentTreasureHunt_lotteryReward, {type},
        [=](const TreasureHunt_ret& ret) { receive(ret, type, done); });
}
