/*
 * Answers what the lucky turntable shows, and carries out a draw. The views combine the config
 * tables with the draw count, the records and the tickets of the player, and keep nothing between
 * calls. A draw posts the number of turns, takes the reply's money, store and state into the
 * player's records, and only then builds the list of prizes, since the gems among them are looked
 * up in the new store. Start-up hooks connect the red dots of the wheel, its boxes and its shop.
 */
#include "services/activities/lottery_tree.h"

#include "config/rows/lotteries.h"
#include "config/rows/settings.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"
#include "services/activities/active_proc.h"

constexpr int exchangeCoin = 601;
constexpr int offTheWheel = 1; // the position of prizes that have no place on it

static const sm_globalsettings& settings() { return GameConfigData::Ins().globalsettings(); }
static ItemVo owned(int type) { return {type, player().store.GetItemNum(type)}; }

const sm_activity_lotterynum_accumulate* LotteryNumRewardBox::mo() const {
    return GameConfigData::Getactivity_lotterynum_accumulateMo(numId);
}

std::vector<ItemVo> LotteryNumRewardBox::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(mo(), &sm_activity_lotterynum_accumulate::reward));
}

// The id of a box is the number of draws that opens it, and also the mark that is recorded when it
// is taken.
bool LotteryNumRewardBox::isCanReceived() const { return state().lotteryNum >= numId; }
bool LotteryNumRewardBox::isHasReceived() const { return std::ranges::count(state().lotteryNumRewardReceived, numId); }

bool LotteryTree_PrizeItem::ExchangeLottery::isCanExchange() const { return player().baseInfo.cash >= cash; }
int LotteryTree_PrizeItem::ExchangeLottery::cash_miss() const { return std::max(cash - player().baseInfo.cash, 0); }

// The limit covers the draws of the whole event. The red dot asks for at least 1, so a result of 0
// or below shows none.
int LotteryTree_PrizeItem::lotteryNum_can() const { return settings().activity_lottery_allNum - state().lotteryNum; }
int LotteryTree_PrizeItem::lotteryNum_already() const { return state().lotteryNum; }
ItemVo LotteryTree_PrizeItem::cost_one() const { return firstItem(settings().activity_lottery_tree_one_cost); }
ItemVo LotteryTree_PrizeItem::cost_ten() const { return firstItem(settings().activity_lottery_tree_ten_cost); }
ItemVo LotteryTree_PrizeItem::cost_self() const { return owned(cost_one().typeId); }
ItemVo LotteryTree_PrizeItem::ExchangeItem() const { return owned(exchangeCoin); }

E_ShopBuyType LotteryTree_PrizeItem::buyType() const {
    // Free draws have a counter of their own, apart from the total.
    const bool isFree = state().lotteryNum_free < GameConfigData::Ins().glc2().activity_lottery_FreeNum;
    return isFree ? E_ShopBuyType::MianFei : E_ShopBuyType::CostBuy;
}

std::int64_t LotteryTree_PrizeItem::ts() const {
    const auto* row = GameConfigData::Getsubfun_unlockMo(int(E_SubFunUnlockType::Lottory));
    return row ? StrParser::number<std::int64_t>(row->endTs) : 0;
}

std::vector<LotteryNumRewardBox> LotteryTree_PrizeItem::boxList() const {
    std::vector<LotteryNumRewardBox> boxes;
    int before = 0;
    for (const auto& row : GameConfigData::Ins().Activity_Lotterynum_Accumulate()) {
        // Each box is measured from the one before. With boxes at 10 and 30 and 16 draws, the
        // first shows 16 / 10 = 1.6 and the second (16 - 10) / (30 - 10) = 0.3. This needs the
        // rows in rising order of id; a box whose predecessor is not passed yet stays at 0.
        const int above = state().lotteryNum - before;
        boxes.push_back({row.id, above > 0 ? float(above) / float(row.id - before) : 0});
        before = row.id;
    }
    return boxes;
}

std::vector<RewardItem> LotteryTree_PrizeItem::reward(int position) const {
    std::vector<RewardItem> prizes;
    for (const auto& row : GameConfigData::Ins().Activity_Lottery_Tree())
        if (row.position == position) prizes.push_back({0, firstItem(row.reward), row.per * 100});
    return prizes;
}

std::vector<Ins_ExchangeItem> LotteryTree_PrizeItem::GetExchangeItem() const {
    return exchangeOffers(GameConfigData::Ins().Activity_Lotteryitem_Exchange(), state().lotteryExchange);
}

LotteryTree_PrizeItem::ExchangeLottery LotteryTree_PrizeItem::GetExchangeLotteryInfo(int lNum) const {
    // Any number other than 10 is priced as a single draw.
    const ItemVo cost = lNum == 10 ? cost_ten() : cost_one();
    const int missing = std::max(cost.count - player().store.GetItemNum(cost.typeId), 0);
    // Only the shortfall is paid for. If ten draws cost 10 tickets and the player has 7, then 3
    // are missing, and at 20 a ticket the price is 60. With enough tickets both numbers are 0.
    return {lNum, missing, missing * settings().activity_lottery_oneCost_cash};
}

bool LotteryTree_PrizeItem::Lottery_RedTip() const { return lotteryNum_can() >= 1 && cost_self().count > 0; }

bool LotteryTree_PrizeItem::boxList_RedTip() const {
    return std::ranges::any_of(
        boxList(), [](const LotteryNumRewardBox& box) { return box.isCanReceived() && !box.isHasReceived(); });
}

bool LotteryTree_PrizeItem::Exchange_RedTip() const {
    return ActiveProc::Instance().Exchange_RedTip_mask && canExchangeAny(GetExchangeItem());
}

// The place is the row's rank among those that are on the wheel, counted from 0 in table order. If
// the second of three rows is off the wheel, the third has place 1. An id that is unknown or off
// the wheel gives 0, the same as the first place, so the result does not tell whether the prize
// was found.
int ActiveProc::GetLotteryRewardIndex(int id) {
    int place = 0;
    for (const auto& row : GameConfigData::Ins().Activity_Lottery_Tree()) {
        if (row.position == offTheWheel) continue;
        if (row.id == id) return place;
        ++place;
    }
    return 0;
}

namespace {

struct Lottery_Tree_ret {
    int gold = 0, cash = 0;
    std::optional<Info_Store> store;
    std::optional<Info_PrivateState> privateState;
    std::vector<int> indexReward;
    std::vector<std::string> reward_Gem;

    FIELDS(gold, cash, store, privateState, indexReward, reward_Gem)
};

}

// The reply names the prizes by their rows, and the gems among them by their uids in the same order.
static std::vector<RewardItem> drawn(const Lottery_Tree_ret& ret) {
    // The comparison below is strict, so quality 4 is the lowest that counts.
    constexpr int highQuality = 3;
    std::vector<RewardItem> prizes;
    std::size_t gems = 0;
    for (const int id : ret.indexReward) {
        RewardItem& prize = prizes.emplace_back();
        prize.index = ActiveProc::GetLotteryRewardIndex(id);
        const auto* row = GameConfigData::Getactivity_lottery_treeMo(id);
        // The prize stays in the list without an item, which keeps one entry for each drawn row.
        if (!row) continue;
        prize.item = firstItem(row->reward);
        if (prize.item.ItemType() != EnumItemType::Gem) continue;
        const std::string uid = gems < ret.reward_Gem.size() ? ret.reward_Gem[gems] : "";
        // Counted before the gem is looked up, so that one that is not found does not shift the
        // uids of the next. For item, gem, item, gem the uids used are 0 and 1.
        ++gems;
        const Ins_Gem* gem = player().store.gemStore.find(StrParser::number<int>(uid));
        // The gem in the store decides the type that is shown, not the row. One that is not there
        // leaves an empty item.
        prize.item = gem ? ItemVo(gem->typeId, 1) : ItemVo();
        if (!gem) continue;
        prize.item.uid = uid;
        // A reference into the player's own state: setting it marks just the first such gem, even
        // when one reply of ten draws brings two.
        int& hadOne = UserProxy::player.privateState.lottery_qualGem_4;
        prize.isFirstGet = gem->qual() > highQuality && !hadOne;
        if (prize.isFirstGet) hadOne = 1;
    }
    return prizes;
}

void ActiveProc::Lottery_Tree(int num, Callback<const std::vector<RewardItem>&> done) const {
    const auto show = [=](const Lottery_Tree_ret& ret) {
        Player& own = UserProxy::player;
        // The order matters: the prizes are built from the store and the first-gem mark that this
        // reply has just brought.
        takeMoney(own.baseInfo, ret);
        take(own.store, ret.store);
        take(own.privateState, ret.privateState);
        done(drawn(ret));
    };
    Post<Lottery_Tree_ret>(CmdCode::active_lottery_Tree, {num}, show);
}

// The views are created for each question, so a dot follows the current records. The wheel's dot
// covers its boxes too, while the shop has a separate one.
[[maybe_unused]] static const bool turntableGivesDots = [] {
    RedTips::lotteryTree = [] { return LotteryTree_PrizeItem().LotteryTreeMainUI_RedTip(); };
    RedTips::lotteryBox = [] { return LotteryTree_PrizeItem().boxList_RedTip(); };
    RedTips::lotteryExchange = [] { return LotteryTree_PrizeItem().Exchange_RedTip(); };
    return true;
}();
