// What the equipment page can show of the gems in a piece. No control leads here yet.

#include "core/collections.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "player/rules/gem_set.h"
#include "player/views/item_cell.h"
#include "ui/common/item_info_window.h"
#include "ui/growth/equipment/equip_facts.h"
#include "ui/growth/equipment/equipment_window.h"

static const std::string summary = "Panel/EquipInfoPanel/ShuxingtongjiPanel",
                         gemReward = "Panel/EquipInfoPanel/GetRewardPanel", view = "/ScrollView/Viewport/";

static std::string markOf(int slot) { return "GemSlot/Gem" + std::to_string(slot); }

// It builds on fillCell, so the tap and the marks for new and worn work as in the plain list.
void UI_EquipmentNewWindow::SetEquipObjDataold(const Ins_Equip& equip, Widget& cell) {
    constexpr int slots = 5;
    fillCell(equip, cell);
    cell.show("GemSlot");
    // The loop below touches only the slots the gem set reports, so all five marks are hidden
    // first; otherwise one left from an earlier piece would stay.
    for (int slot = 1; slot <= slots; ++slot) cell.hide(markOf(slot));
    for (const auto& slot : UserProxy::player.equip_GemSet(equip.uidNumber()).GetGemSlotVos()) {
        cell.show(markOf(slot.slotId), slot.isUnlock);
        // An open slot without a gem is passed on as quality 0, and its gem is not asked.
        SetGemQuality(cell.find<Widget>(markOf(slot.slotId)), slot.isSetGem ? slot.ins_gem.qual() : 0);
    }
}

void UI_EquipmentNewWindow::ShowShuxingtongjiPanel(const Ins_Equip& equip) {
    const auto predicates = UserProxy::player.equip_GemSet(equip.uidNumber()).GetGemPredicate();
    show(summary);
    // The empty ending is the panel itself, so a tap on its ground closes it just as the button
    // does.
    for (const char* way : {"", "/CloseButton"}) onClick(summary + way, [this] { hide(summary); });
    show(summary + "/NONE", predicates.empty());
    CleanContent(find<Widget>(summary + view + "Content"));
    for (const std::string& words : predicates)
        addCopy(*this, summary + view + "citiaoInfo", summary + view + "Content").text("ContentText", words);
}

void UI_EquipmentNewWindow::ShowGetReward(const std::vector<Ins_Gem>& gems) {
    show(gemReward);
    onClick(gemReward, [this] { hide(gemReward); });
    // Rows are only ever appended, so without clearing, a second opening would show the earlier
    // gems too.
    CleanContent(find<Widget>(gemReward + view + "Content"));
    for (const Ins_Gem& gem : gems)
        SetItemData(addCopy(*this, gemReward + view + "GemPrefab", gemReward + view + "Content"), gem,
            [gem](Widget& cell) { UI_EquipmentInfoWindow::Open(gem, &cell.object()); });
}

// However fast the answer is, the wait lasts three seconds.
Routine UI_EquipmentNewWindow::StarXilian(Ins_Gem gem) {
    constexpr int leastSteps = 31;
    const std::string label = "Panel/XilianPanel/ContentText";
    const std::vector<std::string> possible = gem.predicateList();
    // Both conditions must be met: an answer after one second still waits for all 31 steps of 0.1
    // seconds, one after five seconds ends the loop at the next check. The flag is not reset here,
    // so it has to be false before the start, and XilianStr must be set by the time the loop ends.
    for (int step = 0; step < leastSteps || !overXilian; ++step) {
        co_await seconds(0.1);
        if (!possible.empty()) text(label, RandomItem(possible));
    }
    text(label, XilianStr);
}
