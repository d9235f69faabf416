/*
 * Makes item cells by copying a model into a list and binding an item to each copy. showItems and
 * showPrizes destroy the list's children before they copy, so the model must not be one of them;
 * with no items the list is left empty.
 */
#include "ui/common/item_cells.h"

#include "engine/widgets/widget.h"
#include "player/views/item_cell.h"
#include "ui/common/item_info_window.h"

void showItem(Widget& cell, const ItemVo& item) {
    // The item is captured by value, so the tap does not depend on the caller's list.
    SetItemData(cell, item, [item](Widget& tapped) { UI_EquipmentInfoWindow::Open(item, &tapped.object()); });
}

Widget& addItem(Object& model, Object& list, const ItemVo& item) {
    Widget& added = *widgetOf(*model.copy(&list));
    // Shown explicitly, so the model itself may stay hidden.
    added.show("");
    showItem(added.has("ItemPrefab") ? added.find<Widget>("ItemPrefab") : added, item);
    return added;
}

void showItems(Object& model, Object& list, const std::vector<ItemVo>& items) {
    list.destroyChildren();
    for (const ItemVo& item : items) addItem(model, list, item);
}

void showPrizes(const Ui& window, const std::string& scrollView, const std::vector<ItemVo>& items) {
    const Object& model = window.find<Widget>(scrollView + "/Viewport/ItemPrefab").object();
    Object& list = window.find<Widget>(scrollView + "/Viewport/Content").object();
    list.destroyChildren();
    for (const ItemVo& item : items) {
        Widget& cell = *widgetOf(*model.copy(&list));
        cell.show("");
        SetItemData(cell, item);
    }
}
