// The two panels of the lucky turntable: its odds and its shop.

#include "engine/widgets/widget.h"
#include "services/activities/active_proc.h"
#include "ui/common/celebrations.h"
#include "ui/shop/activities/exchange_row.h"
#include "ui/shop/activities/turntable_window.h"

#include <cstdio>

namespace {

// The chances of the prizes on the wheel.
class UI_LuckTurntableRulePanel : public Ui {
    void created() override {
        for (const char* way : {"", "btn_Close"}) onClick(way, [this] { hide(""); });
    }
    void shown() override {
        rows("ScrollView", LotteryTree_PrizeItem().reward(0), [](const Widget& row, const RewardItem& prize) {
            char chance[32];
            std::snprintf(chance, sizeof chance, "%g%%", prize.per);
            row.text("Name", prize.item.name() + " x" + std::to_string(prize.item.count));
            row.text("Probability", chance);
        });
    }
};
COMPONENT(UI_LuckTurntableRulePanel)

// The turntable's shop. Once it was looked at, its red dot is gone until the next start.
class UI_ExchangePanel : public Ui {
    void created() override {
        for (const char* way : {"", "btn_Close"})
            onClick(way, [this] {
                hide("");
                if (UI_LuckTurntableWindow::pInit) UI_LuckTurntableWindow::pInit->UpdateInfo();
            });
    }
    void shown() override { UpdateInfo(); }

    void UpdateInfo() {
        const LotteryTree_PrizeItem view;
        ActiveProc::Instance().Exchange_RedTip_mask = false;
        text("Tips/icon/txt_count", view.ExchangeItem().count);
        rows("ScrollView", view.GetExchangeItem(), [this](const Widget& row, const Ins_ExchangeItem& offer) {
            showExchangeOffer(row, offer, [this, id = offer.id] { exchange(id); });
        });
    }
    void exchange(int offer) {
        ActiveProc::Instance().LotteryExchangeItem(offer, whileAlive([this](const std::vector<ItemVo>& won) {
            showRewards(won);
            UpdateInfo();
        }));
    }
};
COMPONENT(UI_ExchangePanel)

}
