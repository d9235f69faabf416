/*
 * Offers gifts for today's online time, comparing each row's seconds with a running clock. The
 * server reports the time only now and then, so the seconds between are counted here and shared by
 * all gifts. The red dots ask the same clock.
 */
#include "services/activities/online_gifts.h"

#include "config/rows/passes.h"
#include "config/store.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/views/red_tips.h"
#include "services/activities/active_proc.h"

#include <algorithm>

const sm_activity_onlinegift* OnlineGift_UIVO::Mo() const { return GameConfigData::Getactivity_onlinegiftMo(typeId); }
std::int64_t OnlineGift_UIVO::accumulateTs() const { return Mo() ? Mo()->onlineSec : 0; }
int OnlineGift_UIVO::Minutes() const { return int(accumulateTs() / 60); }

std::vector<ItemVo> OnlineGift_UIVO::rewards() const {
    return ItemVo::ParsItemContentStr(columnOf(Mo(), &sm_activity_onlinegift::rewardstr));
}

bool OnlineGift_UIVO::HasDrawed() const { return std::ranges::count(state().onlineGiftIDs, typeId); }
// The row must exist, because a missing one needs 0 seconds and would count as reached.
bool OnlineGift_UIVO::CanDraw() const { return Mo() && onlineGiftts() >= accumulateTs(); }
std::int64_t OnlineGift_UIVO::remainTs() const { return std::max<std::int64_t>(accumulateTs() - onlineGiftts(), 0); }

// One second passes after the other from the server's last word on; its next word holds.
std::int64_t OnlineGift_UIVO::onlineGiftts() {
    static std::int64_t severTs = UserProxy::GetCurrentUnixTimeStamp(), lastTs = 0, lastTs_2 = 0;
    const std::int64_t said = state().onlineGiftts, now = UserProxy::GetCurrentUnixTimeStamp();
    // The running count starts from the server's number, not from 0.
    if (!lastTs) lastTs = lastTs_2 = said;
    // With 100 reported and 5 seconds gone, the count is 105. A clock that was set back adds
    // nothing.
    if (now > severTs) lastTs += now - std::exchange(severTs, now);
    // Compared with the last report, not with the running count, which would otherwise be reset at
    // every call.
    if (said != lastTs_2) {
        lastTs = lastTs_2 = said;
        severTs = now;
    }
    return lastTs;
}

std::vector<OnlineGift_UIVO> ActiveProc::GetOnlineGift_UIVOs() {
    std::vector<OnlineGift_UIVO> gifts;
    for (const sm_activity_onlinegift& row : GameConfigData::Ins().Activity_Onlinegift()) gifts.push_back({row.typeId});
    return gifts;
}

[[maybe_unused]] static const bool giftsGiveDots = [] {
    RedTips::onlineGift = [] {
        return std::ranges::any_of(ActiveProc::GetOnlineGift_UIVOs(),
            [](const OnlineGift_UIVO& gift) { return gift.CanDraw() && !gift.HasDrawed(); });
    };
    // This one stays on until each gift is taken, whether or not it is due.
    RedTips::onlineGiftLeft = [] {
        return !std::ranges::all_of(ActiveProc::GetOnlineGift_UIVOs(), &OnlineGift_UIVO::HasDrawed);
    };
    return true;
}();
