#include "ui/main/stages/chapter_box_window.h"

#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "services/fights/fight_proxy.h"
#include "ui/common/item_cells.h"

#include <algorithm>

COMPONENT(UI_ChapterBoxlWindow)

void UI_ChapterBoxlWindow::created() {
    onClick("Panel/BackButton", [this] { close(); });
}

void UI_ChapterBoxlWindow::Init() {
    const auto shown = std::ranges::find_if(gateboxvolst, &GateBoxVo::isCurShow);
    show("Panel/GetButton", shown != gateboxvolst.end());
    if (shown != gateboxvolst.end()) SetAllBox(std::size_t(shown - gateboxvolst.begin()));
}

void UI_ChapterBoxlWindow::SetAllBox(std::size_t index) {
    const GateBoxVo& box = gateboxvolst[index];
    text("Panel/Name", box.titleName());
    text("Panel/Desc", box.desc());
    SetRewardData(box.prizeList());
    SetOneBox("Panel/BoxBefore", index - 1); // before the first there is none
    SetOneBox("Panel/BoxCurrent", index);
    SetOneBox("Panel/BoxAfter", index + 1);
    find<Button>("Panel/GetButton").setInteractable(box.IsSatisfyCondition() && !box.isReviced());
    onClick("Panel/GetButton", [this, gateId = box.gateId, number = box.index] {
        FightProxy::Instance().PassGateTsPrizeReceive(gateId, number, whileAlive([this](const auto&) { Init(); }));
    });
}

void UI_ChapterBoxlWindow::SetRewardData(const std::vector<ItemVo>& items) const {
    showPrizes(*this, "Panel/ScrollView", items);
}

void UI_ChapterBoxlWindow::SetOneBox(const std::string& path, std::size_t index) const {
    show(path, index < gateboxvolst.size());
    if (index >= gateboxvolst.size()) return;
    text(path + "/Name/NameText", gateboxvolst[index].gateName());
    text(path + "/TS/TSText", gateboxvolst[index].IndexDesc());
}
