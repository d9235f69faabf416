#pragma once

#include "battle/stage/skill_views.h"
#include "ui/battle/base_xingyunlieche.h"

// A gold box: what it holds is the hero's when it opens; the wheel shows it.
class UI_BattleGoodsBoxWindow : public BaseXingyunlieche {
public:
    void Init() override;
    void FillData() override;
    void LateReward() override;

private:
    void putPrize(int cell);

    GoldBoxVo goodsBox;
};
