/*
 * Shows the contents of an opened gold box on a wheel. Init fetches the box, FillData covers the
 * ring with random offers and puts the prizes over some of them, and LateReward passes the prizes
 * and the places of their cells to the reward window. posList follows the order of prizeList, so
 * both match by index.
 */
#include "ui/battle/ui_battle_goods_box_window.h"

#include "battle/stage/gate_manager.h"
#include "core/log_helper.h"
#include "engine/chance.h"
#include "engine/widgets/widget.h"
#include "ui/battle/skill_cards.h"
#include "ui/battle/ui_battle_get_reward_window.h"
#include "ui/battle/ui_battle_main_window.h"

#include <algorithm>

COMPONENT(UI_BattleGoodsBoxWindow)

void UI_BattleGoodsBoxWindow::Init() {
    goodsBox = GateManager::Instance().GetFightGoldBoxOpen();
    if (goodsBox.boxList.empty()) goodsBox.boxList = goodsBox.prizeList;
    const std::size_t prizes = goodsBox.prizeList.size();
    if (prizes == 0) {
        LogHelper::LogError("奖励列表出现错误");
        if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
        return object().setActive(false);
    }
    rewardType = prizes == 1 ? 0 : prizes == 5 ? 2 : 1; // in turn, however many there are
    BaseXingyunlieche::Init();
}

void UI_BattleGoodsBoxWindow::putPrize(int cell) {
    // The length of posList is the index of the prize being placed, so the icon has to be set
    // before the cell is appended.
    setSkillIcon(*this, cellAt(cell) + "/IconImage", goodsBox.prizeList[posList.size()].icon);
    posList.push_back(cell);
}

void UI_BattleGoodsBoxWindow::FillData() {
    for (int i = 0; i < ring; ++i) {
        const std::size_t offer = std::size_t(Chance::range(0, int(goodsBox.boxList.size())));
        setSkillIcon(*this, cellAt(i) + "/IconImage", goodsBox.boxList[offer].icon);
    }
    posList.clear();
    // Cells are drawn without repeats, so more prizes than the ring has cells would keep the loop
    // below from ending.
    const std::size_t prizes = std::min<std::size_t>(goodsBox.prizeList.size(), ring);
    while (rewardList.size() < (rewardType == 2 ? 1 : prizes)) {
        const int cell = Chance::range(0, ring);
        if (std::ranges::count(rewardList, cell)) continue;
        rewardList.push_back(cell);
        putPrize(cell);
    }
    // With five prizes one cell is drawn and the other four lie behind it: from cell 6 these are
    // 5, 4, 3 and 2.
    for (int behind = 1; rewardType == 2 && behind < 5; ++behind) putPrize(wrapped(rewardList.front() - behind));
}

void UI_BattleGoodsBoxWindow::LateReward() {
    std::vector<Vec2> places;
    for (const int cell : posList) places.push_back(find<Widget>(cellAt(cell)).worldPosition());
    const bool isOpen = PanelHelper::Instance().ShowPanel("UI_BattleGetRewardWindow", [&](Object& window) {
        hide("Effect_1");
        hide("Effect_2");
        window.get<UI_BattleGetRewardWindow>()->Init(goodsBox.prizeList, places);
    });
    if (isOpen) return;
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    close();
}
