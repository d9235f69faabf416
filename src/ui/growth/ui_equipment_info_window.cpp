#include "ui/growth/ui_equipment_info_window.h"

#include "config/equipment.h"
#include "config/items.h"
#include "config/store.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/equip_views.h"
#include "player/item_cell.h"
#include "player/signed_in.h"
#include "shell/icon_manager.h"

#include <algorithm>

COMPONENT(UI_EquipmentInfoWindow)

static constexpr Color grey{128, 128, 128, 255};
static const std::string bubble = "Panel/ItemPanel/MessageWindow", detail = "Panel/EquipInfoPanel/";

void UI_EquipmentInfoWindow::Open(const ItemVo& item, Object* anchor) {
    PanelHelper::Instance().ShowPanel(
        "UI_EquipmentInfoWindow", [&](Object& window) { window.get<UI_EquipmentInfoWindow>()->Init(item, anchor); });
}

void UI_EquipmentInfoWindow::created() {
    for (const char* ground : {"Panel/ClickImage", "Panel/ItemPanel"}) onClick(ground, [this] { close(); });
    onClick(detail + "ClickImage", [this] { hide("Panel/EquipInfoPanel"); });
}

void UI_EquipmentInfoWindow::Init(const ItemVo& item, Object* anchor) {
    hide("Panel/EquipInfoPanel");
    const Widget* place = anchor ? widgetOf(*anchor) : nullptr;
    ShowItemMSGWindow(place ? place->worldPosition() : Vec2{}, item);
}

// The bubble stays on the screen, above its item.
void UI_EquipmentInfoWindow::ShowItemMSGWindow(Vec2 position, const ItemVo& item) {
    show("Panel/ItemPanel");
    Widget& window = find<Widget>(bubble);
    window.setWorldPosition(position);
    const float x = window.localPosition().x;
    find<Widget>(bubble + "/Parent").setLocalPosition({std::clamp(x, -330.0f, 330.0f) - x, 156});
    const std::string ofGem =
        item.ItemType() == EnumItemType::Gem ? SignedIn::player.GetItem_Gem_PredicateDesc(item.uid) : "";
    text(bubble + "/Parent/DescText", ofGem.empty() ? item.desc() : ofGem);
    text(bubble + "/Parent/NameText", item.name());
}

void UI_EquipmentInfoWindow::ShowEquipPanel(const Ins_Equip& equip) {
    show("Panel/EquipInfoPanel");
    showValues(equip);
    showQualities(equip);
    showSuit(equip);
    showGemSlots(equip);
}

void UI_EquipmentInfoWindow::showValues(const Ins_Equip& equip) const {
    const Vo_Equip_levelUpGrade grade = SignedIn::player.Equip_levelUpGradeVo(equip);
    SetQuality(find<Widget>(detail + "Border").object(), frameOf(equip.qual));
    const int attack = equip.Atk(), hp = equip.Hp();
    text(detail + "ATK/Num", attack);
    text(detail + "HP/Num", hp);
    show(detail + "ATK", attack > 0 && hp <= 0);
    show(detail + "HP", hp > 0);
    SetItemData(find<Widget>(detail + "ItemPrefab"), equip);
    text(detail + "TitleText", equip.qualName() + equip.name() + equip.qualAdd_num());
    text(detail + "DescText", equip.desc());
    text(detail + "LVText", "等级:" + std::to_string(grade.level()) + "/" + std::to_string(grade.maxLevel()));
}

Widget& UI_EquipmentInfoWindow::addCopy(const std::string& prefab, const std::string& list) const {
    Object& made = *find<Widget>(prefab).object().copy(&find<Widget>(list).object());
    made.setActive(true);
    return *widgetOf(made);
}

// What the piece can do from each quality on; what it cannot do yet is grey.
void UI_EquipmentInfoWindow::showQualities(const Ins_Equip& equip) const {
    find<Widget>(detail + "Quality/Content").object().destroyChildren();
    for (const auto& [quality, words] : SignedIn::player.Equip_AttrAdd(equip).qualPredicateDesc()) {
        const Widget& row = addCopy(detail + "Quality/SkillPrefab", detail + "Quality/Content");
        const bool isUnlocked = equip.qual >= quality;
        SetQuality(row.find<Widget>("BG").object(), frameOf(quality));
        row.text("Content", words);
        row.show("Lock", !isUnlocked);
        auto& label = row.find<Text>("Content");
        label.color = isUnlocked ? white : grey;
        widgetOf(row.object())->setHeight(label.preferredHeight());
    }
}

void UI_EquipmentInfoWindow::showSuit(const Ins_Equip& equip) const {
    const Vo_Equip_Suit suit = SignedIn::player.store.Equip_Suit(equip);
    const sm_equip_suit* row = suit.Mo();
    show(detail + "Suit", row);
    if (!row) return;
    text(detail + "Suit/Name", row->name + "(" + std::to_string(suit.cur) + "/" + std::to_string(suit.max()) + ")");
    text(detail + "Suit/Desc", suit.predicateDesc());
    IconManager::Instance().SetIcon(find<Image>(detail + "Suit/Icon"), IconPrefixConst::EquipIcon, row->icon);
}

void UI_EquipmentInfoWindow::showGemSlots(const Ins_Equip& equip) const {
    find<Widget>(detail + "Gem/Content").object().destroyChildren();
    const sm_gem_slotposition* slots = GameConfigData::Getgem_slotpositionMo(equip.qual);
    show(detail + "Gem/StaticText", !slots);
    if (!slots) return;
    const auto add = [this](const std::string& words, int number) -> Widget& {
        Widget& row = addCopy(detail + "Gem/GemPrefab", detail + "Gem/Content");
        row.text("Content", words + std::to_string(number) + "个");
        return row;
    };
    add("初始槽位:", slots->initNum_slot);
    add("可解锁槽位:", slots->buyNum_slot).find<Text>("Content").color = grey;
}
