#include "ui/main/stages/stage_list_window.h"

#include "config/rows/gates.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "shell/dialogs/message_box.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/level_manager.h"
#include "shell/windows/pieces.h"

COMPONENT(UI_GateListWindow)

static constexpr int rowCount = 10;
static const std::string rowsPath = "Panel/ScrollView/Viewport/Content/";

std::string survivalTime(int seconds) { return "最高生存时间:  " + minutesAndSeconds(seconds); }

void UI_GateListWindow::Open(int chapterId) {
    PanelHelper::Instance().ShowPanel(
        "UI_GateListWindow", [=](Object& window) { window.get<UI_GateListWindow>()->ShowGate(chapterId); });
}

void UI_GateListWindow::created() {
    for (const char* around : {"Panel", "Panel/CloseButton"}) onClick(around, [this] { object().setActive(false); });
    for (const char* inside : {"Panel/Box", "Panel/ScrollView"}) onClick(inside, [] {}); // does not close it
}

void UI_GateListWindow::ShowGate(int chapterId) {
    const auto gates = FightProxy::GetGateInfoVos(chapterId);
    const Object* newest = nullptr;
    for (int number = 0; number < rowCount; ++number) {
        Widget& row = find<Widget>(rowsPath + std::to_string(number));
        const bool isUsed = std::size_t(number) < gates.size();
        row.show("", isUsed);
        if (!isUsed) continue;
        SetGateInfo(row, gates[std::size_t(number)]);
        if (gates[std::size_t(number)].isUnLock()) newest = &row.object();
    }
    if (newest) find<ScrollView>("Panel/ScrollView").scrollTo(const_cast<Object&>(*newest), 0);
}

// The server takes note of the stage first; only then the scene changes, behind a gate that falls shut.
void UI_GateListWindow::startGate(int gateId) {
    if (!start.expired()) return;
    const sm_gate* gate = GateInfoVo{gateId}.gateMo();
    if (UserProxy::player.CurTili() < gate->cost_tili) {
        if (UI_CueDialog::mInstance)
            UI_CueDialog::mInstance->Open("体力不足", "警告", E_DialogType::OneButton, {}, {}, "确定", "取消");
        return;
    }
    const auto underWay = std::make_shared<bool>();
    start = underWay;
    FightProxy::Instance().selectGate(gateId, [gateId, underWay](const GateInfoVo&) {
        if (LevelManager::pInit->mCurLevel == E_Level::Battle) return; // another fight was begun meanwhile
        LevelManager::pInit->toBattle();
        FightProxy::Instance().StartFight(gateId, 0, E_FightModel::MainPlot);
    });
}

void UI_GateListWindow::SetGateInfo(Widget& row, const GateInfoVo& gate) {
    const bool isOpen = gate.isUnLock(), isPassed = isOpen && gate.isPass();
    IconManager::Instance().SetIcon(row.find<Image>("Icon"), IconPrefixConst::GateListIcon, gate.icon());
    row.text("GateNameText", gate.name());
    row.text("GateBG/GateText", "第 " + std::to_string(gate.gateMo()->gateNum) + " 关");
    row.text("GateTimeText", isOpen && !isPassed && gate.maxTs() >= 1 ? survivalTime(gate.maxTs()) : "");
    row.show("Unlock", !isOpen);
    row.show("Passed", isPassed);
    row.show("StartButton", isOpen && !isPassed);
    row.show("StartButton1", isPassed);
    if (isOpen)
        row.onClick(
            isPassed ? "StartButton1" : "StartButton", [this, id = gate.gateId] { startGate(id); }, 2);
}
