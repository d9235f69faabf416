// The shop's section with a pack for each stage that brings one.

#include "engine/widgets/widget.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/shop/store/shop_sections.h"

#include <algorithm>

COMPONENT(UI_ShopZhangjielibao)

void UI_ShopZhangjielibao::created() {
    onClick("Left", [this] { turn(-1); });
    onClick("Right", [this] { turn(1); });
}

// It opens on the pack that the player has looked at last.
void UI_ShopZhangjielibao::Init() {
    gateIndex = 0;
    const auto packs = ShopUIData().ShopUIData_GateGiftList();
    for (std::size_t i = 0; i < packs.size(); ++i)
        if (packs[i].isShow()) gateIndex = int(i);
    RefreshUI();
}

void UI_ShopZhangjielibao::turn(int way) {
    gateIndex += way;
    RefreshUI();
}

void UI_ShopZhangjielibao::RefreshUI() {
    const auto packs = ShopUIData().ShopUIData_GateGiftList();
    if (packs.empty()) return object().setActive(false);
    gateIndex = std::clamp(gateIndex, 0, int(packs.size()) - 1);
    SetZhangjielibao(packs[std::size_t(gateIndex)]);
    show("Left", gateIndex > 0);
    show("Right", gateIndex + 1 < int(packs.size()));
}

void UI_ShopZhangjielibao::SetZhangjielibao(const ShopUIData_GateGift& pack) const {
    ShopProxy::Instance().shop_GateGift_ShowGateId(pack.typeId);
    text("TitleText", pack.name());
    text("zhekou/NumText", std::to_string(pack.discount()) + "%");
    text("BuyButton/NumText", "X" + std::to_string(pack.yuanjia()));
    showPrizes(pack.prizeList());
    text("DescText", pack.desc());
    show("DescText", !pack.isCanBuy);
    show("BuyButton", pack.isCanBuy);
    onClick("BuyButton", [pack] {
        ShopProxy::Instance().BuyGift(
            EnumShopGift::GateGift_Shop, pack.typeId, 1, [](const std::vector<ItemVo>& items) {
                showRewards(items);
                Shop::refresh();
            });
    });
}

// They share the room between the arrows: many stand closer, and are smaller.
void UI_ShopZhangjielibao::showPrizes(const std::vector<ItemVo>& prizes) const {
    constexpr float room = 860, widest = 215, gap = 14;
    std::size_t cells = 0;
    while (has("Item" + std::to_string(cells))) ++cells;
    const std::size_t count = std::min(prizes.size(), cells);
    for (std::size_t i = 0; i < cells; ++i) {
        Widget& cell = find<Widget>("Item" + std::to_string(i));
        cell.show("", i < count);
        if (i >= count) continue;
        const float step = std::min(widest, room / float(count)), scale = std::min((step - gap) / cell.width(), 1.f);
        cell.setAnchoredPosition({(float(i) - float(count - 1) / 2) * step, cell.anchoredPosition().y});
        cell.object().scale = {scale, scale};
        showItem(cell, prizes[i]);
    }
}
