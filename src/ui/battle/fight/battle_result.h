#pragma once

#include "battle/stage/fight_server.h"
#include "shell/windows/panel_helper.h"

#include <vector>

struct sm_hero;

// What the windows at the end of a fight have in common: the prizes come one after the other, then the way out. It
// takes a second, in which the hero leaves the field.
class BattleResult : public Window {
public:
    void CloseWindow();

protected:
    void created() override;
    void frame() override;
    void settle(bool won);
    static const sm_hero* heroWhoFought();
    void fitRows(int rows) const; // of prizes: the box is as high as they need
    virtual void showSettled(const FightSettle& result) = 0;
    virtual std::string nextWindow() const { return {}; } // of the main scene

private:
    void showPrizes(std::vector<ItemVo> prizes);
    Routine reveal();

    float oneRowHeight = 0; // of the box
    bool waitDeleteEntity = false;
    float waitTime = 0;
};
