#include "ui/shop/activities/battle_pass_tab.h"

#include "config/rows/passes.h"
#include "core/log_helper.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/controls.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "shell/windows/click.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"

using Pass = E_SubFunUnlockType;

namespace {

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

}

static const std::string list = "ScrollView/Viewport/Content";

void BattlePassTab::shown() {
    find<Widget>(list).object().destroyChildren();
    run(IECreateItem());
    showHead();
    find<ScrollView>("ScrollView").setVertical(1);
}

// What is in sight comes at once; the rest follows a row a frame, so that a long pass opens without a stall.
Routine BattlePassTab::IECreateItem() {
    constexpr int rowsAtOnce = 10;
    int index = 0;
    for (const Step& step : pass.rewards()) {
        SetData(step, index);
        if (++index >= rowsAtOnce) co_await endOfFrame();
    }
}

void BattlePassTab::Refresh() {
    int index = 0;
    for (const Step& step : pass.rewards()) SetRefreshData(step, index++);
    showHead();
}

void BattlePassTab::showHead() const {
    text("NumText", pass.zhanLingValue());
    text("BuyButton/NumText", "¥" + std::to_string(pass.rmb()) + thanks);
    EventTriggerListener::Get(find<Widget>("BuyButton").object(), 0.5f).setInteractable(!pass.isHasBuy());
    show("Owned", pass.isHasBuy());
    if (const std::int64_t end = pass.ts())
        text("TimerText1", "剩余:" + timeLeft(end - UserProxy::GetCurrentUnixTimeStamp(), "dhm"));
}

void BattlePassTab::SetData(const Step& step, int index) {
    Object& row = *find<Widget>("ScrollView/Viewport/Prefab").object().copy(&find<Widget>(list).object());
    row.name = std::to_string(index);
    row.setActive(true);
    SetRefreshData(step, index);
}

void BattlePassTab::SetRefreshData(const Step& step, int index) {
    const std::string path = list + "/" + std::to_string(index);
    if (!has(path)) return LogHelper::Log("baocuo " + std::to_string(index));
    const Ui& row = find<Widget>(path);
    using State = Enum_RewardReceiveType;
    const State state = step.type();
    const std::vector<ItemVo> base = step.rewards_base(), high = step.rewards_high();
    if (!base.empty()) showItem(row.find<Widget>("ItemBase"), base[0]);
    for (std::size_t place = 0; row.has("ItemHigh" + std::to_string(place)); ++place) {
        const std::string cell = "ItemHigh" + std::to_string(place);
        row.show(cell, place < high.size());
        if (place >= high.size()) continue;
        showItem(row.find<Widget>(cell), high[place]);
        row.show(cell + "/LockImage", !step.isUnlock_highReward());
    }
    showPlace(row, step, index);
    row.show("GoButton", state == State::NotCompleted);
    row.show("GetButton", state == State::Finish);
    row.show("Already", state == State::Draw);
    row.onClick("GetButton", [this, id = step.id] { claim(id); });
}

// Stages stand on signs; points and stamina on a line that lights up as far as the player has come.
void BattlePassTab::showPlace(const Ui& row, const Step& step, int index) const {
    const bool isReached = step.type() != Enum_RewardReceiveType::NotCompleted;
    const std::string name = step.Mo() ? std::string(step.Mo()->name) : "";
    if (pass.type == Pass::Gate_BattleBass) {
        row.show("BG/Active", isReached);
        for (const char* sign : {"BG/Name", "BG/Active/Name"}) row.text(sign, name);
        return;
    }
    row.show("UP", index > 0);
    row.show("Down", index + 1 < int(pass.rewards().size()));
    for (const char* mark : {"UP/Active", "Down/Active", "Center/Active"}) row.show(mark, isReached);
    row.text("Num", name);
}

void BattlePassTab::claim(int step) {
    ActiveProc::Instance().BattlePass_DrawReward(step, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        Refresh();
    }));
}
