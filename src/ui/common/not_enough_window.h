#pragma once

#include "player/records/item_vo.h"
#include "shell/windows/panel_helper.h"

// Something is missing for a purchase or an upgrade. Its button leads to where there is more of it.
class UI_RequiresItemDialogWindow : public Window {
public:
    // How many are missing, not the price.
    static void Open(const ItemVo& missing);

    void Init(const ItemVo& missing);

protected:
    void created() override;

private:
    void SetItemData() const;
    void OnGoButtonClick();

    ItemVo itemvo;
};
