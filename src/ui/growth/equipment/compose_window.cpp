#include "ui/growth/equipment/compose_window.h"

#include "config/rows/equipment.h"
#include "core/collections.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "services/growth/store_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"
#include "ui/common/item_info_window.h"
#include "ui/growth/equipment/equip_facts.h"
#include "ui/growth/equipment/equipment_window.h"
#include "ui/main/home/tab_bar_window.h"

#include <algorithm>
#include <iterator>

COMPONENT(UI_EquipmentComposeWindow)

static const std::string list = "Panel/ScrollView", content = list + "/Viewport/Content", info = "Panel/InfoPanel/",
                         table = "Panel/EquipmentPanel", result = table + "/EquipItem1/ItemPrefab",
                         target = table + "/EquipItem2/ItemPrefab", reward = "Panel/GetRewardPanel";
static constexpr int cellsAtOnce = 32, attributes = 4;

static Vo_Equip_Compose compose() { return UserProxy::player.equip_compose(); }

static std::string slotOf(std::size_t place) { return table + "/EquipItem" + std::to_string(3 + place); }

static std::string GetColorString(int quality, const std::string& text) {
    static constexpr std::array colors{"000000", "00ff00", "0000ff", "ff00ff", "ffff00", "ff0000", "ff9a00"};
    const int frame = std::max(frameOf(quality), 1);
    return "<color=#" + std::string(colors[std::size_t(frame - 1) % colors.size()]) + ">" + text + "</color>";
}

// Black and blue are read on the light panel as they are; the brighter colours need a dark edge.
static void suitQuality(Text& label, int quality) {
    constexpr Color ink{0x3a, 0x22, 0x0a, 255}, cream{0xff, 0xe9, 0xb8, 255};
    const bool isDark = quality == 1 || quality == 3;
    label.style.color = isDark ? ink : cream;
    label.style.outline = isDark ? transparent : ink;
}

std::string UI_EquipmentComposeWindow::GetEquipmePath(int position) {
    static constexpr std::array names{"武器", "头盔", "戒指", "胸甲", "项链", "鞋子"};
    return position >= 1 && position <= int(names.size()) ? names[std::size_t(position - 1)] : "";
}

void UI_EquipmentComposeWindow::created() {
    onClick("Panel/btn_Hecheng", [this] { OnHechengClick(); });
    onClick("Panel/btn_OneKeyHecheng", [this] { OnOneKeyHechengClick(); });
    onClick("Panel/btn_Back", [this] { OnBackClick(); });
    onClick(reward, [this] { hide(reward); });
}

void UI_EquipmentComposeWindow::ResetComposeEquipInfo() {
    composeTarget.reset();
    composeMaterial.clear();
    materialSlots = {};
    composeCostNum = 0;
    ComposeButtonGray(true);
    hide(result);
    hide(target);
    for (std::size_t place = 0; place < materialSlots.size(); ++place) {
        show(slotOf(place));
        hide(slotOf(place) + "/ItemPrefab");
    }
    show(info + "Hint");
    hide(info + "Tip");
    text(info + "Pro", "");
    for (int i = 0; i < attributes; ++i) hide(info + std::to_string(i));
}

void UI_EquipmentComposeWindow::RefreshEquipmentInfo() {
    if (!object().visible()) return; // closed before the answer came; it is filled when it opens again
    ResetComposeEquipInfo();
    canOnekeyCompose = compose().isCanCompose_Onekey();
    setGrey(find<Widget>("Panel/btn_OneKeyHecheng").object(), !canOnekeyCompose);
    show("Panel/btn_OneKeyHecheng/Tips", canOnekeyCompose);

    createItemDatas = compose().equips();
    std::ranges::copy(UserProxy::player.store.GetEquip_ComposeMaterial_All(true), std::back_inserter(createItemDatas));
    find<ScrollView>(list).setVertical(1);
    stopRoutines();
    run(IECreate());
}

// A screenful appears at once, the rest piece by piece, so that the window opens without a halt.
Routine UI_EquipmentComposeWindow::IECreate() {
    hideCellsFrom(0);
    for (int i = 0; i < int(createItemDatas.size()); ++i) {
        bindCell(i, false);
        if (i + 1 >= cellsAtOnce) co_await nextFrame();
    }
}

Widget& UI_EquipmentComposeWindow::cellAt(int index) const {
    const auto& cells = find<Widget>(content).object().children();
    while (int(cells.size()) <= index) addCopy(*this, list + "/Viewport/Prefab", content);
    return *widgetOf(*cells[std::size_t(index)]);
}

void UI_EquipmentComposeWindow::hideCellsFrom(int index) const {
    const auto& cells = find<Widget>(content).object().children();
    for (std::size_t i = std::size_t(index); i < cells.size(); ++i) cells[i]->setActive(false);
}

void UI_EquipmentComposeWindow::bindCell(int index, bool isSealed) {
    const Ins_Equip& equip = createItemDatas[std::size_t(index)];
    Widget& cell = cellAt(index);
    cell.object().setActive(true);
    SetItemData(cell, equip, [this, index](Widget&) { ChooseItem(index); });
    cell.show("canCompose", compose().isRedTip(equip));
    cell.show("Already", compose().is_Equiped(equip.uidNumber()));
    cell.show("Seal", isSealed);
    cell.hide("Choose");
}

void UI_EquipmentComposeWindow::ChooseItem(int index) {
    if (!composeing.expired()) return;
    if (composeTarget) return index ? chooseMaterial(index) : RefreshEquipmentInfo();
    const Ins_Equip equip = createItemDatas[std::size_t(index)];
    if (!equip.isComposeMaterial()) chooseTarget(equip);
}

void UI_EquipmentComposeWindow::chooseTarget(const Ins_Equip& equip) {
    const auto composed = Vo_Equip_Compose::Equip_NewCompose(equip);
    if (!composed) return UI_TipsWindow::InitFloatDialog("该装备已达到最高品阶！");
    stopRoutines();
    find<ScrollView>(list).setVertical(1);
    createItemDatas = compose().equips_compose(equip);
    const int fitting = int(createItemDatas.size());
    std::ranges::copy(compose().equips_noCompose(equip), std::back_inserter(createItemDatas));
    for (int i = 0; i < int(createItemDatas.size()); ++i) bindCell(i, i >= fitting);
    hideCellsFrom(int(createItemDatas.size()));

    composeTarget = equip;
    composeCostNum = Vo_Equip_Compose::composeCostNum(equip);
    cellAt(0).show("Choose");
    for (const auto& [path, piece] : {std::pair(target, equip), std::pair(result, *composed)}) {
        show(path);
        SetItemData(find<Widget>(path), piece);
    }
    for (std::size_t place = 0; place < materialSlots.size(); ++place) show(slotOf(place), int(place) < composeCostNum);
    showChange(equip, *composed);
}

// What the new piece can do more, and what it takes: others like it, or any for the same place.
void UI_EquipmentComposeWindow::showChange(const Ins_Equip& equip, const Ins_Equip& composed) const {
    const Vo_Equip_AttrChange change = Vo_Equip_Compose::GetVo_Equip_AttrChange(equip, composed);
    const bool isSame = change.materialType() == 1;
    const int quality = change.materialQual();
    hide(info + "Hint");
    show(info + "Tip");
    text(info + "Tip", "合成需要");
    text(info + "Tip/Num",
        std::to_string(change.materialNum()) + "个   " +
            (isSame ? GetColorString(quality, change.materialName() + change.addNum()) : ""));
    show(info + "Tip/Position", !isSame);
    SetEquipQuality(find<Widget>(info + "Tip/Position/Border"), quality);
    IconManager::Instance().SetIcon(find<Image>(info + "Tip/Position/Icon"), IconPrefixConst::EquipIcon,
        "Position-" + std::to_string(frameOf(equip.qual)) + "-" + std::to_string(equip.posId()));
    text(info + "Tip/Position/txt", GetColorString(quality, change.addNum()));
    for (const char* label : {"Tip/Num", "Tip/Position/txt"}) suitQuality(find<Text>(info + label), quality);
    text(info + "Pro", change.predicateDesc());
    const std::vector<AttrVo> attrs = change.attrs();
    for (int i = 0; i < attributes; ++i) {
        const std::string row = info + std::to_string(i);
        show(row, i < int(attrs.size()));
        if (i >= int(attrs.size())) continue;
        text(row + "/oldText", attrs[std::size_t(i)].name() + "   " + attrs[std::size_t(i)].val);
        text(row + "/newText", attrs[std::size_t(i)].lastVal);
    }
}

void UI_EquipmentComposeWindow::chooseMaterial(int index) {
    if (std::ranges::count(composeMaterial, index)) return dropMaterial(index);
    if (int(composeMaterial.size()) >= composeCostNum) return;
    composeMaterial.push_back(index);
    cellAt(index).show("Choose");
    ComposeButtonGray(int(composeMaterial.size()) != composeCostNum);
    const auto free = std::ranges::find(materialSlots, 0);
    if (free == materialSlots.end()) return;
    *free = index;
    const std::string cell = slotOf(std::size_t(free - materialSlots.begin())) + "/ItemPrefab";
    show(cell);
    SetItemData(find<Widget>(cell), createItemDatas[std::size_t(index)]);
}

void UI_EquipmentComposeWindow::dropMaterial(int index) {
    ComposeButtonGray(true);
    cellAt(index).hide("Choose");
    std::erase(composeMaterial, index);
    const auto shown = std::ranges::find(materialSlots, index);
    if (shown == materialSlots.end()) return;
    *shown = 0;
    hide(slotOf(std::size_t(shown - materialSlots.begin())) + "/ItemPrefab");
}

void UI_EquipmentComposeWindow::ComposeButtonGray(bool isGrey) {
    setGrey(find<Widget>("Panel/btn_Hecheng").object(), isGrey);
    canCompose = !isGrey;
}

void UI_EquipmentComposeWindow::OnHechengClick() {
    if (!composeing.expired() || !canCompose) return;
    const auto underWay = std::make_shared<bool>();
    composeing = underWay;
    std::vector<std::string> uids, types;
    for (const int index : composeMaterial) {
        const Ins_Equip& equip = createItemDatas[std::size_t(index)];
        equip.isComposeMaterial() ? types.push_back(std::to_string(equip.typeId)) : uids.push_back(equip.uid);
    }
    UIAudioManager::PlayUISound("hecheng");
    const auto done = whileAlive([this, underWay] {
        if (const auto page = UI_EquipmentNewWindow::Instance) page->Init(); // it may show already
        find<Animator>(table).play("Hecheng");
        later(2.1f, [this, underWay] { AfterHecheng(); });
    });
    StoreProxy::Instance().Equip_Compose(composeTarget->uidNumber(), Implode(uids, ","), Implode(types, ","), done);
}

void UI_EquipmentComposeWindow::AfterHecheng() {
    composeing.reset();
    find<Animator>(table).play("Normal");
    RefreshEquipmentInfo();
}

void UI_EquipmentComposeWindow::OnOneKeyHechengClick() {
    if (!canOnekeyCompose) return UI_TipsWindow::InitFloatDialog("没有可一键合成的装备！");
    StoreProxy::Instance().Equip_OnekeyCompose(whileAlive([this](const std::vector<Ins_Equip>& pieces) {
        ShowGetReward(pieces);
        if (const auto page = UI_EquipmentNewWindow::Instance) page->Init();
        RefreshEquipmentInfo();
    }));
}

void UI_EquipmentComposeWindow::ShowGetReward(const std::vector<Ins_Equip>& pieces) const {
    const std::string cells = reward + "/ScrollView/Viewport/";
    show(reward);
    CleanContent(find<Widget>(cells + "Content"));
    for (const Ins_Equip& piece : pieces)
        SetItemData(addCopy(*this, cells + "GemPrefab", cells + "Content"), piece,
            [piece](Widget& cell) { UI_EquipmentInfoWindow::Open(piece, &cell.object()); });
}

void UI_EquipmentComposeWindow::OnBackClick() {
    if (const auto bar = UI_BottomTabWindow::Instance) bar->Refresh();
    close();
}
