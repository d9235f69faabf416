/*
 * Draws each day of the sign-in into its node and claims a day when it is tapped. A claim redraws
 * only that day, not the whole row.
 */
#include "ui/shop/activities/sign_in_days.h"

#include "engine/widgets/widget.h"
#include "player/views/item_cell.h"
#include "services/activities/active_proc.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"

void SignInDays::showDays(bool tellsOfItems) {
    for (const Day7_SignUI::Day7& day : Day7_SignUI().priceList()) SetDay(day, tellsOfItems);
}

void SignInDays::SetDay(const Day7_SignUI::Day7& day, bool tellsOfItems) {
    const std::string path = "Center/Day" + std::to_string(day.day);
    // A layout may leave days out; those are skipped.
    if (!has(path)) return;
    const Widget& node = find<Widget>(path);
    const bool isTaken = day.isHasReceived();
    const std::vector<ItemVo> rewards = day.item();
    // Goes by the cells of the layout, not by the rewards: with three cells and two rewards the
    // third cell is hidden, while rewards beyond the last cell are not shown.
    for (std::size_t place = 0; node.has("Item" + std::to_string(place)); ++place) {
        Widget& cell = node.find<Widget>("Item" + std::to_string(place));
        cell.show("", place < rewards.size());
        if (place >= rewards.size()) continue;
        tellsOfItems ? showItem(cell, rewards[place]) : SetItemData(cell, rewards[place]);
        cell.text("Name", rewards[place].name());
        cell.show("zhedang", isTaken);
        cell.show("duigou", isTaken);
    }
    node.show("Tips", day.isCanReceive() && !isTaken);
    node.show("Already", isTaken);
    node.show("Active", day.isCurLogin());
    // The handlers keep their own copy of day, since the list it came from is gone by the time of
    // a tap.
    node.onClick("ClickImage", [=, this] {
        ActiveProc::Instance().Day7_DrawReward(day.day, whileAlive([=, this](const std::vector<ItemVo>& won) {
            showRewards(won);
            SetDay(day, tellsOfItems);
        }));
    });
}
