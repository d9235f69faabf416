#include "ui/battle/challenge/hard_stage_panels.h"

#include "config/rows/plots.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "shell/windows/main_scene.h"
#include "ui/battle/challenge/start_challenge.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/top_bar_window.h"

COMPONENT(UI_ZhuXianStartPanel)
COMPONENT(UI_ZhuXianListPanel)

void UI_ZhuXianStartPanel::created() {
    for (const char* way : {"", "Panel/btnClose"}) onClick(way, [this] { hide(""); });
    onClick("Panel/Box", [] {}); // does not close it
}

void UI_ZhuXianStartPanel::Show(const GateInfoVo& gate, int difficulty) const {
    show("");
    text("Panel/TitleImage/Text", gate.name());
    std::string rules;
    for (const sm_predicate* rule : gate.tz_citiao(difficulty))
        rules += "<color=#f05555>" + std::string(rule->name) + "</color>:" + std::string(rule->desc) + "\n";
    text("Panel/TiaoZhanNeiRong/Text", rules);
    constexpr std::size_t cells = 5;
    const std::vector<ItemVo> rewards = gate.tz_jiangli(difficulty);
    for (std::size_t i = 0; i < cells; ++i) {
        Widget& cell = find<Widget>("Panel/JiangLi/Items/" + std::to_string(i));
        cell.show("", i < rewards.size());
        if (i < rewards.size()) showItem(cell, rewards[i]);
    }
    show("Panel/JiangLi/Items/Jiangliyilingqu", gate.tz_rewarded(difficulty));
    onClick("Panel/btnStart", [gateId = gate.gateId, difficulty] {
        countChallenge("TiaoZhan_ZhuXian", std::to_string(gateId) + "_" + std::to_string(difficulty));
        MainScene::subWindow = eChallengeSubWindow::ZhuXian;
        startChallenge(gateId, 0, E_FightModel::MainChallenge, difficulty);
    });
}

// The stage that was fought last is in view, since its reward may wait there.
void UI_ZhuXianListPanel::refresh() {
    Object* last = nullptr;
    createGates.clear();
    rows("ScrollView", FightProxy::GetGateVo(), [&](Widget& row, const GateInfoVo& gate, int gateIndex) {
        createGates.push_back(&row);
        row.show("", gate.isPass());
        if (gate.isPass()) SetData(row, gate, gateIndex);
        if (gate.isPass() && gate.gateId == currentFight.gateId) last = &row.object();
    });
    if (last) find<ScrollView>("ScrollView").scrollTo(*last, 0);
}

void UI_ZhuXianListPanel::RefreshData(int gateIndex) {
    const auto gates = FightProxy::GetGateVo();
    const auto index = std::size_t(gateIndex);
    if (index < gates.size() && index < createGates.size()) SetData(*createGates[index], gates[index], gateIndex);
}

void UI_ZhuXianListPanel::SetData(Widget& row, const GateInfoVo& gate, int gateIndex) {
    row.text("NameBG/NameText", std::to_string(gateIndex + 1) + ". " + gate.name());
    for (int tier = 1; tier <= 3; ++tier) {
        const std::string button = "btnEnter_" + std::to_string(tier);
        row.show(button + "/Locked", !gate.isPass());
        row.show(button + "/Geted", gate.tz_rewarded(tier));
        row.show(button + "/Box", gate.tz_canGetReward(tier) && !gate.tz_rewarded(tier));
        if (gate.isPass()) row.onClick(button, [=, this] { choose(gate, gateIndex, tier); });
    }
}

void UI_ZhuXianListPanel::choose(const GateInfoVo& gate, int gateIndex, int tier) {
    if (!gate.tz_canGetReward(tier) || gate.tz_rewarded(tier)) return startPanel->Show(gate, tier);
    FightProxy::Instance().GetMainTZReward(
        gate.gateId, tier, whileAlive([this, gateIndex](const std::vector<ItemVo>& items) {
            RefreshData(gateIndex);
            showRewards(items);
            if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
        }));
}
