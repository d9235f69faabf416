// What the windows that sell something have in common.

#include "account/sdk_call_back.h"
#include "core/log_helper.h"
#include "player/proxies/user_proxy.h"
#include "player/records/info_store.h"
#include "shell/host/stat_helper.h"
#include "ui/shop/store/shop_sections.h"
#include "ui/shop/store/shop_window.h"

void Shop::refresh() {
    if (UI_ShopWindow::pInit) UI_ShopWindow::pInit->Refresh();
}

void Shop::watchAdvert(const std::string& place, const std::string& value, std::function<void()> then) {
    SDKCallBack::GuangGao([=](const std::string& result) {
        LogHelper::Log("guanggaochenggong    " + result);
        StatHelper::tell("ClickAD", place, value);
        then();
    });
}

std::string Shop::nameOf(const ItemVo& item) {
    if (item.ItemType() != EnumItemType::Gem) return item.name();
    Ins_Gem gem;
    gem.typeId = item.typeId;
    return gem.name();
}
