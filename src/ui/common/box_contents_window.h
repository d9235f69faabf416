#pragma once

#include "player/records/item_vo.h"
#include "shell/windows/panel_helper.h"

// What a box holds, beside the box that was tapped.
class UI_IncludeItemsWindow : public Window {
public:
    void Init(const std::vector<ItemVo>& lst, Object* obj); // none: in the middle of the screen

protected:
    void created() override;
};
