// The shop's sections with boxes of equipment and of gems.

#include "config/rows/items.h"
#include "config/rows/shops.h"
#include "core/dates.h"
#include "core/texts/time_texts.h"
#include "engine/widgets/graphic.h"
#include "engine/widgets/widget.h"
#include "player/proxies/user_proxy.h"
#include "shell/dialogs/tips_window.h"
#include "shell/resources/icon_manager.h"
#include "shell/windows/pieces.h"
#include "ui/common/reward_cards_window.h"
#include "ui/shop/store/shop_sections.h"
#include "ui/shop/store/shop_window.h"

COMPONENT(UI_ShopBaoshixiang)
COMPONENT(UI_ShopZhuangBeixiang)

void TreasureBoxes::Init() {
    initOver = true;
    SetBaoshiBoxData();
}

void TreasureBoxes::SetBaoshiBoxData() {
    int place = 0;
    for (const ShopUIData_GemBox& offer : (ShopUIData().*list)()) {
        showBox("Box" + std::to_string(place) + "/", offer, place);
        ++place;
    }
}

void TreasureBoxes::showBox(const std::string& box, const ShopUIData_GemBox& offer, int place) {
    const ItemVo keys = offer.yaoshiNum_self();
    IconManager& icons = IconManager::Instance();
    const auto setIcon = [&](const std::string& path, const std::string& icon) {
        icons.SetIcon(find<Image>(box + path), IconPrefixConst::ItemIcon, icon);
    };
    const std::string keyIcon = keys.itemMo() ? std::string(keys.itemMo()->icon) : "";
    text(box + "Name", offer.name());
    for (const char* promise : {"Before", "CishuText", "SureText"}) show(box + promise, offer.bichuNum() > 0);
    text(box + "CishuText", offer.bichuNum());
    text(box + "SureText", "次内必得" + offer.bichu_GemQualName());
    text(box + "keyImage/Text", keys.count);
    setIcon("keyImage", keyIcon);
    if (offer.Mo()) setIcon("Icon", offer.Mo()->icon);
    for (const int number : {1, 10}) {
        const std::string button = box + (number == 1 ? "BuyOneButton" : "BuyTenButton");
        const bool hasKeys = keys.count >= number;
        show(button + "/Image", !hasKeys);
        show(button + "/Key", hasKeys);
        setIcon(button.substr(box.size()) + "/Key", keyIcon);
        text(button + "/NumText",
            hasKeys ? std::to_string(keys.count) + "/" + std::to_string(number)
                    : "X" + std::to_string(number == 1 ? offer.cost_one() : offer.cost_ten()));
        onClick(button, [=, this] { open(offer, place, number); });
    }
    showFree(box, offer);
    onClick(box + "Tips", [offer] {
        if (UI_ShopWindow::pInit && offer.Mo())
            UI_ShopWindow::pInit->OpenGailvPanel(std::string(offer.Mo()->percentDesc));
    });
    onClick(box + "FreeButton", [=, this] {
        Shop::watchAdvert("ClickAD_BaoXiang_" + std::to_string(place + 1), std::to_string(offer.typeId),
            whileAlive([=, this] { send(offer, place, 0); }));
    });
}

void TreasureBoxes::showFree(const std::string& box, const ShopUIData_GemBox& offer) const {
    const std::int64_t last = offer.lastFreeReceiveTs();
    show(box + "FreeButton", !last);
    show(box + "FreeText", last);
    if (!last || !offer.Mo()) return;
    const std::int64_t next = last + offer.Mo()->freeDownTs * daySeconds;
    text(box + "FreeText", "免费倒计时:" + timeLeft(next - UserProxy::GetCurrentUnixTimeStamp(), "dhms"));
}

void TreasureBoxes::frame() {
    if (!clock.isDue() || !initOver) return;
    int place = 0;
    for (const ShopUIData_GemBox& offer : (ShopUIData().*list)())
        showFree("Box" + std::to_string(place++) + "/", offer);
}

void TreasureBoxes::open(const ShopUIData_GemBox& offer, int place, int number) const {
    const int price = number == 1 ? offer.cost_one() : offer.cost_ten();
    if (offer.yaoshiNum_self().count < number && UserProxy::player.baseInfo.cash < price)
        return UI_TipsWindow::InitFloatDialog("元宝不足");
    send(offer, place, number);
}

void TreasureBoxes::send(const ShopUIData_GemBox& offer, int place, int number) const {
    ShopProxy::Instance().BuyGift(section, offer.typeId, number, [=](const std::vector<ItemVo>& items) {
        number == 10 ? UI_RewardShowWindow::Open(items) : UI_BoxRewardShowWindow::Open(items, place);
        Shop::refresh();
    });
}
