#include "ui/growth/ui_2026_fabao_window.h"

#include "config/treasures.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/template.h"
#include "player/user_proxy.h"
#include "services/store_proxy.h"
#include "shell/icon_manager.h"
#include "shell/pieces.h"
#include "shell/ui_tips_window.h"
#include "ui/growth/star_steps.h"
#include "ui/growth/ui_2026_fabao_info_window.h"

COMPONENT(UI_2026FabaoWindow)

static constexpr int slotCount = 6;
static const std::string detail = "Panel/FabaoInfoPanel", choice = "Panel/EqupReplacePanel",
                         hunt = "UI_2026XunbaoWindow";

static const Info_Store& store() { return UserProxy::player.store; }

static void showIcon(const Ui& panel, const char* path, const sm_fabao& row) {
    IconManager::Instance().SetIcon(panel.find<Image>(path), IconPrefixConst::FabaoIcon, row.icon);
}

void UI_2026FabaoWindow::created() {
    onClick("Panel/ZhudongButton", [this] { choose(Enum_FaBaoCategory::zhudong); });
    onClick("Panel/BeidongButton", [this] { choose(Enum_FaBaoCategory::beidong); });
    onClick(detail + "/ClickImage", [this] { hide(detail); });
    for (const char* way : {"/ClickImage", "/CloseButton"}) onClick(choice + way, [this] { hide(choice); });
}

void UI_2026FabaoWindow::shown() {
    hide(detail);
    hide(choice);
    choose(fabaoType);
}

void UI_2026FabaoWindow::choose(Enum_FaBaoCategory category) {
    fabaoType = category;
    show("Panel/ZhudongButton/choose", category == Enum_FaBaoCategory::zhudong);
    show("Panel/BeidongButton/choose", category == Enum_FaBaoCategory::beidong);
    Refresh();
}

void UI_2026FabaoWindow::Refresh() {
    GetFabaoList();
    GetPosData();
}

void UI_2026FabaoWindow::GetFabaoList() {
    rows("Panel/ScrollView", store().GetFaBaos(fabaoType),
        [this](const Widget& card, const Ins_FaBao& treasure) { SetFabaoPrefab(card, treasure); });
}

void UI_2026FabaoWindow::SetFabaoPrefab(const Widget& card, const Ins_FaBao& treasure) {
    const sm_fabao& row = *treasure.Mo();
    showIcon(card, "IconImage", row);
    card.show("RoleGrey", !treasure.isUnlock);
    card.show("Active", treasure.isEquiped);
    card.text("Name", row.name);
    showOnly(card.find<Widget>("BG").object(), std::to_string(row.qual));
    SetStar(card, "Star", treasure.star);
    setGrey(card.object(), !treasure.isUnlock);
    card.onClick("ClickImage", [this, treasure] { open(treasure); });
}

void UI_2026FabaoWindow::open(const Ins_FaBao& treasure) {
    if (!treasure.isUnlock) return OpenFabaoInfoPanel(treasure, 0, Deed::Get);
    if (!treasure.isEquiped) return UI_2026FabaoInfoWindow::Open(treasure);
    OpenFabaoInfoPanel(treasure, store().GetFaBaoEquipIndex(treasure.type), Deed::Change);
}

void UI_2026FabaoWindow::GetPosData() {
    const auto worn = store().GetFaBao_Equip(fabaoType);
    const auto tips = store().FaBaoPosition_RedTip(fabaoType);
    for (int slot = 1; slot <= slotCount; ++slot) {
        const Widget& place = find<Widget>("Panel/FabaoPanel/FabaoSlot" + std::to_string(slot));
        const auto* found = worn.find(slot);
        const bool isWorn = found && *found && (*found)->Mo();
        place.show("Tips", tips.at(slot) == 1);
        place.show("Fabao", isWorn);
        place.show("ADD", !isWorn);
        place.onClick("ADD", [this, slot] { OpenEquipReplacePanel(slot); });
        if (!isWorn) continue;
        const Ins_FaBao& treasure = **found;
        showOnly(place.find<Widget>("Fabao/BG").object(), std::to_string(treasure.Mo()->qual));
        showIcon(place, "Fabao/Mask/Icon", *treasure.Mo());
        SetStar(place, "Fabao/StarBG/Star", treasure.star);
        place.onClick("Fabao", [this, treasure, slot] { OpenFabaoInfoPanel(treasure, slot, Deed::Change); });
    }
}

void UI_2026FabaoWindow::OpenFabaoInfoPanel(const Ins_FaBao& treasure, int slot, Deed deed) {
    const Widget& panel = find<Widget>(detail);
    show(detail);
    showTreasure(panel, treasure);
    panel.show("XiexiaButton", deed == Deed::Change);
    panel.show("RePlaceButton", deed == Deed::Change);
    panel.show("GetButton", deed == Deed::Get && Templates::exists(hunt));
    panel.onClick("XiexiaButton", [this, slot] {
        hide(detail);
        StoreProxy::Instance().FaBao_Remove(fabaoType, slot, whileAlive([this] { Refresh(); }));
    });
    panel.onClick("RePlaceButton", [this, slot] {
        hide(detail);
        OpenEquipReplacePanel(slot);
    });
    panel.onClick("GetButton", [this] {
        hide(detail);
        PanelHelper::Instance().ShowPanel(hunt);
    });
}

void UI_2026FabaoWindow::OpenEquipReplacePanel(int slot) {
    std::vector<Ins_FaBao> treasures = store().GetFaBao_CanEquip(fabaoType);
    if (treasures.empty()) {
        hide(choice);
        return UI_TipsWindow::InitFloatDialog("没有可用的法宝.");
    }
    const auto worn = store().GetFaBao_Equip(fabaoType);
    const auto* now = worn.find(slot);
    const bool replaces = now && *now;
    if (replaces) treasures.insert(treasures.begin(), **now);
    show(choice);
    rows(choice + "/ScrollView", treasures, [=, this](const Widget& line, const Ins_FaBao& treasure, int number) {
        const sm_fabao& row = *treasure.Mo();
        line.text("ATK/Num", "攻击力:" + std::to_string(treasure.atk()));
        line.text("HP/Num", "生命值:" + std::to_string(treasure.hp()));
        line.text("Name", row.name);
        SetStar(line, "Star", treasure.star);
        showOnly(line.find<Widget>("BG").object(), std::to_string(row.qual));
        showIcon(line, "IconImage", row);
        line.onClick("IconImage", [treasure] { UI_2026FabaoInfoWindow::Open(treasure); });
        line.show("EquipButton", !replaces);
        line.show("RePlaceButton", replaces && number > 0);
        line.show("Already", replaces && number == 0);
        const auto changed = whileAlive([this] { Refresh(); });
        line.onClick("EquipButton", [=, this, type = treasure.type] {
            hide(choice);
            StoreProxy::Instance().FaBao_Equip(fabaoType, slot, type, changed);
        });
        line.onClick("RePlaceButton", [=, this, type = treasure.type] {
            hide(choice);
            StoreProxy::Instance().FaBao_Replace(fabaoType, slot, type, changed);
        });
    });
}
