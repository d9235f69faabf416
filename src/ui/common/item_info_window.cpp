/*
 * Shows an item's name and description in a bubble at a given object, and in a second panel the
 * details of a piece of equipment. Open leads through the panel helper to Init, which hides the
 * detail panel and places the bubble. ShowEquipPanel is an entry of its own: it leaves most of the
 * filling to shared equipment functions and adds the gem slots here.
 */
#include "ui/common/item_info_window.h"

#include "config/rows/equipment.h"
#include "config/rows/items.h"
#include "config/store.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/records/signed_in.h"
#include "ui/growth/equipment/equip_facts.h"

#include <algorithm>

COMPONENT(UI_EquipmentInfoWindow)

static constexpr Color grey{128, 128, 128, 255};
static const std::string bubble = "Panel/ItemPanel/MessageWindow";

void UI_EquipmentInfoWindow::Open(const ItemVo& item, Object* anchor) {
    PanelHelper::Instance().ShowPanel(
        "UI_EquipmentInfoWindow", [&](Object& window) { window.get<UI_EquipmentInfoWindow>()->Init(item, anchor); });
}

void UI_EquipmentInfoWindow::created() {
    runInRealTime(object()); // it also opens while a fight stands still
    for (const char* ground : {"Panel/ClickImage", "Panel/ItemPanel"}) onClick(ground, [this] { close(); });
    onClick("Panel/EquipInfoPanel/ClickImage", [this] { hide("Panel/EquipInfoPanel"); });
}

void UI_EquipmentInfoWindow::Init(const ItemVo& item, Object* anchor) {
    hide("Panel/EquipInfoPanel");
    // An anchor that has no widget is treated like no anchor at all.
    const Widget* place = anchor ? widgetOf(*anchor) : nullptr;
    ShowItemMSGWindow(place ? place->worldPosition() : Vec2{}, item);
}

// The bubble stays on the screen, above its item.
void UI_EquipmentInfoWindow::ShowItemMSGWindow(Vec2 position, const ItemVo& item) {
    show("Panel/ItemPanel");
    Widget& window = find<Widget>(bubble);
    window.setWorldPosition(position);
    // The local position is read after the move because the shift depends on it. The bubble's root
    // stays at the item and just its Parent is pushed sideways: at x = 400 by 330 - 400 = -70, at
    // x = 100 by 0.
    const float x = window.localPosition().x;
    find<Widget>(bubble + "/Parent").setLocalPosition({std::clamp(x, -330.0f, 330.0f) - x, 156});
    // A gem is asked for a text of its own by uid. When that is empty, as it is for all other
    // kinds, the general description is used.
    const std::string ofGem =
        item.ItemType() == EnumItemType::Gem ? SignedIn::player.GetItem_Gem_PredicateDesc(item.uid) : "";
    text(bubble + "/Parent/DescText", ofGem.empty() ? item.desc() : ofGem);
    text(bubble + "/Parent/NameText", item.name());
}

void UI_EquipmentInfoWindow::ShowEquipPanel(const Ins_Equip& equip) {
    show("Panel/EquipInfoPanel");
    const auto& panel = find<Widget>("Panel/EquipInfoPanel");
    showEquip(panel, equip);
    showEquipPowers(panel, equip);
    showEquipSuit(panel, equip);
    showGemSlots(panel, equip);
}

void UI_EquipmentInfoWindow::showGemSlots(const Widget& panel, const Ins_Equip& equip) {
    // Emptied before the early return below, or the rows of the piece shown before would stay
    // beside the static text.
    CleanContent(panel.find<Widget>("Gem/Content"));
    const sm_gem_slotposition* slots = GameConfigData::Getgem_slotpositionMo(equip.qual);
    panel.show("Gem/StaticText", !slots);
    if (!slots) return;
    // Hands back the row's text so that the caller can still colour it, as the second row does.
    const auto add = [&](const std::string& words, int number) -> Text& {
        const Widget& row = addCopy(panel, "Gem/GemPrefab", "Gem/Content");
        row.text("Content", words + std::to_string(number) + "个");
        return row.find<Text>("Content");
    };
    add("初始槽位:", slots->initNum_slot);
    add("可解锁槽位:", slots->buyNum_slot).color = grey;
}
