#pragma once

#include "battle/stage/strength/skill_views.h"
#include "ui/battle/boxes/box_wheel.h"

// A gold box: what it holds is the hero's when it opens; the wheel shows it.
class UI_BattleGoodsBoxWindow : public BoxWheel {
public:
    void Init() override;
    void LateReward() override;

private:
    void showOffer(const std::string& cell, std::size_t offer) const override;
    void showPrize(const std::string& cell, std::size_t prize) const override;

    GoldBoxVo goodsBox;
};
