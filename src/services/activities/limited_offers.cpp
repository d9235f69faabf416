/*
 * Shows the packs that the server picked for the player: the private state names them and counts
 * what was taken, the config table tells content, price and limit. A pack carries only its id and
 * looks up the rest when asked.
 */
#include "services/activities/limited_offers.h"

#include "config/rows/passes.h"
#include "config/rows/unlocks.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/log_helper.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"

#include <algorithm>

const sm_activity_promopackinfo* LimitTsBuy_UI::rewardVo::Mo() const {
    return GameConfigData::Getactivity_promopackinfoMo(typeId);
}

std::vector<ItemVo> LimitTsBuy_UI::rewardVo::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_promopackinfo::reward));
}

int LimitTsBuy_UI::rewardVo::curBuyNum() const {
    // The record holds the id once for each purchase, so a pack taken twice counts 2.
    return int(std::ranges::count(state().limitTsBuy_RewardRecord, typeId));
}

// The cost is a text of type and amount: "2,300" means 300 of currency 2.
static std::array<int, 2> costOf(const sm_activity_promopackinfo* row) {
    return Deconstruct<2>(StrParser::Parser(columnOf(row, &sm_activity_promopackinfo::cost)).CommaInt());
}

int LimitTsBuy_UI::rewardVo::maxBuyNum() const { return Mo() ? Mo()->limitNum : 0; }
int LimitTsBuy_UI::rewardVo::costType() const { return costOf(Mo())[0]; }
int LimitTsBuy_UI::rewardVo::costNum() const { return costOf(Mo())[1]; }

std::vector<LimitTsBuy_UI::rewardVo> LimitTsBuy_UI::rewardList() const {
    std::vector<rewardVo> packs;
    for (const int pack : state().limitTsBuy_RandIds) packs.push_back({pack});
    return packs;
}

std::int64_t LimitTsBuy_UI::refershTs() const {
    const auto* row = GameConfigData::Getsubfun_unlockMo(int(E_SubFunUnlockType::LimitTsSale));
    // The length of the offer is a text in days, parsed as a double, so the table may hold
    // fractions. Without a row it is 0.
    const double days = row ? StrParser::number<double>(row->ts) : 0;
    const std::int64_t end = midnightAfter(state().nextDayLogin, days);
    LogHelper::Log("downTs-------------" + std::to_string(end));
    return end;
}
