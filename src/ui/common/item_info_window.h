#pragma once

#include "engine/vec.h"
#include "player/records/info_store.h"
#include "shell/windows/panel_helper.h"

// What an item is: a small bubble beside the cell that was tapped. The same window can show a piece of equipment in
// detail.
class UI_EquipmentInfoWindow : public Window {
public:
    static void Open(const ItemVo& item, Object* anchor);

    void Init(const ItemVo& item, Object* anchor); // none: in the middle of the screen
    void ShowItemMSGWindow(Vec2 position, const ItemVo& item);
    void ShowEquipPanel(const Ins_Equip& equip);

protected:
    void created() override;

private:
    static void showGemSlots(const Widget& panel, const Ins_Equip& equip);
};
