/*
 * Shows one stage pack at a time, lets the player leaf through the packs and sells the one in
 * view. The arrows only move gateIndex; RefreshUI then brings it into range, draws the pack and
 * decides which arrows remain. Drawing a pack also reports it as the one shown, and Init uses the
 * packs' own isShow mark to choose where to start.
 */
#include "engine/widgets/widget.h"
#include "player/user_proxy.h"
#include "ui/main/celebrations.h"
#include "ui/main/item_cells.h"
#include "ui/shop/shop_sections.h"
#include "ui/shop/ui_requires_item_dialog_window.h"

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
    // The last marked pack wins if several are marked; with none marked the index stays 0.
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
    // Must come before the clamp, whose upper bound would be -1 for an empty list.
    if (packs.empty()) return object().setActive(false);
    // This lets turn step without checks: with three packs, an index of 3 becomes 2 and -1 becomes
    // 0. The list is fetched anew each time, so a shorter one is covered as well.
    gateIndex = std::clamp(gateIndex, 0, int(packs.size()) - 1);
    SetZhangjielibao(packs[std::size_t(gateIndex)]);
    show("Left", gateIndex > 0);
    show("Right", gateIndex + 1 < int(packs.size()));
}

void UI_ShopZhangjielibao::SetZhangjielibao(const ShopUIData_GateGift& pack) const {
    // Reported only when the stored id differs, so redrawing the same pack does not send it again.
    if (UserProxy::player.privateState.shop_gateGift_showGateId != pack.typeId)
        ShopProxy::Instance().shop_GateGift_ShowGateId(pack.typeId);
    text("TitleText", pack.name());
    text("zhekou/NumText", std::to_string(pack.discount()) + "%");
    text("BuyButton/NumText", "X" + std::to_string(pack.yuanjia()));
    const std::vector<ItemVo> prizes = pack.prizeList();
    // Runs over the cells that exist: spare cells are hidden, and prizes beyond the last cell are
    // not shown.
    for (std::size_t i = 0; has("Item" + std::to_string(i)); ++i) {
        const std::string cell = "Item" + std::to_string(i);
        show(cell, i < prizes.size());
        if (i < prizes.size()) showItem(find<Widget>(cell), prizes[i]);
    }
    text("DescText", pack.desc());
    // The description and the button exclude each other: a pack that cannot be bought shows its
    // text instead.
    show("DescText", !pack.isCanBuy);
    show("BuyButton", pack.isCanBuy);
    // The pack is copied for the later tap, while the purse is read at the tap itself.
    onClick("BuyButton", [pack] {
        if (const int missing = pack.yuanjia() - UserProxy::player.baseInfo.cash; missing > 0)
            return UI_RequiresItemDialogWindow::Open({int(EnumItemType::Cash), missing});
        ShopProxy::Instance().BuyGift(
            EnumShopGift::GateGift_Shop, pack.typeId, 1, [](const std::vector<ItemVo>& items) {
                showRewards(items);
                Shop::refresh();
            });
    });
}
