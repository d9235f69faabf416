#pragma once

#include "shell/windows/panel_helper.h"

// What the next stage with a special reward gives.
class UI_GateRewardWindow : public Window {
public:
    void Init();

protected:
    void created() override;
};
