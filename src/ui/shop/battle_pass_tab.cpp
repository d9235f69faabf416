/*
 * Draws a battle pass as a ladder of steps and lets the player collect them; the three tabs differ
 * only in the pass they hold and the words that follow the price. Showing the tab runs Refresh,
 * which fills one row for each step and then the price, the owned mark and the timer. A tap on a
 * row's button goes through claim, and its answer shows the rewards and runs Refresh again, so the
 * marks follow the state of the pass and not the tap.
 */
#include "ui/shop/battle_pass_tab.h"

#include "config/passes.h"
#include "engine/widgets/controls.h"
#include "player/user_proxy.h"
#include "services/active_proc.h"
#include "shell/pieces.h"
#include "ui/main/celebrations.h"
#include "ui/main/item_cells.h"

using Pass = E_SubFunUnlockType;

struct Wudaolicheng : BattlePassTab {
    Wudaolicheng() : BattlePassTab(Pass::ActivePoint_BattlePass, " 唐僧赐福") {}
};
COMPONENT(Wudaolicheng)

struct Xiuxingzhilu : BattlePassTab {
    Xiuxingzhilu() : BattlePassTab(Pass::Tili_BattleBass, " 仙缘赠礼") {}
};
COMPONENT(Xiuxingzhilu)

struct Tongguanwendie : BattlePassTab {
    Tongguanwendie() : BattlePassTab(Pass::Gate_BattleBass, " 大圣赠礼") {}
};
COMPONENT(Tongguanwendie)

void BattlePassTab::shown() {
    Refresh();
    // Set here and not in Refresh, so the redraw after a claim does not set the scroll position
    // again.
    find<ScrollView>("ScrollView").setVertical(1);
}

void BattlePassTab::Refresh() {
    const auto steps = pass.rewards();
    rows("ScrollView", steps, [&](const Ui& row, const ZhangLing_UI::ZhangLing_ItemVo& step, int number) {
        showStep(row, step, number == 0, number + 1 == int(steps.size()));
    });
    text("NumText", pass.zhanLingValue());
    text("BuyButton/NumText", "¥" + std::to_string(pass.rmb()) + thanks);
    show("BuyButton/Owned", pass.isHasBuy());
    // An end of zero means no countdown: the timer text is then left untouched.
    if (const std::int64_t end = pass.ts())
        text("TimerText1", "剩余:" + timeLeft(end - UserProxy::GetCurrentUnixTimeStamp(), "dhm"));
}

void BattlePassTab::showStep(const Ui& row, const ZhangLing_UI::ZhangLing_ItemVo& step, bool isFirst, bool isLast) {
    using State = Enum_RewardReceiveType;
    const State state = step.type();
    const std::vector<ItemVo> base = step.rewards_base(), high = step.rewards_high();
    if (!base.empty()) showItem(row.find<Widget>("ItemBase"), base[0]);
    // The row's own cells set the limit: with three cells and two rewards the third is hidden. The
    // size test must come before high[place] is read.
    for (std::size_t place = 0; row.has("ItemHigh" + std::to_string(place)); ++place) {
        const std::string cell = "ItemHigh" + std::to_string(place);
        row.show(cell, place < high.size());
        if (place >= high.size()) continue;
        showItem(row.find<Widget>(cell), high[place]);
        row.show(cell + "/LockImage", !step.isUnlock_highReward());
    }
    row.show("UP", !isFirst);
    row.show("Down", !isLast);
    // Finish and Draw both light the ladder, so a step stays lit after its reward is taken.
    for (const char* mark : {"UP/Active", "Down/Active", "Center/Active"}) row.show(mark, state != State::NotCompleted);
    row.show("GoButton", state == State::NotCompleted);
    row.show("GetButton", state == State::Finish);
    row.show("Already", state == State::Draw);
    row.text("Num", step.Mo()->name);
    // The id is copied because step refers into Refresh's local list, which is gone by the time of
    // a tap.
    row.onClick("GetButton", [this, id = step.id] { claim(id); });
}

void BattlePassTab::claim(int step) {
    ActiveProc::Instance().BattlePass_DrawReward(step, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        Refresh();
    }));
}
