#include "ui/growth/treasures/treasure_info_window.h"

#include "engine/widgets/controls.h"
#include "ui/common/star_steps.h"

COMPONENT(UI_2026FabaoInfoWindow)

void UI_2026FabaoInfoWindow::Open(const Ins_FaBao& treasure) {
    PanelHelper::Instance().ShowPanel("UI_2026FabaoInfoWindow",
        [&treasure](Object& window) { window.get<UI_2026FabaoInfoWindow>()->Init(treasure); });
}

void UI_2026FabaoInfoWindow::created() {
    onClick("Panel/FabaoInfoPanel/ClickImage", [this] { close(); });
}

void UI_2026FabaoInfoWindow::Init(const Ins_FaBao& treasure) const {
    showTreasure(find<Widget>("Panel/FabaoInfoPanel"), treasure);
    find<ScrollView>("Panel/FabaoInfoPanel/ScrollView").setVertical(1);
}
