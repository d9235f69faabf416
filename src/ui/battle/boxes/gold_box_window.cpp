/*
 * Puts the contents of a gold box on the wheel. Init fetches the box into goodsBox, and the cell
 * pictures and the reward window both read from that copy, so they agree.
 */
#include "ui/battle/boxes/gold_box_window.h"

#include "battle/stage/gate_manager.h"
#include "core/log_helper.h"
#include "ui/battle/boxes/box_prizes_window.h"
#include "ui/battle/fight/skill_cards.h"

COMPONENT(UI_BattleGoodsBoxWindow)

void UI_BattleGoodsBoxWindow::Init() {
    goodsBox = GateManager::Instance().GetFightGoldBoxOpen();
    // Two prizes, for example, are logged as an error but still played; with none, begin goes back
    // to the fight.
    if (!hasOwnDraw(goodsBox.prizeList.size())) LogHelper::LogError("奖励列表出现错误");
    begin(goodsBox.boxList.size(), goodsBox.prizeList.size());
    if (goodsBox.prizeList.size() == 1) logPrize(goodsBox.prizeList[0].id);
}

void UI_BattleGoodsBoxWindow::showOffer(const std::string& cell, std::size_t offer) const {
    setSkillIcon(*this, cell + "/IconImage", goodsBox.boxList[offer].icon);
}

void UI_BattleGoodsBoxWindow::showPrize(const std::string& cell, std::size_t prize) const {
    setSkillIcon(*this, cell + "/IconImage", goodsBox.prizeList[prize].icon);
}

void UI_BattleGoodsBoxWindow::LateReward() {
    // Prizes and places run in the same order, so card i starts from the cell that showed prize i.
    handOver([this](UI_BattleGetRewardWindow& window, const auto& places) { window.Init(goodsBox.prizeList, places); });
}
