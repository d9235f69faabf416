/*
 * Fills the equipment page from the player's data and leads taps on to the detail panel. Init
 * redraws the worn slots, the list, the totals, the suits and the hero in one go; it runs when the
 * page is shown, when the filter changes and after a piece was changed in one of the panels. Slots
 * and list cells both hand a copy of their piece to ShowEquipInfoPanel. lstEquip is the filtered
 * copy that the list reads by index, so it is replaced before the list is told its new length.
 */
#include "ui/growth/equipment/equipment_window.h"

#include "config/rows/heroes.h"
#include "engine/templates/template.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "player/rules/vo_hero.h"
#include "player/views/item_cell.h"
#include "services/growth/store_proxy.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/recycle_view.h"
#include "ui/main/home/top_bar_window.h"

COMPONENT(UI_EquipmentNewWindow)

static constexpr int positions = 6, cellsInLine = 5;

void UI_EquipmentNewWindow::created() {
    Instance = this;
    PanelHelper& windows = PanelHelper::Instance();
    onClick("Panel/HechengButton", [&windows] { windows.ShowPanel("UI_EquipmentComposeWindow"); });
    onClick("Panel/SelectRoleButton", [&windows] { windows.ShowPanel("UI_SwitchRoleWindow"); });
    onClick("Panel/PetButton", [&windows] {
        windows.ShowPanel("UI_PetMainWindow", [](Object&) {
            if (const auto bar = UI_TopMessageWindow::Instance) bar->SetTopMessageType(TopMessageType::LingLi);
        });
    });
    find<DropDown>("Panel/Shaixuan").changed = [this](int option) {
        // The first option, 0, becomes value 1 of the enum, so the options must stand in the order
        // of its values.
        ShaixuanType = E_EquipSelecType(option + 1);
        Init();
    };
    bindPanels();
}

// Whoever closes the page has seen what was new. When it only goes with its scene, the player may have left already.
void UI_EquipmentNewWindow::hidden() {
    if (!object().active()) StoreProxy::Instance().RemoveNewEquipTip(2, 0);
}

void UI_EquipmentNewWindow::Init() {
    const EquipInfo_UI equipvo = player().equipInfo_UI();
    // Besides being unlocked, the pet window needs a template, because the button opens it by that
    // name.
    show("Panel/PetButton", UserProxy::isUnlock_FunType(E_FunUnlockType::Pet) && Templates::exists("UI_PetMainWindow"));
    // Places count from 1 to 6, both in the widget names and as values of E_EquipPositionNew.
    for (int pos = 1; pos <= positions; ++pos) SetEquipItemData(pos);
    StartScrollView();
    text("Panel/HP/shengming/NumText", equipvo.Hp());
    text("Panel/Attack/zhanli/NumText", equipvo.Atk());
    text("Panel/Power/Text", player().FightPower());
    showSuits();
    showHero();
    show("Panel/HechengButton/Tips", player().equip_compose().isCanCompose());
    show("Panel/SelectRoleButton/Tips", player().heros.isHasRedTip_heroLock_strengthen());
}

void UI_EquipmentNewWindow::SetEquipItemData(int pos) {
    const std::string slot = "Panel/EquipmentPanel/EquipItem" + std::to_string(pos);
    // The map is held in a local, since the pointer found in it is used to the end of the method.
    // The tap handler outlives both and takes a copy.
    const auto worn = player().store.GetEquipeds();
    const Ins_Equip* equip = worn.find(E_EquipPositionNew(pos));
    show(slot + "/ItemPrefab", equip);
    show(slot + "/Tips", equip && player().isHadRedTip_equip(equip->uidNumber()));
    // An empty place has its picture and tip hidden by now, and there is nothing to bind.
    if (!equip) return;
    SetItemData(
        find<Widget>(slot + "/ItemPrefab"), *equip, [this, piece = *equip](Widget&) { ShowEquipInfoPanel(piece); });
}

void UI_EquipmentNewWindow::StartScrollView() {
    lstEquip = player().equipInfo_UI().ins_Equips(ShaixuanType);
    show("Panel/Empty", lstEquip.empty());
    auto& list = find<RecycleView>("Panel/ScrollView");
    list.lines = cellsInLine;
    list.Spacing = {6, 2};
    list.paddingTop = 14;
    list.paddingLeft = 7;
    list.Init([this](Widget& cell, int index) { NormalCallBack(cell, index); });
    list.ShowList(int(lstEquip.size()));
}

void UI_EquipmentNewWindow::SetEquipObjData(const Ins_Equip& equip, Widget& cell) {
    cell.object().scale = {0.9f, 0.9f};
    fillCell(equip, cell);
}

// The list holds copies; whether a piece is still new, only the store knows.
void UI_EquipmentNewWindow::fillCell(const Ins_Equip& equip, Widget& cell) {
    // This is null for a piece the store no longer has; it then counts as not new.
    const Ins_Equip* owned = player().store.equip.find(equip.uidNumber());
    cell.object().setActive(true);
    SetItemData(cell, equip, [this, equip](Widget& tapped) {
        ShowEquipInfoPanel(equip);
        // The mark goes at once on the tapped cell, without a redraw of the list; the store is
        // told right after, so that the next redraw agrees.
        tapped.hide("Tips");
        StoreProxy::Instance().RemoveNewEquipTip(1, equip.uidNumber());
    });
    cell.show("Tips", owned && owned->isNew == 1);
    cell.show("Already", player().store.Equip_isEquipped(equip.uidNumber()));
}

void UI_EquipmentNewWindow::showSuits() const {
    const std::vector<Vo_Equip_Suit> suits = player().store.Equip_Suit_All();
    show("Panel/NOSUIT", suits.empty());
    show("Panel/Suit", !suits.empty());
    // The marks are matched by object name: the child called 3 lights up when one of the suits has
    // typeId 3.
    for (Object* mark : find<Widget>("Panel/Suit").object().children())
        mark->setActive(std::ranges::any_of(
            suits, [&](const Vo_Equip_Suit& suit) { return mark->name == std::to_string(suit.typeId); }));
}

void UI_EquipmentNewWindow::showHero() const {
    const auto hero = player().CurHero();
    // Without a hero or its config row the picture stays as it was.
    if (!hero || !hero->Mo()) return;
    IconManager::Instance().SetIcon(
        find<Image>("Panel/IconImage"), IconPrefixConst::RoleBody, hero->Mo()->imgBig, true);
}
