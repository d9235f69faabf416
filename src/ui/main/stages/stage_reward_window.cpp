#include "ui/main/stages/stage_reward_window.h"

#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "ui/common/item_cells.h"

COMPONENT(UI_GateRewardWindow)

void UI_GateRewardWindow::created() {
    onClick("Panel/ClickImage", [this] { close(); });
}

void UI_GateRewardWindow::Init() {
    text("Panel/GateNum", UserProxy::player.GetPreviewGateIndex());
    Object& cells = locate("Panel/Content");
    cells.destroyChildren();
    for (const ItemVo& item : UserProxy::player.GetPreviewGateRewards())
        addItem(locate("Panel/ItemPrefab"), cells, item).text("NameText", item.name());
}
