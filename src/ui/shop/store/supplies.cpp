// The shop's sections that draw equipment: supplies and armament.

#include "config/rows/items.h"
#include "config/rows/shops.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/celebrations.h"
#include "ui/common/not_enough_window.h"
#include "ui/common/reward_cards_window.h"
#include "ui/shop/store/shop_sections.h"

COMPONENT(UI_ShopBujixiang)
COMPONENT(UI_ShopSjunbei)

static void setIcon(Image& image, const std::string& icon) {
    IconManager::Instance().SetIcon(image, IconPrefixConst::ItemIcon, icon);
}
static std::string iconOf(const ItemVo& item) { return item.itemMo() ? std::string(item.itemMo()->icon) : ""; }

static std::string limitOf(int limit) { return "每日限" + std::to_string(limit) + "次"; }

void UI_ShopBujixiang::SetBujiBoxData() {
    int place = 0;
    for (const ShopUIData_Buji& offer : ShopUIData().bujiBoxList()) {
        const std::string box = "Box" + std::to_string(place++) + "/";
        const ItemVo keys = offer.costItem();
        text(box + "Name", offer.name());
        text(box + "Desc", offer.desc());
        text(box + "CishuText", offer.promise());
        text(box + "ShengyuText", limitOf(offer.limitNum()));
        text(box + "BuyButton/NumText", std::to_string(offer.cost_needNum()) + "/" + std::to_string(keys.count));
        setIcon(find<Image>(box + "Icon"), offer.icon());
        setIcon(find<Image>(box + "BuyButton/Key"), iconOf(keys));
        onClick(box + "BuyButton", [offer] {
            if (!offer.isCanBuy()) return UI_TipsWindow::InitFloatDialog("宝箱钥匙不足");
            ShopProxy::Instance().BuyGift(
                EnumShopGift::BujiBox_Shop, offer.typeId, 1, [](const std::vector<ItemVo>& items) {
                    showRewards(items);
                    Shop::refresh();
                });
        });
    }
}

void UI_ShopSjunbei::Init() {
    if (const auto pools = ShopUIData().ShopUIData_JunBeiList(); !pools.empty()) SetData(pools[0]);
}

void UI_ShopSjunbei::SetData(const ShopUIData_JunBei& pool) {
    text("Name", pool.name());
    text("TodayNumText", limitOf(pool.limitNum()));
    setIcon(find<Image>("Icon"), pool.icon());
    text("jiechucishuText", pool.promise());
    text("SjiechucishuText", pool.bestPromise());
    if (pool.Mo()) text("Desc", pool.Mo()->desc);
    showDraw("BuyOneButton", pool, 1);
    showDraw("BuytTenButton", pool, 10);
}

// Who has enough keys draws with them.
void UI_ShopSjunbei::showDraw(const char* button, const ShopUIData_JunBei& pool, int number) {
    const std::string path = button;
    const bool hasKeys = (number == 1 ? pool.costType_one() : pool.costType_ten()) == EnumShopCost::item;
    const int price = number == 1 ? pool.buyOne_Cost() : pool.buyTen_Cost();
    const int missing = hasKeys ? 0 : price - UserProxy::player.baseInfo.cash;
    const ItemVo keys = pool.costItem();
    show(path);
    show(path + "/Image", !hasKeys);
    show(path + "/Key", hasKeys);
    setIcon(find<Image>(path + "/Key"), iconOf(keys));
    Text& label = find<Text>(path + "/NumText");
    label.set(hasKeys ? std::to_string(keys.count) + "/" + std::to_string(pool.keysFor(number))
                      : "X" + std::to_string(price));
    label.style.color = missing > 0 ? Color{255, 0, 0} : white;
    onClick(path, [=] {
        if (missing > 0) return UI_RequiresItemDialogWindow::Open({int(EnumItemType::Cash), missing});
        ShopProxy::Instance().BuyGift(
            EnumShopGift::SJunBeiBox_Shop, pool.typeId, number, [](const std::vector<ItemVo>& items) {
                UI_RewardShowWindow::Open(items);
                Shop::refresh();
            });
    });
}
