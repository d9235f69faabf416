#include "ui/battle/fight/battle_result.h"

#include "battle/stage/gate_manager.h"
#include "battle/stage/waves/time_manager.h"
#include "battle/world/battle_world.h"
#include "battle/world/hero/hero.h"
#include "engine/clock.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/layout.h"
#include "engine/world/world.h"
#include "player/records/signed_in.h"
#include "player/rules/vo_hero.h"
#include "player/views/item_cell.h"
#include "shell/host/stat_helper.h"
#include "shell/windows/level_manager.h"
#include "ui/battle/fight/fight_window.h"
#include "ui/common/item_info_window.h"

#include <algorithm>

static constexpr const char* prizeList = "Panel/ScrollView/Viewport/Content";
static constexpr const char* noPrizes = "Panel/ScrollView/Viewport/Nothing";

void BattleResult::created() {
    runInRealTime(object());
    onClick("Panel/OKButton", [this] { CloseWindow(); });
    oneRowHeight = find<Widget>("Panel").height();
}

void BattleResult::fitRows(int rows) const {
    const Layout& grid = find<Layout>(prizeList);
    find<Widget>("Panel").setHeight(oneRowHeight + float(rows - 1) * (grid.cell.y + grid.spacing.y));
}

const sm_hero* BattleResult::heroWhoFought() {
    const auto hero = SignedIn::player.CurHero();
    return hero ? hero->Mo() : nullptr;
}

void BattleResult::settle(bool won) {
    hide("Panel/OKButton");
    const auto settled = [this, won](const FightSettle& result) {
        StatHelper::tell("Gate", won ? "Gate_Win" : "Gate_Fail", result.gateName());
        text("Panel/GateNumText", result.gateName());
        text("Panel/GoldText",
            "已获得金币:" + std::to_string(FightSettle::dailyGold()) + "/" +
                std::to_string(FightSettle::dailyGoldMax()));
        text("Panel/Monster/MonsterNum", GateManager::Instance().GetMonsterNum());
        showSettled(result);
        showPrizes(result.prizeList());
    };
    const auto refused = [this] {
        text("Panel/GateNumText", GateManager::Instance().GateName());
        text("Panel/Monster/MonsterNum", GateManager::Instance().GetMonsterNum());
        text(noPrizes, "服务器没有接受这次战斗的结果");
        show(noPrizes);
        text("Panel/GoldText", "结算失败");
        show("Panel/OKButton");
    };
    GateManager::Instance().GetFightSettle(won, whileAlive(settled), whileAlive(refused));
}

void BattleResult::showPrizes(std::vector<ItemVo> prizes) {
    Object& list = find<Widget>(prizeList).object();
    list.destroyChildren();
    show(noPrizes, prizes.empty());
    constexpr int mostRows = 3; // more are scrolled
    const int columns = std::max(1, find<Layout>(prizeList).columns);
    if (list.visible()) fitRows(std::clamp((int(prizes.size()) + columns - 1) / columns, 1, mostRows));
    for (const ItemVo& prize : prizes) {
        Object& row = *find<Widget>("Panel/ScrollView/Viewport/Prefab").object().copy(&list);
        SetItemData(widgetOf(row)->find<Widget>("ItemPrefab"), prize,
            [prize](Widget& cell) { UI_EquipmentInfoWindow::Open(prize, &cell.object()); });
    }
    run(reveal());
}

Routine BattleResult::reveal() {
    co_await realSeconds(1);
    const std::vector<Object*> rows = find<Widget>(prizeList).object().children();
    for (Object* row : rows) {
        row->setActive(true);
        co_await realSeconds(0.1);
    }
    show("Panel/OKButton");
}

void BattleResult::CloseWindow() {
    if (waitDeleteEntity) return;
    battleWorld().create(PlayerDeleteData{});
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->HideAllPanel();
    TimeManager::Instance().Resume(false);
    waitDeleteEntity = true;
    waitTime = 1;
}

void BattleResult::frame() {
    if (!waitDeleteEntity) return;
    waitTime -= Clock::gameDelta();
    if (waitTime > 0) return;
    waitDeleteEntity = false;
    if (UI_BattleMainWindow::pInit) UI_BattleMainWindow::pInit->CloseUILstWindow();
    const std::string next = nextWindow();
    close();
    LevelManager::pInit->toMain(next);
}
