// The commands of the treasure hunts.

#include "config/rows/treasure_hunts.h"

#include "config/rows/activities.h"
#include "config/rows/equipment.h"
#include "config/rows/treasures.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/texts/str_parser.h"
#include "engine/chance.h"
#include "server/belongings.h"
#include "server/progress.h"

#include <algorithm>

namespace StandIn {

constexpr int limitedHunt = 27, permanentHunt = 28;

static std::array<int, 2> pairIn(const TextCell& cell) { return Deconstruct<2>(StrParser::Parser(cell).CommaInt()); }

template<class Row> static int rollQuality(const Row& hunt) {
    int dice = Chance::range(0, 100);
    const auto odds = ItemVo::ParsItemContentStr(hunt.qual_per); // a quality and its percentage
    for (const ItemVo& entry : odds)
        if ((dice -= entry.count) < 0) return entry.typeId;
    return odds.empty() ? 1 : odds[0].typeId;
}

static std::vector<int> ofQuality(const TextCell& treasures, int quality) {
    std::vector<int> list = StrParser::Parser(treasures).CommaInt();
    std::erase_if(list, [quality](int item) {
        const sm_fabao* row = sm_fabao::getFaBaoMoByTypeId(item);
        return !row || row->qual != quality;
    });
    return list;
}

// The treasures of the edition come first; for a quality that none of them has, there is equipment.
template<class Row> static int pick(const Row& hunt, int quality, bool isSure) {
    const std::vector<int> special = ofQuality(hunt.up_fabao, quality), common = ofQuality(hunt.common_fabao, quality);
    if (!special.empty() && (isSure || common.empty() || Chance::range(0, 100) < hunt.up_fabao_per))
        return Chance::oneOf(special);
    if (!common.empty()) return Chance::oneOf(common);
    std::vector<int> pieces;
    for (const sm_equip& piece : GameConfigData::Ins().Equip())
        if (piece.qual == quality) pieces.push_back(piece.typeId);
    require(!pieces.empty(), ErrCode::err_const_no);
    return Chance::oneOf(pieces);
}

// The first draw of a day is free. Missing tickets are bought; gold that is missing then is paid with yuanbao.
template<class Row> static void payDraws(Call& call, const Row& hunt, int function, int draws, const TextCell& price) {
    std::vector<int>& free = call.player.active.treasure_mianfeiRecord;
    if (draws == 1 && !std::ranges::count(free, function)) return free.push_back(function);
    const TextCell& cost = draws == 1 ? hunt.lotteryCost_one_item : hunt.lotteryCost_ten_item;
    const auto [ticket, needed] = pairIn(cost);
    const int owned = std::min(call.player.store.GetItemNum(ticket), needed);
    int money = (needed - owned) * pairIn(price)[1];
    pay(call.record, {ticket, owned});
    if (function == permanentHunt) {
        const int gold = std::min(money, call.player.baseInfo.gold);
        pay(call.record, {int(EnumItemType::Gold), gold});
        money -= gold;
    }
    pay(call.record, {int(EnumItemType::Cash), money});
}

template<class Row>
static Answer draw(Call& call, const Row* hunt, int function, int draws, const TextCell Row::*price, int& sinceSure) {
    require(hunt, ErrCode::user_shop_activeExpire);
    require(draws == 1 || draws == 10, ErrCode::paras_err);
    payDraws(call, *hunt, function, draws, hunt->*price);
    const auto& owned = call.player.store.fabao_star;
    Won won;
    std::vector<int> places, unlocked, risen;
    const auto [goodEach, good] = pairIn(hunt->bichu_1);
    const auto [sureAfter, sure] = pairIn(hunt->bichu_2);
    for (int i = 0; i < draws; ++i) {
        ++sinceSure;
        const bool isSure = sinceSure >= sureAfter;
        int quality = rollQuality(*hunt);
        if (goodEach && sinceSure % goodEach == 0) quality = std::max(quality, good);
        if (isSure) quality = sure;
        if (isSure) sinceSure = 0;
        const int item = pick(*hunt, quality, isSure);
        const sm_fabao* treasure = sm_fabao::getFaBaoMoByTypeId(item);
        const Ins_FaBao* before = treasure ? owned.find(treasure->type) : nullptr;
        const int star = before ? before->star : 0;
        won.add(grant(call.record, {{item, 1}}));
        if (!treasure) continue;
        places.push_back(i);
        if (!star)
            unlocked.push_back(item);
        else if (owned.find(treasure->type)->star > star)
            risen.push_back(item);
    }
    count(call.record, Counted::TreasureHunts, draws);
    const Json answer = toJson(won);
    JsonObject more = *answer.object();
    more.emplace_back("posId", toJson(places));
    more.emplace_back("unlockArr", toJson(unlocked));
    more.emplace_back("upStarArr", toJson(risen));
    return {{"store", "active", "task", "gold", "cash"}, more};
}

static Answer drawLimited(Call& call) {
    require(call.arg(0) == limitedHunt, ErrCode::paras_err);
    const sm_activity_time* edition = Player::GetOrderMo(limitedHunt);
    return draw(call, edition ? GameConfigData::Getlimitedtime_treasurehuntMo(limitedHunt, edition->orderId) : nullptr,
        limitedHunt, call.arg(1), &sm_limitedtime_treasurehunt::exchangeOne_cashNum,
        call.player.active.limitTime_treasure_hunt_lotteryNum);
}

static Answer drawPermanent(Call& call) {
    const sm_activity_time* edition = Player::GetOrderMo(permanentHunt);
    return draw(call, edition ? GameConfigData::Getpermanent_treasurehuntMo(edition->orderId) : nullptr, permanentHunt,
        call.arg(0), &sm_permanent_treasurehunt::exchangeOne_goldNum,
        call.player.active.permanentTreasureHuntLotteryNum);
}

static Answer showHunts(Call&) { return {{"active"}}; }

void addTreasureHuntCommands(Commands& commands) {
    commands[CmdCode::active_treasureHunt_lotteryReward] = drawLimited;
    commands[CmdCode::active_permanentTreasureHunt_lotteryReward] = drawPermanent;
    commands[CmdCode::active_dateResetInfo] = showHunts;
}

}
