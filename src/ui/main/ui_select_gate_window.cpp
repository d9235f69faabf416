#include "config/gates.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "player/user_proxy.h"
#include "services/fight_proxy.h"
#include "shell/icon_manager.h"
#include "shell/panel_helper.h"
#include "ui/main/ui_base_main_window.h"

// Leafs through all stages of the main line; an open one can be made the current one.
class UI_SelectGateWindow : public Window {
    void created() override;
    void shown() override { Init(); }

    void Init();
    void addGate(const GateInfoVo& gate) const;
    void step(int way);
    void SelectSomeIndex(int index, bool rightnow);
    void Nevigate(const Object& node, bool rightnow) const;
    void select();

    std::vector<GateInfoVo> gateList;
    int curGate = 0;
};
COMPONENT(UI_SelectGateWindow)

void UI_SelectGateWindow::created() {
    onClick(
        "Panel/UP", [this] { step(-1); }, 0);
    onClick(
        "Panel/DOWN", [this] { step(1); }, 0);
    onClick("Panel/SelectButton", [this] { select(); });
    onClick("Panel/CloseButton", [this] { close(); });
}

void UI_SelectGateWindow::Init() {
    gateList = FightProxy::GetGateVo();
    curGate = FightProxy::GateVo(UserProxy::player.gates.CurrentGateId);
    find<Widget>("Panel/ScrollView/Viewport/Content").object().destroyChildren();
    for (const GateInfoVo& gate : gateList) addGate(gate);
    if (!gateList.empty()) SelectSomeIndex(curGate, true);
}

void UI_SelectGateWindow::addGate(const GateInfoVo& gate) const {
    const Widget& viewport = find<Widget>("Panel/ScrollView/Viewport");
    Object& node = *viewport.find<Widget>("GatePrefab").object().copy(&viewport.find<Widget>("Content").object());
    node.name = gate.name();
    node.setActive(true);
    const Widget& shown = *widgetOf(node);
    Image& image = shown.find<Image>("GateImage");
    IconManager::Instance().SetIcon(image, IconPrefixConst::GateIcon, gate.icon());
    image.color = gate.isUnLock() ? white : Color{128, 128, 128, 255};
    shown.text("GateNum/Text", "第 " + std::to_string(gate.gateMo()->gateNum) + " 关");
}

void UI_SelectGateWindow::step(int way) {
    curGate += way;
    SelectSomeIndex(curGate, false);
}

void UI_SelectGateWindow::SelectSomeIndex(int index, bool rightnow) {
    const GateInfoVo& gate = gateList[std::size_t(index)];
    Nevigate(*locate("Panel/ScrollView/Viewport/Content").children()[std::size_t(index)], rightnow);
    text("Panel/TitleImage/Name", gate.name());
    text("Panel/Desc/DescText", gate.desc());
    text("Panel/UnlockText", gate.unlockDesc());
    show("Panel/SelectButton", gate.isUnLock());
    show("Panel/UnlockText", !gate.isUnLock());
    show("Panel/UP", index > 0);
    show("Panel/DOWN", index + 1 < int(gateList.size()));
}

// Brings the stage to the middle.
void UI_SelectGateWindow::Nevigate(const Object& node, bool rightnow) const {
    const Widget &viewport = find<Widget>("Panel/ScrollView/Viewport"), &gate = *widgetOf(node);
    const float room = viewport.find<Widget>("Content").height() - viewport.height();
    if (room <= 0) return;
    const Placing toView = viewport.placing().inverse() * gate.placing();
    const float away = toView(gate.box().center()).y - viewport.box().center().y;
    ScrollView& list = find<ScrollView>("Panel/ScrollView");
    list.glideTo({0, list.position().y + away / room}, rightnow ? 0 : 0.3f);
}

void UI_SelectGateWindow::select() {
    FightProxy::Instance().selectGate(gateList[std::size_t(curGate)].gateId, whileAlive([this](const GateInfoVo&) {
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshUI();
        close();
    }));
}
