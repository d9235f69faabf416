#pragma once

#include "net/proxy_base.h"
#include "player/rules/rewards.h"
#include "player/views/small_views.h"
#include "services/shop/shop_views.h"

// Buys in the shop, and stamina and gold for yuanbao.
class ShopProxy : public ProxyBase<ShopProxy> {
public:
    // `buyNum` 0 takes what is free or was paid with an advert.
    void BuyGift(EnumShopGift type, int typeId, int buyNum, RewardAction done = {}) const;
    void BuyTili(int type, Callback<const ItemVo&> done = {}) const;       // 0: for yuanbao, 1: for an advert
    void shop_GateGift_ShowGateId(int gateId, Callback<> done = {}) const; // the pack that the player looks at
    void gold_exchange(int gold, Callback<const ItemVo&> done = {}) const;

    static std::vector<GoldExchangeVo> GetGoldExchangeVos();
    static std::vector<ShopUIData_Cash> cashList() { return ShopUIData().cashList(); }
    static std::int64_t GetDailyShopDownTs(); // the next midnight on the device
    static bool isHasRedTip_Shops();          // something is free, or costs an advert

private:
    static const bool joined;
};
