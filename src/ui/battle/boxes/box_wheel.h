// What the boxes of a fight that are shown on the lucky train have in common.
#pragma once

#include "ui/battle/boxes/lucky_train.h"

class UI_BattleGetRewardWindow;

// Offers by chance on all cells, the prizes on some of them; from there they fly into the reward window.
class BoxWheel : public BaseXingyunlieche {
public:
    void FillData() override;

protected:
    static bool hasOwnDraw(std::size_t prizes) { return prizes == 1 || prizes == 3 || prizes == 5; }

    // Makes ready for the start button. Other numbers of prizes are won in turn; without any, the fight goes on.
    void begin(std::size_t offers, std::size_t prizes);
    void logPrize(int id) const; // of a box that has one: where it lies
    void handOver(const std::function<void(UI_BattleGetRewardWindow&, const std::vector<Vec2>& places)>& fill);

    virtual void showOffer(const std::string& cell, std::size_t offer) const = 0;
    virtual void showPrize(const std::string& cell, std::size_t prize) const = 0;

private:
    void putPrize(int cell);
    void leave() const;

    std::size_t offerCount = 0, prizeCount = 0;
};
