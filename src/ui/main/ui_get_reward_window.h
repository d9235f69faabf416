#pragma once

#include "shell/panel_helper.h"
#include "ui/main/celebrations.h"

// Shows what the player has just received, one cell after the other. Once it is tapped away, it catches up on all that
// this may have unlocked.
class UI_GetRewardWindow : public Window {
public:
    void Init(const std::vector<ItemVo>& lst, Celebrations::Next callback);

protected:
    void created() override;

private:
    Routine reveal();
    void CloseWindow();

    Celebrations::Next gCallback;
};
