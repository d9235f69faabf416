/*
 * Uncovers received items one by one, and after closing runs a chain of further steps that ends in
 * the caller's callback. Init stores the callback, builds the cells switched off and starts the
 * routine that turns them on and then shows the tap area. CloseWindow starts the chain, in which
 * each step is the continuation of the one before. The flags set while the items are sorted by
 * kind decide which effects Close plays on the top bar.
 */
#include "ui/common/get_reward_window.h"

#include "config/rows/items.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "player/records/info_store.h"
#include "shell/resources/audio.h"
#include "ui/common/item_cells.h"
#include "ui/main/guide/guide_window.h"
#include "ui/main/home/tab_bar_window.h"
#include "ui/main/home/top_bar_window.h"
#include "ui/shop/activities/activity_hub_window.h"

COMPONENT(UI_GetRewardWindow)

void UI_GetRewardWindow::created() {
    hide("Panel/ClickImage");
    onClick("Panel/ClickImage", [this] { CloseWindow(); });
}

static std::string iconOf(const ItemVo& item) {
    if (item.ItemType() != EnumItemType::Gem) return item.itemMo() ? std::string(item.itemMo()->icon) : "";
    // A gem's icon is worked out by a temporary Ins_Gem with just the typeId set. Other items take
    // it from their config row, and without a row the name is empty.
    Ins_Gem gem;
    gem.typeId = item.typeId;
    return gem.icon();
}

// Gold, yuanbao and stamina have places of their own at the top of the screen; all else is put into the bag there.
void UI_GetRewardWindow::noteKinds(const std::vector<ItemVo>& items) {
    const auto bar = UI_TopMessageWindow::Instance;
    if (bar) bar->ResetBeibao();
    int itemNum = 0;
    for (const ItemVo& item : items) {
        const EnumItemType type = item.ItemType();
        if (type == EnumItemType::Gold) {
            displayGold = true;
        } else if (type == EnumItemType::Cash) {
            displayYuanbao = true;
        } else if (type == EnumItemType::Tili) {
            displayTili = true;
        } else {
            displayItem = true;
            // Counts the bag items alone, from 1: for gold, a sword, stamina and a ring, the ring
            // gets number 2.
            if (bar) bar->SetBeibaoEffect(++itemNum, iconOf(item));
        }
    }
}

void UI_GetRewardWindow::Init(const std::vector<ItemVo>& lst, Celebrations::Next callback) {
    gCallback = std::move(callback);
    UIAudioManager::PlayUISound("gongxihuode");
    noteKinds(lst);
    Object& cells = locate("Panel/ParentPanel");
    showItems(locate("Panel/Prefab"), cells, lst);
    // showItems leaves its new cells visible, so they are switched off here for reveal to turn on.
    for (Object* cell : cells.children()) cell->setActive(false);
    // Without this, an Init during a running reveal would leave two routines at work on the same
    // cells.
    stopRoutines();
    run(reveal());
    if (UI_BottomTabWindow::Instance) UI_BottomTabWindow::Instance->Refresh();
    if (UI_AllActiveWindow::pInit) UI_AllActiveWindow::pInit->RefreshTips();
}

Routine UI_GetRewardWindow::reveal() {
    co_await seconds(0.2);
    // The list is looked up anew after each wait, so no reference to its children is held across
    // one. With four cells, the last appears after 0.5 seconds and the tap area after 0.6.
    for (std::size_t shown = 0; shown < locate("Panel/ParentPanel").children().size(); ++shown) {
        locate("Panel/ParentPanel").children()[shown]->setActive(true);
        co_await seconds(0.1);
    }
    show("Panel/ClickImage");
}

void UI_GetRewardWindow::Close() {
    if (const auto bar = UI_TopMessageWindow::Instance) {
        if (displayGold) bar->GetGoldEffect();
        if (displayYuanbao) bar->GetYuanbaoEffect();
        if (displayTili) bar->GetTiliEffect();
        if (displayItem) bar->GetBeibaoEffect();
    }
    later(2, [this] { CloseWindow(); });
}

void UI_GetRewardWindow::CloseWindow() {
    close();
    // The exchange empties the member before the chain starts. A second CloseWindow would walk the
    // chain again, but with an empty callback, which OtherCallback skips.
    LevelUP(std::exchange(gCallback, {}));
}

void UI_GetRewardWindow::LevelUP(const Next& after) {
    Celebrations::level([after] { UnlockRole(after); });
}

void UI_GetRewardWindow::UnlockRole(const Next& after) {
    Celebrations::heroes([after] { UnlockFunc(after); });
}

void UI_GetRewardWindow::UnlockFunc(const Next& after) {
    Celebrations::functions([after] { UnlockSkill(after); });
}

void UI_GetRewardWindow::UnlockSkill(const Next& after) {
    Celebrations::skills([after] { OtherCallback(after); });
}

void UI_GetRewardWindow::OtherCallback(const Next& after) {
    UserProxy::CheckGuide();
    if (after) after();
}
