#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "player/views/item_cell.h"
#include "shell/windows/panel_helper.h"

namespace {

// The bag: what the player has of each item, and every gem. One of them is chosen and explained.
class UI_PacketageWindow : public Window {
    void created() override {
        for (const char* way : {"Panel/Title/btn_Close", "Panel/ClickImage"}) onClick(way, [this] { CloseWindow(); });
        onClick("Panel/ButtonsPanel/all", [this] { AllItem(); });
        onClick("Panel/ButtonsPanel/daoju", [this] { DaojuItem(); });
        onClick("Panel/ButtonsPanel/baoshi", [this] { BaoshiItem(); });
    }

    void shown() override {
        hide("Panel/InfoWindow");
        AllItem();
    }

    void CloseWindow() { close(); }
    void AllItem() { Init("all", UserProxy::player.store.GetStoreItems_All()); }
    void DaojuItem() { Init("daoju", UserProxy::player.store.GetItems_Store()); }
    void BaoshiItem() { Init("baoshi", UserProxy::player.store.GetGems_Store()); }

    void Init(const std::string& chosen, const std::vector<ItemVo>& itemVos) {
        for (const Object* tab : find<Widget>("Panel/ButtonsPanel").object().children())
            widgetOf(*tab)->show("Active", tab->name == chosen);
        show("Panel/Empty", itemVos.empty());
        rows("Panel/ScrollView", itemVos, [this](Widget& cell, const ItemVo& item, int index) {
            SetItemData(cell, item, [this, item](Widget& tapped) {
                choose(tapped, item);
                tapped.hide("Tips");
            });
            cell.show("Tips", item.isNew);
            if (!index) choose(cell, item);
        });
    }

    void choose(const Widget& cell, const ItemVo& item) const {
        CleanSelect();
        cell.show("Select");
        ShowInfoPanel(item);
    }

    void CleanSelect() const {
        for (const Object* cell : find<Widget>("Panel/ScrollView/Viewport/Content").object().children())
            widgetOf(*cell)->hide("Select");
    }

    void ShowInfoPanel(const ItemVo& item) const {
        show("Panel/InfoWindow");
        SetItemData(find<Widget>("Panel/InfoWindow/InfoItem"), item);
        text("Panel/InfoWindow/txt_InfoName", item.name());
        text("Panel/InfoWindow/txt_InfoContent", item.desc());
    }
};
COMPONENT(UI_PacketageWindow)

}
