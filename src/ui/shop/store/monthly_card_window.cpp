#include "engine/widgets/widget.h"
#include "player/views/item_cell.h"
#include "ui/shop/store/shop_sections.h"

namespace {

// Both month cards side by side: what they give, how long they run, what they cost.
class UI_MonthlyCardWindow : public Window {
protected:
    void created() override {
        for (const char* way : {"Panel", "Panel/CloseButton"}) onClick(way, [this] { close(); });
    }
    void shown() override { Refresh(); }

private:
    void Refresh();
    void SetData(const ShopUIData_MonthCard& card, const std::string& panel);
};

}

COMPONENT(UI_MonthlyCardWindow)

void UI_MonthlyCardWindow::Refresh() {
    const auto cards = ShopUIData().monthCardList();
    const char* const panels[]{"Panel/yuanbaoyueka", "Panel/jinbiyueka"};
    for (std::size_t i = 0; i < std::size(panels); ++i) {
        show(panels[i], i < cards.size());
        if (i < cards.size()) SetData(cards[i], panels[i] + std::string("/"));
    }
}

void UI_MonthlyCardWindow::SetData(const ShopUIData_MonthCard& card, const std::string& panel) {
    const auto fill = [&](const char* cell, const std::vector<ItemVo>& items) {
        show(panel + cell, !items.empty());
        if (!items.empty()) SetItemData(find<Widget>(panel + cell), items[0]);
    };
    text(panel + "Name", card.name());
    fill("BuyItem", card.buy_reward());
    fill("SongItem0", card.daily_reward());
    show(panel + "Weishengxiao", !card.isHasBuy());
    show(panel + "Yishengxiao", card.isHasBuy());
    text(panel + "Yishengxiao/Text", "剩余" + std::to_string(card.LeftDays()) + "天");
    text(panel + "BuyButton/Text", std::to_string(card.price()) + (card.shouldBuyOrRecharge() ? "元续费" : "元购买"));
}
