/*
 * Shows a row of items at the place of a given object, lets it grow away from a near screen edge,
 * and closes on a tap.
 */
#include "ui/common/box_contents_window.h"

#include "engine/widgets/widget.h"
#include "ui/common/item_cells.h"

COMPONENT(UI_IncludeItemsWindow)

void UI_IncludeItemsWindow::created() {
    onClick("Panel/ClickImage", [this] { close(); });
}

// Near an edge of the screen, the row grows away from it.
static constexpr float nearEdge = 330;

void UI_IncludeItemsWindow::Init(const std::vector<ItemVo>& lst, Object* obj) {
    const Widget* box = obj ? widgetOf(*obj) : nullptr;
    Widget& center = find<Widget>("Panel/Center");
    center.setWorldPosition(box ? box->worldPosition() : Vec2{});
    const float x = center.localPosition().x;
    // At x = 400 the side is 1, so the right end is pinned and the row grows to the left; at -400
    // it is 0 and the row grows to the right.
    const Vec2 side{x > nearEdge ? 1.f : x < -nearEdge ? 0.f : 0.5f, 0.5f};
    Widget& content = find<Widget>("Panel/Center/Anchors/Content");
    content.setAnchor(side);
    content.setPivot(side);
    showItems(locate("Panel/ItemPrefab"), content.object(), lst);
}
