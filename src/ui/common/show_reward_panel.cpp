#include "ui/common/show_reward_panel.h"

#include "engine/widgets/widget.h"
#include "player/views/item_cell.h"
#include "ui/common/item_cells.h"

COMPONENT(ShowRewardPanel)

void ShowRewardPanel::Open(Vec2 worldPosition, const std::vector<ItemVo>& rewards, bool tellsOfItems) const {
    show("");
    onClick([this] { hide(""); });
    Widget& bubble = find<Widget>("MessageWindow");
    bubble.setWorldPosition(worldPosition);
    Object& list = bubble.find<Widget>("Parent").object();
    list.destroyChildren();
    for (const ItemVo& reward : rewards) {
        Widget& cell = addItem(bubble.find<Widget>("ItemPrefab").object(), list, reward);
        if (!tellsOfItems) SetItemData(cell, reward);
    }
}
