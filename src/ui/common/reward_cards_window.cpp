#include "ui/common/reward_cards_window.h"

#include "config/enums.h"
#include "core/log_helper.h"
#include "core/texts/enum_names.h"
#include "engine/widgets/animator.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/resources/audio.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/tab_bar_window.h"

COMPONENT(UI_RewardShowWindow)
COMPONENT(UI_BoxRewardShowWindow)

static constexpr int fine = 4; // from this quality on a reward is celebrated

static void refreshTabs() {
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->Refresh();
}

void UI_RewardShowWindow::Open(const std::vector<ItemVo>& lst, Next callback) {
    PanelHelper::Instance().ShowPanel("UI_RewardShowWindow",
        [&](Object& window) { window.get<UI_RewardShowWindow>()->Init(lst, std::move(callback)); });
}

void UI_RewardShowWindow::created() {
    onClick("Panel/ClickImage", [this] {
        const Next next = std::exchange(GCallback, {});
        close();
        if (next) next();
    });
}

void UI_RewardShowWindow::Init(const std::vector<ItemVo>& lst, Next callback) {
    GCallback = std::move(callback);
    rewardList = lst;
    hide("Panel/ClickImage");
    hide("Panel/TipsText");
    Object& cards = locate("Panel/ParentPanel");
    cards.destroyChildren();
    for (const ItemVo& item : lst) {
        const EnumItemType type = item.ItemType();
        const bool isOrdinary = (type == EnumItemType::Gem || type == EnumItemType::Equip) && item.qual() < fine;
        Widget& card = *widgetOf(*locate(isOrdinary ? "Panel/PrefabBad" : "Panel/PrefabGood").copy(&cards));
        showItem(card.find<Widget>("Icon"), item);
        card.hide("");
    }
    stopRoutines();
    run(ShowReward());
    refreshTabs();
}

Routine UI_RewardShowWindow::ShowReward() {
    const auto card = [this](std::size_t i) { return locate("Panel/ParentPanel").children()[i]; };
    for (std::size_t i = 0; i < rewardList.size(); ++i) {
        card(i)->setActive(true);
        co_await seconds(0.1);
    }
    for (std::size_t i = 0; i < rewardList.size(); ++i) {
        card(i)->get<Animator>()->play("Open");
        const bool isFine = rewardList[i].qual() >= fine;
        UIAudioManager::PlayUISound(isFine ? "fankazhongjiang" : "fanka");
        co_await seconds(isFine ? 1.2 : 0.1);
    }
    show("Panel/ClickImage");
    show("Panel/TipsText");
}

void UI_BoxRewardShowWindow::Open(const std::vector<ItemVo>& lst, int type) {
    if (lst.size() != 1) {
        LogHelper::LogError("中奖数量报错!!");
        return showRewards(lst);
    }
    PanelHelper::Instance().ShowPanel(
        "UI_BoxRewardShowWindow", [&](Object& window) { window.get<UI_BoxRewardShowWindow>()->Init(lst, type); });
}

void UI_BoxRewardShowWindow::created() {
    onClick("Panel/ClickImage", [this] {
        close();
        UnlockFunc();
    });
}

void UI_BoxRewardShowWindow::UnlockFunc() {
    PanelHelper::Instance().ClosePanel("UI_WaitingForWindow");
    Celebrations::functions(UnlockRole);
}

void UI_BoxRewardShowWindow::UnlockRole() { Celebrations::heroes(OtherCallback); }

void UI_BoxRewardShowWindow::OtherCallback() {
    const int guide = UserProxy::player.isTriggerGuide();
    LogHelper::Log("GuideTypeState--www-----------" + enumText(E_GuideTypeState(guide)));
    if (!guide) return;
    LogHelper::Log("GuideTypeState----ww-------- - 进来了");
    UserProxy::showGuide(guide, 0);
}

void UI_BoxRewardShowWindow::Init(const std::vector<ItemVo>& lst, int type) {
    UIAudioManager::PlayUISound("kaibaoxiang");
    hide("Panel");
    show("Panel/OnePanel");
    hide("Panel/TenPanel");
    show("AnimatorPanel/OpenBox1", type == 0);
    show("AnimatorPanel/OpenBox10", type != 0);
    show("AnimatorPanel");
    showItem(find<Widget>("Panel/OnePanel/Item0"), lst[0]);
    refreshTabs();
    cancel("OverOpenBox");
    later(
        1.5f, [this] { OverOpenBox(); }, "OverOpenBox");
}

void UI_BoxRewardShowWindow::OverOpenBox() { show("Panel"); }
