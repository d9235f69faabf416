#include "ui/growth/treasures/treasure_window.h"

#include "config/rows/treasures.h"
#include "core/log_helper.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/graphic.h"
#include "player/proxies/user_proxy.h"
#include "services/growth/store_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/common/star_steps.h"
#include "ui/growth/treasures/treasure_info_window.h"

COMPONENT(UI_2026FabaoWindow)

static constexpr int slotCount = 6;
static const std::string detail = "Panel/FabaoInfoPanel", choice = "Panel/EqupReplacePanel";

static const Info_Store& store() { return UserProxy::player.store; }

// Of a treasure whose star the tables don't know, nothing can be shown.
static std::vector<Ins_FaBao> known(std::vector<Ins_FaBao> treasures) {
    std::erase_if(treasures, [](const Ins_FaBao& treasure) { return !treasure.Mo(); });
    return treasures;
}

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
    Init();
}

void UI_2026FabaoWindow::Init() {
    for (const Object* step : find<Widget>("Panel/ShengxingPanel/ScrollView/Viewport/Content").object().children())
        for (const char* look : {"Pass", "Active"}) widgetOf(*step)->hide(look);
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
    rows("Panel/ScrollView", known(store().GetFaBaos(fabaoType)),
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
    if (!treasure.isUnlock) return OpenFabaoInfoPanel(&treasure, Get);
    if (!treasure.isEquiped) return UI_2026FabaoInfoWindow::Open(treasure);
    SlotIndex = store().GetFaBaoEquipIndex(treasure.type);
    OpenFabaoInfoPanel(&treasure, Change);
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
        place.onClick("ADD", [this, slot] {
            SlotIndex = slot;
            OpenEquipReplacePanel(store().fabaoSlots(fabaoType).get(slot) ? Replace : Wear);
        });
        if (!isWorn) continue;
        const Ins_FaBao& treasure = **found;
        showOnly(place.find<Widget>("Fabao/BG").object(), std::to_string(treasure.Mo()->qual));
        showIcon(place, "Fabao/Mask/Icon", *treasure.Mo());
        SetStar(place, "Fabao/StarBG/Star", treasure.star);
        place.onClick("Fabao", [this, treasure, slot] {
            SlotIndex = slot;
            OpenFabaoInfoPanel(&treasure, Change);
        });
    }
}

void UI_2026FabaoWindow::OpenFabaoInfoPanel(const Ins_FaBao* treasure, InfoMode mode) {
    if (!treasure) return LogHelper::LogError("当前法宝为kong");
    const Widget& panel = find<Widget>(detail);
    show(detail);
    showTreasure(panel, *treasure);
    panel.show("XiexiaButton", mode == Change);
    panel.show("RePlaceButton", mode == Change);
    panel.show("GetButton", mode == Get);
    panel.onClick("XiexiaButton", [this, type = treasure->type] {
        hide(detail);
        const int slot = store().GetFaBaoEquipIndex(type);
        StoreProxy::Instance().FaBao_Remove(fabaoType, slot, whileAlive([this] { Refresh(); }));
    });
    panel.onClick("RePlaceButton", [this] {
        hide(detail);
        OpenEquipReplacePanel(Replace);
    });
    panel.onClick("GetButton", [this] {
        hide(detail);
        PanelHelper::Instance().ShowPanel("UI_2026XunbaoWindow");
    });
}

void UI_2026FabaoWindow::OpenEquipReplacePanel(int mode) {
    std::vector<Ins_FaBao> treasures = store().GetFaBao_CanEquip(fabaoType);
    if (treasures.empty()) {
        hide(choice);
        return UI_TipsWindow::InitFloatDialog("没有可用的法宝.");
    }
    const auto worn = store().GetFaBao_Equip(fabaoType);
    if (const auto* now = worn.find(SlotIndex); mode == Replace && now && *now)
        treasures.insert(treasures.begin(), **now);
    show(choice);
    rows(choice + "/ScrollView", known(treasures),
        [this, mode](const Widget& line, const Ins_FaBao& treasure) { fillChoice(line, treasure, mode); });
}

void UI_2026FabaoWindow::fillChoice(const Widget& line, const Ins_FaBao& treasure, int mode) {
    const sm_fabao& row = *treasure.Mo();
    line.text("ATK/Num", "攻击力:" + std::to_string(treasure.atk()));
    line.text("HP/Num", "生命值:" + std::to_string(treasure.hp()));
    line.text("Name", row.name);
    SetStar(line, "Star", treasure.star);
    showOnly(line.find<Widget>("BG").object(), std::to_string(row.qual));
    showIcon(line, "IconImage", row);
    line.onClick("IconImage", [treasure] { UI_2026FabaoInfoWindow::Open(treasure); });
    line.show("EquipButton", mode == Wear);
    line.show("RePlaceButton", mode == Replace && !treasure.isEquiped);
    line.show("Already", mode == Replace && treasure.isEquiped);
    if (mode != Wear && mode != Replace)
        return LogHelper::LogError("错误的type  1是装备,2是替换  现在是:" + std::to_string(mode));
    const auto changed = whileAlive([this] { Refresh(); });
    line.onClick("EquipButton", [=, this, type = treasure.type] {
        hide(choice);
        StoreProxy::Instance().FaBao_Equip(fabaoType, SlotIndex, type, changed);
    });
    line.onClick("RePlaceButton", [=, this, type = treasure.type] {
        hide(choice);
        StoreProxy::Instance().FaBao_Replace(fabaoType, SlotIndex, type, changed);
    });
}

void UI_2026FabaoWindow::SetAllStrTranActiveAnimator(const Object& container, std::string_view child, bool isMoving) {
    for (const Object* entry : container.children()) {
        const Object* moving = entry->find(child);
        if (Animator* animator = moving ? moving->get<Animator>() : nullptr) animator->enabled = isMoving;
    }
}
