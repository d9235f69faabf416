/*
 * Lists the tiers of the total top-up with progress and rewards, and offers on each what its state
 * allows: claiming, going to the store, or nothing more. A claim goes to PayProxy, and its answer
 * shows the rewards and draws all tiers again through Init.
 */
#include "core/log_helper.h"
#include "engine/widgets/widget.h"
#include "services/shop/pay_proxy.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/shop/activities/activity_hub_window.h"
#include "ui/shop/store/shop_window.h"
#include "ui/shop/tasks/task_board.h"

namespace {

// The activity hub's tab of what all top-ups together have earned.
class AccumulateRecharge : public Window {
    void shown() override { Init(); }

    void Init();
    void claim(int yuanbao);
};
COMPONENT(AccumulateRecharge)

}

// Closes the activity hub first, so that the store does not open beneath or beside it.
static void goToTopUps() {
    UI_AllActiveWindow::pInit->Close();
    UI_ShopWindow::Open(E_ShopIndex::yuanbao);
}

void AccumulateRecharge::Init() {
    using State = Enum_TaskCardStateType;
    const std::vector<Ins_Recharge> tiers = PayProxy::GetAccumulateRecharge();
    LogHelper::Log(std::to_string(tiers.size()));
    rows("ScrollView", tiers, [this](const Ui& row, const Ins_Recharge& tier) {
        // The three marks exclude each other, as each stands for one state.
        const State state = tier.type();
        row.show("Yilingqu", state == State::drawed);
        row.show("LingquButton", state == State::finish);
        row.show("QianwangButton", state == State::ing);
        row.text("Max", tier.max_yuanbao);
        setProgress(row, "Jindu", tier.cur_yuanbao(), tier.max_yuanbao);
        showRewardCells(row, tier.reward());
        row.onClick("QianwangButton", goToTopUps);
        // A tier is claimed by the amount it asks for, not by its place in the list.
        row.onClick("LingquButton", [this, yuanbao = tier.max_yuanbao] { claim(yuanbao); });
    });
}

void AccumulateRecharge::claim(int yuanbao) {
    PayProxy::Instance().m_accumulateRecharge(yuanbao, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        Init();
    }));
}
