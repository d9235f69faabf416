#include "ui/main/stages/patrol_window.h"

#include "core/dates.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/controls.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/fights/fight_proxy.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"

COMPONENT(UI_SaoDangWindow)

static constexpr int fullAfter = 600; // seconds

void UI_SaoDangWindow::created() {
    onClick("Panel/ClickImage", [this] { close(); });
    onClick("Panel/KuaisuButton", [this] {
        if (const auto offer = uivo.GetXunluoQuick()) OpenQuickPanel(*offer);
    });
    onClick("Panel/LingquButton", [this] { collect(1, uivo.xunluoPrize()); });
    hide("Panel/QuickPanel");
}

void UI_SaoDangWindow::Init() {
    firstFill = false;
    uivo = {};
    text("Panel/Gold/NumText", uivo.bashGold());
    text("Panel/Exp/NumText", uivo.bashExp());
    showGathered();
    find<Button>("Panel/KuaisuButton").setInteractable(uivo.isCanFastXunLuo());
    clock.makeDue(); // right from the first frame on
}

void UI_SaoDangWindow::showGathered() const {
    const auto items = uivo.xunluoPrize();
    showPrizes(*this, "Panel/ScrollView", items);
    show("Panel/ScrollView/Viewport/Nothing", items.empty());
}

void UI_SaoDangWindow::frame() {
    if (clock.isDue()) RefreshSlotTime(UserProxy::GetCurrentUnixTimeStamp() - uivo.startTs());
}

void UI_SaoDangWindow::RefreshSlotTime(std::int64_t timets) {
    if (timets < 1) return RefreshButtonTime(fullAfter);
    const std::int64_t hours = timets / hourSeconds;
    const std::string inHours = hours ? twoDigits(hours) + "小时" : "";
    text("Panel/TimerText", "巡逻时间:" + inHours + timeLeft(timets, "ms"));
    if (timets < fullAfter) return RefreshButtonTime(fullAfter - timets);
    if (std::exchange(firstFill, true)) return;
    showGathered();
    RefreshButtonTime(0);
}

// How long the player must still wait.
void UI_SaoDangWindow::RefreshButtonTime(std::int64_t span) const {
    find<Button>("Panel/LingquButton").setInteractable(span <= 0);
    text("Panel/LingquButton", span > 0 ? timeLeft(span, "ms") : "领取");
}

void UI_SaoDangWindow::collect(int type, const std::vector<ItemVo>& items) {
    FightProxy::XunluoPrizeReceived(type, whileAlive([this, items] {
        showRewards(items);
        hide("Panel/QuickPanel");
        Init();
    }));
}

void UI_SaoDangWindow::OpenQuickPanel(const XunLuoDataUI::xunluoQuick& offer) {
    const Widget& panel = find<Widget>("Panel/QuickPanel");
    panel.show("");
    panel.onClick([&panel] { panel.hide(""); });
    for (const char* inside : {"Box", "ScrollView"}) panel.onClick(inside, [] {}); // does not close it
    panel.text("GetButton", "X" + std::to_string(offer.costTili));
    panel.text("TimerText", "可使用次数:" + std::to_string(offer.num));
    showPrizes(panel, "ScrollView", offer.prize);
    panel.find<Button>("GetButton").setInteractable(offer.isCanBuy());
    panel.onClick("GetButton", [this, prize = offer.prize] { collect(2, prize); });
}
