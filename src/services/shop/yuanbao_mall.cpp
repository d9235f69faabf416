#include "services/shop/yuanbao_mall.h"

#include "config/rows/passes.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/proxies/user_proxy.h"
#include "player/views/red_tips.h"

#include <algorithm>

using Offer = YanBaoBuyItemActive_UI::rewardVo;

static std::array<int, 2> costOf(const Offer& offer) {
    if (!offer.Mo()) return {};
    return Deconstruct<2>(StrParser::Parser(offer.Mo()->cost).CommaInt());
}

const sm_activity_cashmall* Offer::Mo() const { return GameConfigData::Getactivity_cashmallMo(typeId); }
std::vector<ItemVo> Offer::reward() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_cashmall::reward));
}
int Offer::costType() const { return costOf(*this)[0]; }
int Offer::costNum() const { return costOf(*this)[1]; }
int Offer::maxBuyNum() const { return Mo() ? Mo()->limitNum : 0; }
int Offer::curBuyNum() const {
    return int(std::ranges::count(UserProxy::player.privateState.YuanbaoBuy_RewardRecord, typeId));
}

std::vector<Offer> YanBaoBuyItemActive_UI::rewardList() const {
    std::vector<Offer> offers;
    for (const sm_activity_cashmall& row : GameConfigData::Ins().Activity_Cashmall()) offers.push_back({row.typeId});
    return offers;
}

std::int64_t YanBaoBuyItemActive_UI::refershTs() const {
    return midnightAfter(UserProxy::GetCurrentUnixTimeStamp(), 1);
}

[[maybe_unused]] static const bool mallGivesDots = [] {
    RedTips::yuanBaoItem = [] {
        return std::ranges::any_of(YanBaoBuyItemActive_UI().rewardList(), &Offer::isExsitRedTip);
    };
    return true;
}();
