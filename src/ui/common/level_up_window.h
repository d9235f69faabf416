#pragma once

#include "shell/windows/panel_helper.h"
#include "ui/common/celebrations.h"

// The player has reached a new level; shows the rewards of all levels gained.
class UI_LevelUPWindow : public Window {
public:
    void Init(int OldLv, int NewLv, const std::vector<ItemVo>& lst, Celebrations::Next callback);

protected:
    void created() override;

private:
    Celebrations::Next globalcallback;
};
