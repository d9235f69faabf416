#include "core/log_helper.h"
#include "engine/widgets/widget.h"
#include "services/shop/pay_proxy.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"
#include "ui/main/home/home_window.h"
#include "ui/shop/store/shop_window.h"

namespace {

// The thanks for the first top-up, a gift a day. Until then it leads to where one tops up.
class UI_FirstRechargeWindow : public Window {
protected:
    void created() override;
    void shown() override { Init(); }

private:
    void Init();
    void SetDayData(const FirstRechargeUI::rechargeReward& day);
    void leave();
};

}

COMPONENT(UI_FirstRechargeWindow)

void UI_FirstRechargeWindow::created() {
    for (const char* way : {"Panel/ClickImage", "Panel/CloseButton"}) onClick(way, [this] { leave(); });
    onClick("Panel/QianwangButton", [this] {
        leave();
        UI_ShopWindow::Open(E_ShopIndex::yuanbao);
    });
    onClick("Panel/LingquButton", [this] {
        PayProxy::Instance().m_GetFirstPayGift(whileAlive([this](const std::vector<ItemVo>& items) {
            showRewards(items);
            Init();
        }));
    });
}

void UI_FirstRechargeWindow::leave() {
    refreshMainScreen();
    close();
}

void UI_FirstRechargeWindow::Init() {
    PayProxy::Instance().ResetFirstRechargeUI_OpenTip();
    const FirstRechargeUI thanks;
    text("Panel/DescText", thanks.desc());
    for (const FirstRechargeUI::rechargeReward& day : thanks.rewardList()) SetDayData(day);
    const auto type = thanks.type();
    show("Panel/LingquButton", type == Enum_RankRewardReceiveType::Finish);
    show("Panel/YilingquButton", type == Enum_RankRewardReceiveType::Draw);
    show("Panel/QianwangButton", type == Enum_RankRewardReceiveType::NotCompleted);
}

void UI_FirstRechargeWindow::SetDayData(const FirstRechargeUI::rechargeReward& day) {
    const std::string group = "Panel/Day" + std::to_string(day.day);
    if (!has(group)) return LogHelper::LogError("数据库错误.day");
    const std::vector<ItemVo> gifts = day.reward();
    if (gifts.size() != 2) LogHelper::LogError("数据库错误.奖励数量");
    show(group + "/title/Active", day.receiveTag());
    for (std::size_t i = 0; i < 2; ++i) {
        const std::string cell = group + "/Item" + std::to_string(i);
        show(cell, i < gifts.size());
        if (i < gifts.size()) showItem(find<Widget>(cell), gifts[i]);
        show(cell + "/Duigou", day.type() == Enum_RankRewardReceiveType::Draw);
    }
}
