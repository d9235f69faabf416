#include "engine/widgets/pointer.h"
#include "engine/widgets/widget.h"
#include "player/item_cell.h"
#include "player/user_proxy.h"
#include "shell/panel_helper.h"
#include "shell/pieces.h"

#include <array>

// The bag: what the player has of each item, and every gem. One of them is chosen and explained.
class UI_PacketageWindow : public Window {
    // What the tabs show.
    struct Tab {
        const char* name;
        std::vector<ItemVo> (Info_Store::*items)() const;
    };
    static constexpr std::array tabs{Tab{"all", &Info_Store::GetStoreItems_All},
        Tab{"daoju", &Info_Store::GetItems_Store}, Tab{"baoshi", &Info_Store::GetGems_Store}};

    void created() override {
        for (const char* way : {"Panel/Title/btn_Close", "Panel/ClickImage"}) onClick(way, [this] { close(); });
        find<BackKey>().pressed = [this] { close(); };
        for (const Tab& tab : tabs) onClick("Panel/ButtonsPanel/" + std::string(tab.name), [this, &tab] { open(tab); });
    }

    void shown() override {
        hide("Panel/InfoWindow");
        open(tabs[0]);
    }

    void open(const Tab& chosen) {
        for (const Tab& tab : tabs) show("Panel/ButtonsPanel/" + std::string(tab.name) + "/Active", &tab == &chosen);
        const std::vector<ItemVo> itemVos = (UserProxy::player.store.*chosen.items)();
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

    void choose(const Widget& chosen, const ItemVo& item) const {
        for (Object* cell : chosen.object().parent()->children())
            widgetOf(*cell)->show("Select", cell == &chosen.object());
        show("Panel/InfoWindow");
        SetItemData(find<Widget>("Panel/InfoWindow/InfoItem"), item);
        text("Panel/InfoWindow/txt_InfoName", item.name());
        text("Panel/InfoWindow/txt_InfoContent", item.desc());
    }
};
COMPONENT(UI_PacketageWindow)
