#include "config/rows/gates.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/panel_helper.h"
#include "ui/main/home/home_window.h"

#include <algorithm>

namespace {

// Leafs through all stages of the main line; an open one can be made the current one. Nothing opens it yet.
class UI_SelectGateWindow : public Window {
    void created() override;
    void shown() override { Init(); }

    void Init();
    void AfterInit();
    void addGate(const GateInfoVo& gate) const;
    void step(int way);
    void SelectSomeIndex(int index, bool rightnow);
    void Nevigate(const Object& node, bool rightnow);
    void OnUpdatePosition(Vec2 position) const { find<ScrollView>("Panel/ScrollView").setPosition(position); }
    static Vec2 ConvertLocalPosToWorldPos(const Widget& node) { return node.placing()(node.box().center()); }
    static void CleanContent(Object& group) { group.destroyChildren(); }
    void select();

    std::vector<GateInfoVo> gateList;
    int curGate = 0;
};
COMPONENT(UI_SelectGateWindow)

}

void UI_SelectGateWindow::created() {
    onClick(
        "Panel/UP", [this] { step(-1); }, 0);
    onClick(
        "Panel/DOWN", [this] { step(1); }, 0);
    hide("Panel/UP");
    hide("Panel/DOWN");
    onClick("Panel/SelectButton", [this] { select(); });
    onClick("Panel/CloseButton", [this] { close(); });
}

void UI_SelectGateWindow::Init() {
    gateList = FightProxy::GetGateVo();
    curGate = FightProxy::GateVo(UserProxy::player.gates.CurrentGateId);
    CleanContent(find<Widget>("Panel/ScrollView/Viewport/Content").object());
    for (const GateInfoVo& gate : gateList) addGate(gate);
    later(0.1f, [this] { AfterInit(); });
}

void UI_SelectGateWindow::AfterInit() {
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
void UI_SelectGateWindow::Nevigate(const Object& node, bool rightnow) {
    const Widget& viewport = find<Widget>("Panel/ScrollView/Viewport");
    const float room = viewport.find<Widget>("Content").height() - viewport.height();
    if (room <= 0) return;
    const float away =
        viewport.placing().inverse()(ConvertLocalPosToWorldPos(*widgetOf(node))).y - viewport.box().center().y;
    const float from = find<ScrollView>("Panel/ScrollView").position().y, to = std::clamp(from + away / room, 0.f, 1.f);
    stopTweens(viewport.object());
    if (rightnow) return OnUpdatePosition({0, to});
    tween(viewport.object(), from, to, 0.3f, [this](float y) { OnUpdatePosition({0, y}); }).ease(Ease::Linear);
}

void UI_SelectGateWindow::select() {
    FightProxy::Instance().selectGate(gateList[std::size_t(curGate)].gateId, whileAlive([this](const GateInfoVo&) {
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshUI();
        close();
    }));
}
