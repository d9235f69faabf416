/*
 * Helpers for the shop's sections: redrawing the shop if its window exists, running an action
 * after an advert, and naming an item.
 */
#include "account/sdk_call_back.h"
#include "core/log_helper.h"
#include "player/info_store.h"
#include "player/user_proxy.h"
#include "shell/host_queries.h"
#include "ui/shop/shop_sections.h"
#include "ui/shop/ui_shop_window.h"

void Shop::refresh() {
    if (UI_ShopWindow::pInit) UI_ShopWindow::pInit->Refresh();
}

void Shop::watchAdvert(const std::string& place, const std::string& value, std::function<void()> then) {
    // Copies of all three arguments are captured, since the callback may run after the caller has
    // returned. The report goes out before the action.
    SDKCallBack::GuangGao([=](const std::string& result) {
        LogHelper::Log("guanggaochenggong    " + result);
        HostQueries::CallJavaFunction("onEvent", {"ClickAD", place, value});
        then();
    });
}

std::string Shop::nameOf(const ItemVo& item) {
    // A gem takes its name from an Ins_Gem that is given nothing but the type id.
    if (item.ItemType() != EnumItemType::Gem) return item.name();
    Ins_Gem gem;
    gem.typeId = item.typeId;
    return gem.name();
}
