/*
 * Lists the packs with their first item, price and number bought, and sends a purchase when a
 * button is tapped. The answer shows what was won and runs Init again, which reads the sale anew,
 * so counts and buttons follow each purchase.
 */
#include "core/texts/time_texts.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "services/activities/active_proc.h"
#include "services/activities/limited_offers.h"
#include "shell/windows/panel_helper.h"
#include "shell/windows/pieces.h"
#include "ui/common/celebrations.h"
#include "ui/common/item_cells.h"

namespace {

// The activity hub's tab of packs that are on sale for some days.
class LimitedTimeShop : public Window {
    void shown() override { Init(); }

    void Init();
    void buy(int pack);
};
COMPONENT(LimitedTimeShop)

}

void LimitedTimeShop::Init() {
    const LimitTsBuy_UI sale;
    text("TimerText", "剩余:" + timeLeft(sale.refershTs() - UserProxy::GetCurrentUnixTimeStamp(), "dhm"));
    rows("ScrollView", sale.rewardList(), [this](const Ui& row, const LimitTsBuy_UI::rewardVo& pack) {
        const std::vector<ItemVo> reward = pack.reward();
        // A pack without rewards leaves the row's item and name untouched.
        if (!reward.empty()) {
            showItem(row.find<Widget>("Item"), reward[0]);
            row.text("NameText", reward[0].name());
        }
        row.text("BuyNumText", "购买" + std::to_string(pack.curBuyNum()) + "/" + std::to_string(pack.maxBuyNum()));
        // With 2 of 3 bought the button stays; at 3 of 3 the sold-out mark takes its place.
        const bool isLeft = pack.curBuyNum() < pack.maxBuyNum();
        row.show("BuyButton", isLeft);
        row.show("Yishouqing", !isLeft);
        row.text("BuyButton/NumText", pack.costNum());
        // Every cost type other than Gold gets the yuanbao picture.
        row.image("BuyButton/IconImage", pack.costType() == int(EnumItemType::Gold) ? "gold" : "yuanbao");
        row.onClick("BuyButton", [this, id = pack.typeId] { buy(id); });
    });
}

void LimitedTimeShop::buy(int pack) {
    ActiveProc::Instance().LimitTsBuy_Drawreward(pack, whileAlive([this](const std::vector<ItemVo>& won) {
        showRewards(won);
        Init();
    }));
}
