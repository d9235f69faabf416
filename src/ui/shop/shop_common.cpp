#include "account/sdk_call_back.h"
#include "core/log_helper.h"
#include "player/info_store.h"
#include "player/user_proxy.h"
#include "shell/host_queries.h"
#include "ui/shop/shop_sections.h"
#include "ui/shop/ui_shop_window.h"

#include <algorithm>

void Shop::refresh() {
    if (UI_ShopWindow::pInit) UI_ShopWindow::pInit->Refresh();
}

void Shop::watchAdvert(const std::string& place, const std::string& value, std::function<void()> then) {
    SDKCallBack::GuangGao([=](const std::string& result) {
        LogHelper::Log("guanggaochenggong    " + result);
        HostQueries::CallJavaFunction("onEvent", {"ClickAD", place, value});
        then();
    });
}

std::string Shop::spelled(std::int64_t seconds, int units) {
    struct Unit {
        std::int64_t seconds, bound;
        const char* name;
    };
    static constexpr Unit all[]{{86400, 100, "天"}, {3600, 24, "小时"}, {60, 60, "分"}, {1, 60, "秒"}};
    std::string text;
    for (const Unit& unit : all) {
        if (&unit < std::end(all) - units) continue;
        const std::string digits = std::to_string(std::max<std::int64_t>(seconds, 0) / unit.seconds % unit.bound);
        text += (digits.size() < 2 ? "0" : "") + digits + unit.name;
    }
    return text;
}

std::string Shop::nameOf(const ItemVo& item) {
    if (item.ItemType() != EnumItemType::Gem) return item.name();
    Ins_Gem gem;
    gem.typeId = item.typeId;
    return gem.name();
}
