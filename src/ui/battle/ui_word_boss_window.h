#pragma once

#include "services/world_boss.h"
#include "shell/panel_helper.h"

// The world boss of these days: who it is, how long it stays, how the player stands, and the way into the fight.
class UI_WordBossWindow : public Window {
public:
    static inline Handle<UI_WordBossWindow> pInit;
    static std::string countdownText(); // to the next boss; empty when there is none

    void RefreshTips();

protected:
    void created() override;
    void shown() override;
    void frame() override;

private:
    void UpdateTime();
    void showBoss();
    void OnStartClick();

    float curTime = 0; // until the server is asked again
    int bossID = 0;
};
