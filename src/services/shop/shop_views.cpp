/*
 * Turns the shop's config tables and the player's record into what the shop's windows show: names,
 * prices, odds, waits and states. A view object holds little more than an offer's id; its methods
 * look up the row and the record at each call, so nothing goes stale and nothing here changes the
 * record. ShopUIData builds the lists of such objects, and the small helpers at the top read the
 * packed text cells. Waits are measured with `now`, while the windows of JunBei offers go by the
 * device's clock.
 */
#include "services/shop/shop_views.h"

#include "config/rows/gates.h"
#include "config/rows/settings.h"
#include "config/rows/shops.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "engine/clock.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/activity_rules.h"

#include <algorithm>

static std::int64_t now() { return UserProxy::GetCurrentUnixTimeStamp(); }

// The column comes as a pointer to member, so one helper serves the different row types.
template<class Row> static std::vector<ItemVo> items(const Row* row, TextCell Row::*column) {
    return ItemVo::ParsItemContentStr(columnOf(row, column));
}
// For cells meant to hold a single item: later ones are ignored, and an empty list gives a default
// ItemVo.
template<class Row> static ItemVo firstItem(const Row* row, TextCell Row::*column) {
    const std::vector<ItemVo> all = items(row, column);
    return all.empty() ? ItemVo() : all[0];
}

// "item,count": the item, and how many of it the player has.
static ItemVo owned(const TextCell& pair) {
    // For "1003,2" this gives item 1003 with the number the player holds. The 2 is left to
    // `needed`.
    const int typeId = Deconstruct<2>(StrParser::Parser(pair).CommaInt())[0];
    return {typeId, player().store.GetItemNum(typeId)};
}
// The second number of a pair: 2 for "1003,2". Prices use it as an amount, and bichu_GemQualName
// as a quality.
static int needed(const TextCell& pair) { return Deconstruct<2>(StrParser::Parser(pair).CommaInt())[1]; }

// "10,3": every tenth is sure to be of quality 3.
static std::string promiseOf(const TextCell& cell, const std::string& kind = "") {
    // A blank Ins_Equip serves just to turn the quality into its name. If there is no name, the
    // whole promise is left out, and not shown with a gap.
    Ins_Equip sure;
    const auto [every, quality] = Deconstruct<2>(StrParser::Parser(cell).CommaInt());
    sure.qual = quality;
    const std::string name = sure.qualName();
    return name.empty() ? "" : "每" + std::to_string(every) + "次必得" + kind + name;
}

static std::vector<shopItemVo> odds(const TextCell& cell) {
    std::vector<shopItemVo> list;
    for (const std::string_view entry : StrParser::Split(cell, ';')) {
        const std::vector<float> values = StrParser::Explode<float>(entry, ',');
        // "7,20,0.5" gives {7, 20, 0.5}. Entries with fewer than three values are skipped. The
        // first two pass through float as well, so whole numbers come through exactly up to
        // 16777216.
        if (values.size() > 2) list.push_back({int(values[0]), int(values[1]), values[2]});
    }
    return list;
}

const sm_shop_gategift* ShopUIData_GateGift::Mo() const { return GameConfigData::Getshop_gategiftMo(typeId); }
std::string ShopUIData_GateGift::name() const { return columnOf(Mo(), &sm_shop_gategift::name); }
std::string ShopUIData_GateGift::desc() const { return columnOf(Mo(), &sm_shop_gategift::desc); }
int ShopUIData_GateGift::discount() const { return columnOf(Mo(), &sm_shop_gategift::discount); }
int ShopUIData_GateGift::yuanjia() const { return columnOf(Mo(), &sm_shop_gategift::price); }
std::vector<ItemVo> ShopUIData_GateGift::prizeList() const { return items(Mo(), &sm_shop_gategift::reward); }

// One pack is shown at a time: the one the player last looked at, or the table's first while none
// is recorded.
bool ShopUIData_GateGift::isShow() const {
    if (state().shop_gateGift_showGateId) return typeId == state().shop_gateGift_showGateId;
    const auto all = GameConfigData::Ins().Shop_Gategift();
    return !all.empty() && all.front().typeId == typeId;
}

const sm_shop_daily* ShopUIData_Daily::Mo() const { return GameConfigData::Getshop_dailyMo(typeId); }
ItemVo ShopUIData_Daily::prize() const { return firstItem(Mo(), &sm_shop_daily::reward); }
int ShopUIData_Daily::costNum() const { return columnOf(Mo(), &sm_shop_daily::costNum); }
EnumShopCost ShopUIData_Daily::costType() const { return EnumShopCost(columnOf(Mo(), &sm_shop_daily::costType)); }
int ShopUIData_Daily::discount() const { return columnOf(Mo(), &sm_shop_daily::discount); }
int ShopUIData_Daily::guangGaoNum() const { return columnOf(Mo(), &sm_shop_daily::num); }

// Gives a plain yes or no however often the id is recorded; isCanBuy counts on that when it adds
// it as 0 or 1.
static bool isTaken(int dailyOffer) { return std::ranges::count(state().dailyShopReceived, dailyOffer); }

// Three meanings in one number: 0 while the free take is open, 1 when an advert may be watched
// now, otherwise the moment when the wait ends. With the last advert at 1000 and a wait of 300, it
// gives 1300 at 1200, and 1 from 1300 on. Before the first advert there is no wait.
std::int64_t ShopUIData_Daily::freeBuyType() const {
    if (!isTaken(typeId)) return 0;
    const std::int64_t next = std::int64_t(state().dailyShop_GuangGaoTs) + columnOf(Mo(), &sm_shop_daily::downTs);
    return state().dailyShop_GuangGaoNum && now() < next ? next : 1;
}

// The order matters: the free take comes before adverts are looked at, and a used-up advert limit
// hides a wait that may still be running. The advert count is one number in the record, not one
// per offer.
E_ShopBuyType ShopUIData_Daily::buyType() const {
    if (!isTaken(typeId)) return E_ShopBuyType::MianFei;
    if (state().dailyShop_GuangGaoNum >= guangGaoNum()) return E_ShopBuyType::NotSale;
    return freeBuyType() == 1 ? E_ShopBuyType::GuangGao : E_ShopBuyType::DownTs;
}

bool ShopUIData_Daily::isCanBuy() const {
    constexpr int freeOffer = 1;
    const sm_shop_daily* row = Mo();
    // A missing row cannot be bought, and offers of other types can be taken once.
    if (!row || row->type != freeOffer) return row && !isTaken(typeId);
    // With `freeNum` 1 and `num` 2 there are three takes in all: after the free one and one
    // advert, 2 < 3 still allows another; after two adverts, 3 < 3 does not.
    return isTaken(typeId) + state().dailyShop_GuangGaoNum < row->freeNum + row->num;
}

const sm_shop_junbei* ShopUIData_JunBei::Mo() const { return GameConfigData::Getshop_junbeiMo(typeId); }
std::string ShopUIData_JunBei::name() const { return columnOf(Mo(), &sm_shop_junbei::name); }
std::string ShopUIData_JunBei::icon() const { return columnOf(Mo(), &sm_shop_junbei::icon); }
int ShopUIData_JunBei::limitNum() const { return columnOf(Mo(), &sm_shop_junbei::limitNum); }
int ShopUIData_JunBei::buyOne_Cost() const { return columnOf(Mo(), &sm_shop_junbei::cost_one); }
int ShopUIData_JunBei::buyTen_Cost() const { return columnOf(Mo(), &sm_shop_junbei::cost_ten); }
ItemVo ShopUIData_JunBei::costItem() const { return owned(columnOf(Mo(), &sm_shop_junbei::cost_item)); }
std::vector<shopItemVo> ShopUIData_JunBei::percentList() const {
    return odds(columnOf(Mo(), &sm_shop_junbei::percent));
}

std::string ShopUIData_JunBei::promise() const { return promiseOf(columnOf(Mo(), &sm_shop_junbei::bichu_1)); }
// The text passed here stands between the words of the promise and the quality's name.
std::string ShopUIData_JunBei::bestPromise() const {
    return promiseOf(columnOf(Mo(), &sm_shop_junbei::bichu_2), "S级");
}
// A cell of "1003,2" asks for 20 items for ten draws.
int ShopUIData_JunBei::keysFor(int draws) const { return needed(columnOf(Mo(), &sm_shop_junbei::cost_item)) * draws; }

// Items pay for the whole batch or for none of it: with 20 needed, 19 give Cash. The two are not
// mixed.
EnumShopCost ShopUIData_JunBei::costType(int draws) const {
    return costItem().count >= keysFor(draws) ? EnumShopCost::item : EnumShopCost::Cash;
}

const sm_shop_supply* ShopUIData_Buji::Mo() const { return GameConfigData::Getshop_supplyMo(typeId); }
std::string ShopUIData_Buji::name() const { return columnOf(Mo(), &sm_shop_supply::name); }
std::string ShopUIData_Buji::desc() const { return columnOf(Mo(), &sm_shop_supply::desc); }
std::string ShopUIData_Buji::icon() const { return columnOf(Mo(), &sm_shop_supply::icon); }
int ShopUIData_Buji::limitNum() const { return columnOf(Mo(), &sm_shop_supply::limitNum); }
ItemVo ShopUIData_Buji::costItem() const { return owned(columnOf(Mo(), &sm_shop_supply::cost)); }
std::string ShopUIData_Buji::promise() const { return promiseOf(columnOf(Mo(), &sm_shop_supply::bichu)); }
int ShopUIData_Buji::cost_needNum() const { return needed(columnOf(Mo(), &sm_shop_supply::cost)); }
std::vector<shopItemVo> ShopUIData_Buji::percentList() const { return odds(columnOf(Mo(), &sm_shop_supply::percent)); }

const sm_shop_box* ShopUIData_GemBox::Mo() const { return GameConfigData::Getshop_boxMo(typeId); }
std::string ShopUIData_GemBox::name() const { return columnOf(Mo(), &sm_shop_box::name); }
int ShopUIData_GemBox::cost_one() const { return columnOf(Mo(), &sm_shop_box::cost_one); }
int ShopUIData_GemBox::cost_ten() const { return columnOf(Mo(), &sm_shop_box::cost_ten); }
ItemVo ShopUIData_GemBox::yaoshiNum_self() const { return owned(columnOf(Mo(), &sm_shop_box::cost_one_yaoshi)); }

// The count is what one draw needs, not what the player has, and 0 if the player has no keys at
// all. One key held of two needed still gives 2, so compare it with yaoshiNum_self before drawing.
ItemVo ShopUIData_GemBox::cost_one_yaoshi() const {
    const ItemVo keys = yaoshiNum_self();
    return {keys.typeId, keys.count ? needed(columnOf(Mo(), &sm_shop_box::cost_one_yaoshi)) : 0};
}

namespace {

// The server counts the four kinds of boxes apart.
struct Draws {
    std::int64_t lastFree = 0;
    // Empty for a box of unknown kind, which bichuNum must tell from a count of 0 draws.
    std::optional<int> number;
};

}

// Picks the fields by the row's `type`, not by the box's id. A new kind needs a case here, or it
// counts as never drawn.
static Draws drawsOf(const sm_shop_box* box) {
    switch (columnOf(box, &sm_shop_box::type)) {
    case 1:
        return {state().lastFreeGetTs_ShopBoxCommon, state().buyNum_ShopBoxCommon};
    case 2:
        return {state().lastFreeGetTs_ShopBoxBright, state().buyNum_ShopBoxBright};
    case 3:
        return {state().lastFreeGetTs_ShopBoxCommon_equip, state().buyNum_ShopBoxCommon_equip};
    case 4:
        return {state().lastFreeGetTs_ShopBoxBright_equip, state().buyNum_ShopBoxBright_equip};
    default:
        return {};
    }
}

// 0 means that a free take is open; otherwise this is the moment of the last one. `freeDownTs`
// counts days here, and more than that time must have passed: at exactly one day, a wait of 1
// still holds.
std::int64_t ShopUIData_GemBox::lastFreeReceiveTs() const {
    const std::int64_t last = drawsOf(Mo()).lastFree;
    return now() - last > columnOf(Mo(), &sm_shop_box::freeDownTs) * daySeconds ? 0 : last;
}

// Draws left until the sure one. With one in every 10, 13 draws give 10 - 3 = 7, and 10 draws give
// 10 again, as a new round begins. 0 stands for no promise; the test of `every` also keeps the
// remainder from dividing by zero.
int ShopUIData_GemBox::bichuNum() const {
    const int every = Deconstruct<2>(StrParser::Parser(columnOf(Mo(), &sm_shop_box::bichu1)).CommaInt())[0];
    const std::optional<int> drawn = drawsOf(Mo()).number;
    return drawn && every > 0 ? every - *drawn % every : 0;
}

std::string ShopUIData_GemBox::bichu_GemQualName() const {
    // Here the pair is "every,quality", so its second number is a quality and not an amount.
    return GetGemQualName(needed(columnOf(Mo(), &sm_shop_box::bichu1)));
}

std::string ShopUIData_GemBox::GetGemQualName(int qual) const {
    const sm_globalsettings& rules = GameConfigData::Ins().globalsettings();
    const int type = columnOf(Mo(), &sm_shop_box::type);
    // Kinds 1 and 2 take their names from the gem list, the others from the equipment list.
    return qualNameAt(type == 1 || type == 2 ? rules.GemQualName : rules.equipQualName, qual);
}

OrderedMap<std::string, double> ShopUIData_GemBox::percentList() const {
    OrderedMap<std::string, double> list;
    // The chances are keyed by the shown name, so two qualities with the same name would share one
    // entry.
    for (const auto& [qual, per] : StrParser::TuplesX<double>(columnOf(Mo(), &sm_shop_box::percent), ';', ','))
        list[GetGemQualName(int(qual))] = per;
    return list;
}

const sm_shop_gold* ShopUIData_Gold::Mo() const { return GameConfigData::Getshop_goldMo(typeId); }
std::string ShopUIData_Gold::name() const { return columnOf(Mo(), &sm_shop_gold::name); }
std::string ShopUIData_Gold::desc() const { return columnOf(Mo(), &sm_shop_gold::desc); }
std::string ShopUIData_Gold::icon() const { return columnOf(Mo(), &sm_shop_gold::icon); }
int ShopUIData_Gold::price() const { return columnOf(Mo(), &sm_shop_gold::price); }
ItemVo ShopUIData_Gold::prizeList() const { return firstItem(Mo(), &sm_shop_gold::reward); }

// The record has start times for offers 1 to 3. For other ids 0 means not started, so `downTs`
// reports no wait for them.
std::int64_t ShopUIData_Gold::start() const {
    return typeId == 1 ? state().goldShop_CoolDownTs_1
        : typeId == 2  ? state().goldShop_CoolDownTs_2
        : typeId == 3  ? state().goldShop_CoolDownTs_3
                       : 0;
}

// Gives the moment the wait ends, not its length, and 0 when there is none. A start of 1000 with a
// wait of 600 gives 1600 until then, and 0 from 1600 on.
std::int64_t ShopUIData_Gold::downTs() const {
    const std::int64_t end = start() + columnOf(Mo(), &sm_shop_gold::downTs);
    return start() && now() < end ? end : 0;
}

// Only the first offer can be had for adverts, once its free takes are used up.
E_ShopBuyType ShopUIData_Gold::buyType() const {
    const sm_shop_gold* row = Mo();
    // The record holds an id once per take, so counting the repeats gives the free takes used.
    if (std::ranges::count(state().goldShopReceived, typeId) < columnOf(row, &sm_shop_gold::freeNum))
        return E_ShopBuyType::MianFei;
    const int adverts = state().goldShop_GuangGaoNum;
    // The first advert is offered even during a wait, so this test must stand before the one for
    // `downTs`.
    if (typeId == 1 && !adverts) return E_ShopBuyType::GuangGao;
    if (downTs()) return E_ShopBuyType::DownTs;
    // With a limit of 3, one or two adverts watched lead to another once the wait is over; at
    // three the offer is sold at its price. Other offers come here straight after their wait.
    return typeId == 1 && adverts < columnOf(row, &sm_shop_gold::guanggaoNum) ? E_ShopBuyType::GuangGao
                                                                              : E_ShopBuyType::CostBuy;
}

const sm_shop_cash* ShopUIData_Cash::Mo() const { return GameConfigData::Getshop_cashMo(typeId); }
std::string ShopUIData_Cash::name() const { return columnOf(Mo(), &sm_shop_cash::name); }
std::string ShopUIData_Cash::desc() const { return columnOf(Mo(), &sm_shop_cash::desc); }
std::string ShopUIData_Cash::icon() const { return columnOf(Mo(), &sm_shop_cash::icon); }
int ShopUIData_Cash::price() const { return columnOf(Mo(), &sm_shop_cash::price); }
ItemVo ShopUIData_Cash::prizeList() const { return firstItem(Mo(), &sm_shop_cash::reward); }
// Purchases are recorded one by one, so the repeats of the id are the number of times it was
// bought.
int ShopUIData_Cash::rechargeNum() const { return int(std::ranges::count(state().cashShopReceived, typeId)); }

std::string ShopUIData_Cash::recharge_extraDesc() const {
    const TextCell notes = columnOf(Mo(), &sm_shop_cash::extra_desc);
    const auto list = StrParser::Split(notes, ';');
    // The number of purchases so far picks the note for the next one: from "1:aa;2:bb" a new buyer
    // gets "aa", then "bb", then an empty text. An entry without a colon is kept whole, because
    // `npos` + 1 wraps round to 0.
    const std::size_t bought = std::size_t(rechargeNum());
    return bought < list.size() ? std::string(list[bought].substr(list[bought].find(':') + 1)) : "";
}

const sm_shop_monthcard* ShopUIData_MonthCard::Mo() const { return GameConfigData::Getshop_monthcardMo(typeId); }
std::string ShopUIData_MonthCard::name() const { return columnOf(Mo(), &sm_shop_monthcard::name); }
std::string ShopUIData_MonthCard::desc() const { return columnOf(Mo(), &sm_shop_monthcard::desc); }
int ShopUIData_MonthCard::price() const { return columnOf(Mo(), &sm_shop_monthcard::price); }
std::vector<ItemVo> ShopUIData_MonthCard::buy_reward() const { return items(Mo(), &sm_shop_monthcard::buy_reward); }
std::vector<ItemVo> ShopUIData_MonthCard::daily_reward() const { return items(Mo(), &sm_shop_monthcard::daily_reward); }

// Tells whether a purchase time is recorded, which says nothing of whether the card still runs.
// Ids other than 1 and 2 give false.
bool ShopUIData_MonthCard::isHasBuy() const {
    return typeId == 1 ? state().monthCardShop_ts > 0 : typeId == 2 && state().honourCardShop_ts > 0;
}

// Despite its name, this is true while the card is valid.
bool ShopUIData_MonthCard::shouldBuyOrRecharge() const {
    return typeId == 1 ? state().isResMonthCardValid() : typeId == 2 && state().isHonourCardValid();
}

int ShopUIData_MonthCard::LeftDays() const {
    return typeId == 1 ? state().ResMonthCardLeftDays() : typeId == 2 ? state().HonourCardLeftDays() : 0;
}

// Lists the open packs not yet taken; if there are none, the first locked one as an outlook. With
// gate 5 passed and packs at 3, 5, 8 and 10, of which 3 is taken, the list holds 5 alone. Once 5
// is taken too, it holds 8, marked as locked.
std::vector<ShopUIData_GateGift> ShopUIData::ShopUIData_GateGiftList() const {
    const int passed = player().gates.maxPassGateNumId();
    std::vector<ShopUIData_GateGift> list;
    std::optional<ShopUIData_GateGift> next;
    for (const sm_shop_gategift& pack : GameConfigData::Ins().Shop_Gategift()) {
        const sm_gate* gate = GameConfigData::GetgateMo(pack.typeId);
        // A pack's id is also its gate's id. A pack without a gate row counts as open.
        if (gate && gate->gateNum > passed) {
            if (!next) next = {pack.typeId, false};
        } else if (!std::ranges::count(state().gateGiftReceived, pack.typeId)) {
            list.push_back({pack.typeId, true});
        }
    }
    if (list.empty() && next) list.push_back(*next);
    return list;
}

std::vector<ShopUIData_Daily> ShopUIData::shopUIData_DailyList() const {
    std::vector<ShopUIData_Daily> list;
    // The ids come from the player's record and are not checked against the table, so `Mo` may
    // find no row for one.
    for (const int id : state().dailyShopRandItems) list.push_back({id});
    return list;
}

// Keeps the table's order and passes on just the id. An offer type must therefore be buildable
// from its `typeId` alone.
template<class Offer, class Rows, class Fits> static std::vector<Offer> offers(const Rows& rows, Fits fits) {
    std::vector<Offer> list;
    for (const auto& row : rows)
        if (fits(row)) list.push_back({row.typeId});
    return list;
}
static constexpr auto any = [](const auto&) { return true; };

// These windows of time follow the device's own clock.
std::vector<ShopUIData_JunBei> ShopUIData::ShopUIData_JunBeiList() const {
    // The time window is applied here alone: a ShopUIData_JunBei made directly from an id does not
    // check it.
    return offers<ShopUIData_JunBei>(
        GameConfigData::Ins().Shop_Junbei(), [](const sm_shop_junbei& row) { return isOn(row, Clock::unixSeconds()); });
}

std::vector<ShopUIData_Buji> ShopUIData::bujiBoxList() const {
    return offers<ShopUIData_Buji>(GameConfigData::Ins().Shop_Supply(), any);
}

std::vector<ShopUIData_GemBox> ShopUIData::ShopBoxList() const {
    // The same split of kinds stands in GetGemQualName and in the list below; change them
    // together, or boxes show names from the wrong list.
    return offers<ShopUIData_GemBox>(
        GameConfigData::Ins().Shop_Box(), [](const sm_shop_box& box) { return box.type == 1 || box.type == 2; });
}

std::vector<ShopUIData_GemBox> ShopUIData::EquipShopBoxList() const {
    return offers<ShopUIData_GemBox>(
        GameConfigData::Ins().Shop_Box(), [](const sm_shop_box& box) { return box.type == 3 || box.type == 4; });
}

std::vector<ShopUIData_Cash> ShopUIData::cashList() const {
    return offers<ShopUIData_Cash>(GameConfigData::Ins().Shop_Cash(), any);
}

std::vector<ShopUIData_Gold> ShopUIData::goldList() const {
    return offers<ShopUIData_Gold>(GameConfigData::Ins().Shop_Gold(), any);
}

std::vector<ShopUIData_MonthCard> ShopUIData::monthCardList() const {
    return offers<ShopUIData_MonthCard>(GameConfigData::Ins().Shop_Monthcard(), any);
}
