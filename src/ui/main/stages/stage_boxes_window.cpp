#include "config/rows/gates.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"
#include "ui/main/home/top_bar_window.h"

namespace {

// The boxes of the stages: two for surviving long enough, one for passing.
class UI_GateListPrizesWindow : public Window {
    void created() override;
    void shown() override { RefreshUI(); }

    void RefreshUI();
    void SetItem(Widget& row, const std::vector<GateBoxVo>& boxes);
    void showBox(Widget& prize, const GateBoxVo& box);
    void claimAll();
};
COMPONENT(UI_GateListPrizesWindow)

}

static constexpr int shownPrizes = 4;

void UI_GateListPrizesWindow::created() {
    for (const char* around : {"Panel", "Panel/CloseButton"}) onClick(around, [this] { object().setActive(false); });
    for (const char* inside : {"Panel/Box", "Panel/ScrollView"}) onClick(inside, [] {}); // does not close it
    onClick("Panel/btnGetAll", [this] { claimAll(); });
}

void UI_GateListPrizesWindow::RefreshUI() {
    show("Panel/btnGetAll", UserProxy::isGateRewardRed_Main());
    rows("Panel/ScrollView", UserProxy::player.GetGateInfoVos(),
        [this](Widget& row, const std::vector<GateBoxVo>& boxes) { SetItem(row, boxes); });
}

void UI_GateListPrizesWindow::SetItem(Widget& row, const std::vector<GateBoxVo>& boxes) {
    if (const sm_gate* gate = boxes.front().gateMo())
        row.text("NameBG/Text", "第" + std::to_string(gate->gateNum) + "关:" + std::string(gate->gateName));
    int number = 0;
    for (const GateBoxVo& box : boxes) showBox(row.find<Widget>("Prize" + std::to_string(number++)), box);
}

void UI_GateListPrizesWindow::showBox(Widget& prize, const GateBoxVo& box) {
    prize.text("Tips", box.titleName());
    prize.text("Tips2", box.desc());
    const auto items = box.prizeList();
    for (std::size_t place = 0; place < shownPrizes; ++place) {
        Widget& cell = prize.find<Widget>("Items/" + std::to_string(place));
        cell.show("", place < items.size());
        if (place < items.size()) showItem(cell, items[place]);
    }
    const bool isReached = box.IsSatisfyCondition(), isTaken = isReached && box.isReviced();
    prize.show("Tips2", !isReached);
    prize.show("Geted", isTaken);
    prize.show("btnGet", isReached && !isTaken);
    prize.onClick("btnGet", [this, gateId = box.gateId, index = box.index] {
        FightProxy::Instance().PassGateTsPrizeReceive(gateId, index, whileAlive([this](const auto& items) {
            RefreshUI();
            showRewards(items);
            if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
            if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
        }));
    });
}

void UI_GateListPrizesWindow::claimAll() {
    object().setActive(false);
    FightProxy::Instance().AllGateBoxReceive(whileAlive([this](const std::vector<ItemVo>& items) {
        if (items.empty()) return;
        RefreshUI();
        showRewards(items);
        if (UI_BaseMainWindow::Instance) {
            UI_BaseMainWindow::Instance->HideTiaoZhanRedPoint();
            UI_BaseMainWindow::Instance->RefreshTips();
        }
        if (UI_TopMessageWindow::Instance) UI_TopMessageWindow::Instance->RefreshRES();
    }));
}
