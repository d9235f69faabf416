/*
 * Tells the player which item is short and by how many, and offers a button towards more of it.
 * Init stores the item, and both the texts and the button read it from there. The button closes
 * the dialog and then goes by type: gold and cash lead to the shop, QiLingStone to the challenge
 * tab, and for other types nothing more happens.
 */
#include "ui/common/not_enough_window.h"

#include "config/rows/items.h"
#include "core/log_helper.h"
#include "engine/widgets/widget.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/shop/store/shop_window.h"

COMPONENT(UI_RequiresItemDialogWindow)

void UI_RequiresItemDialogWindow::Open(const ItemVo& missing) {
    PanelHelper::Instance().ShowPanel("UI_RequiresItemDialogWindow",
        [&](Object& window) { window.get<UI_RequiresItemDialogWindow>()->Init(missing); });
}

void UI_RequiresItemDialogWindow::created() {
    for (const char* way : {"Panel", "Panel/CloseButton"}) onClick(way, [this] { close(); });
    onClick("Panel/GoButton", [this] { OnGoButtonClick(); });
}

void UI_RequiresItemDialogWindow::Init(const ItemVo& missing) {
    itemvo = missing;
    SetItemData();
}

void UI_RequiresItemDialogWindow::SetItemData() const {
    const std::string name = itemvo.itemMo() ? std::string(itemvo.itemMo()->name) : itemvo.name();
    showItem(find<Widget>("Panel/ItemPrefab"), itemvo);
    text("Panel/TitleImage/TitleText", name + "不足");
    // Nothing is subtracted here: with 70 in hand and a price of 100, the caller has to pass a
    // count of 30.
    text("Panel/ContentText",
        "您的" + name + "不足,还缺<color=#ed5c1dff>" + std::to_string(itemvo.count) + "</color>" + name);
    text("Panel/GoText", "获取" + name);
}

void UI_RequiresItemDialogWindow::OnGoButtonClick() {
    close();
    const EnumItemType type = itemvo.ItemType();
    LogHelper::Log(std::to_string(int(type)));
    if (type == EnumItemType::Gold || type == EnumItemType::Cash)
        return UI_ShopWindow::Open(type == EnumItemType::Gold ? E_ShopIndex::tongqian : E_ShopIndex::yuanbao);
    if (type != EnumItemType::QiLingStone || !UI_BottomTabWindow::Instance) return;
    // Set before the tab is opened, as TabClick is told the tab but not which of its windows is
    // wanted.
    MainScene::subWindow = eChallengeSubWindow::ZhuXian;
    UI_BottomTabWindow::Instance->TabClick(ETabEnum::tapChallenge);
}
