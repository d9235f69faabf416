#pragma once

#include "shell/windows/panel_helper.h"

// Counts the fight power up from the old value to the new one.
class UI_PowerUpWindow : public Window {
public:
    static inline Handle<UI_PowerUpWindow> pInit;
    static void Show(int oldPower, int addPower, float showTime);

protected:
    void created() override { hide("Panel/bg"); }
    void frame() override;

private:
    void start(int oldPower, int addPower, float showTime);

    int oldPower = 0, addPower = 0;
    float nowPower = 0, showTime = 0;
};
