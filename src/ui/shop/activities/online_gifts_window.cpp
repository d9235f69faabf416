/*
 * Redraws the gifts about once a second, so that countdowns run and a ripe gift gets its button
 * without a tap. frame counts the time down and calls UpdateInfo, which reads the gifts again and
 * has SetItem put each row into its state. draw claims a gift and then redraws at once.
 */
#include "core/texts/time_texts.h"
#include "engine/clock.h"
#include "engine/widgets/graphic.h"
#include "services/activities/active_proc.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"

namespace {

// Gifts for the time that the player has spent in the game today. They ripen while one looks on.
class UI_OnlineRewardsWindow : public Window {
    void created() override;
    void shown() override { UpdateInfo(); }
    void frame() override;

    void UpdateInfo();
    void SetItem(const Ui& row, const OnlineGift_UIVO& gift);
    void draw(int gift);

    // Seconds until the next redraw.
    float updateTime = 0;
};
COMPONENT(UI_OnlineRewardsWindow)

}

void UI_OnlineRewardsWindow::created() {
    for (const char* way : {"Panel/btn_Close", "Panel/ClickImage"}) onClick(way, [this] { close(); });
}

void UI_OnlineRewardsWindow::frame() {
    updateTime -= Clock::gameDelta();
    if (updateTime <= 0) UpdateInfo();
}

void UI_OnlineRewardsWindow::UpdateInfo() {
    // Set here and not in frame, so that a redraw after opening or claiming also starts a full
    // second.
    updateTime = 1;
    if (UI_BaseMainWindow::Instance)
        text("Panel/txt_OnlineTime",
            "今日已累计在线：<color=#fcd358>" + UI_BaseMainWindow::Instance->GetOnlineTime() + "</color>");
    rows("Panel/ScrollView", ActiveProc::GetOnlineGift_UIVOs(),
        [this](const Widget& row, const OnlineGift_UIVO& gift) { SetItem(row, gift); });
}

void UI_OnlineRewardsWindow::SetItem(const Ui& row, const OnlineGift_UIVO& gift) {
    const std::vector<ItemVo> rewards = gift.rewards();
    if (!rewards.empty()) showItem(row.find<Widget>("ItemPrefab"), rewards[0]);
    row.text("timeBG/count", "累计在线<color=#23cc32>" + std::to_string(gift.Minutes()) + "</color>分");
    // At most one of the three holds. A gift that is not ripe but asks for 0 minutes shows none of
    // them, which also keeps the division below from a zero.
    const bool isRipe = gift.CanDraw(), isTaken = isRipe && gift.HasDrawed(), waits = !isRipe && gift.Minutes() > 0;
    row.show("Geted", isTaken);
    row.show("btnExchange", isRipe && !isTaken);
    row.show("progress", waits);
    if (waits) {
        row.text("progress/BG/txt", countdown(gift.remainTs()));
        // The bar shows the time left and shrinks to nothing: a gift of 10 minutes with 150
        // seconds to go gives 150 / 600 = 0.25.
        row.find<Image>("progress/BG/Bar").amount = float(gift.remainTs()) / float(gift.Minutes() * 60);
    }
    row.onClick("btnExchange", [this, id = gift.typeId] { draw(id); });
}

void UI_OnlineRewardsWindow::draw(int gift) {
    ActiveProc::Instance().Draw_onlinegift(gift, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        UpdateInfo();
        // The main screen's own dots may depend on the gift just taken.
        if (UI_BaseMainWindow::Instance) UI_BaseMainWindow::Instance->RefreshTips();
    }));
}
