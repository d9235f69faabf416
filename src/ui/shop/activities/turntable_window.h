#pragma once

#include "services/activities/lottery_tree.h"
#include "shell/windows/panel_helper.h"

#include <memory>

// The lucky turntable: a wheel of twelve prizes, boxes for many draws, its odds and its shop.
class UI_LuckTurntableWindow : public Window {
public:
    static inline Handle<UI_LuckTurntableWindow> pInit;

    void UpdateInfo();

protected:
    void created() override;
    void shown() override;

private:
    void showWheel();
    void showBoxes();
    void draw(int draws);
    void offerTickets(int draws);
    void spin(const std::vector<RewardItem>& prizes, const std::shared_ptr<void>& underWay);
    void openBox(int draws);

    std::weak_ptr<void> drawing; // lives through every retry, until the spin ends or the draw is given up
    bool IsRolling = false;
};
