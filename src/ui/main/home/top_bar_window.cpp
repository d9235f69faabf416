/*
 * Keeps the player's name, level and currencies on screen in two ways. Others can call the Refresh
 * methods to write at once, while frame() looks every half second and writes the amounts that
 * differ from the last ones seen. The type of message decides whether poll() follows Tili or
 * Lingli in the shared third place. Apart from that, the bar plays effects for things received,
 * and while shown it listens for changes of fighting power.
 */
#include "ui/main/home/top_bar_window.h"

#include "core/events/event_manager.h"
#include "core/log_helper.h"
#include "engine/clock.h"
#include "player/proxies/user_proxy.h"
#include "player/records/own.h"
#include "shell/dialogs/power_up_window.h"
#include "shell/resources/audio.h"
#include "shell/resources/icon_manager.h"

COMPONENT(UI_TopMessageWindow)

static constexpr const char *yuanbaoNum = "Panel/TopPanel/Yuanbao/Num", *goldNum = "Panel/TopPanel/Gold/Num",
                            *tiliNum = "Panel/TopPanel/Tili/Num", *lingliNum = "Panel/TopPanel/Lingzhi/Num",
                            *role = "Panel/TopPanel/Role", *effects = "Panel/ItemPanel/";
static constexpr int lingliItem = 6, bagSlots = 9;

static std::string tiliText() {
    return std::to_string(player().CurTili()) + "/" + std::to_string(player().GetTili_RecoverrMax());
}

void UI_TopMessageWindow::created() {
    Instance = this;
    // These match what RefreshRES() writes next, so poll() has nothing to do until an amount
    // changes. lastLingli stays at -1, which no count equals, so its first poll writes even a 0.
    lastYuanbao = player().baseInfo.cash;
    lastGold = player().baseInfo.gold;
    lastTili = player().CurTili();
    RefreshRES();
    RefreshName();
    RefreshHeadImg();
    showLevel();
    PanelHelper& windows = PanelHelper::Instance();
    // The buttons keep copies of this lambda. It refers to the PanelHelper itself, not to the
    // local name, and so still works after created() has returned.
    const auto exchange = [&windows](const char* note, int page) {
        LogHelper::Log(note);
        windows.ShowPanel("UI_2026ExchangeWindow", {}, page);
    };
    onClick("Panel/TopPanel/Yuanbao/AddButton", [=] { exchange("点击增加钻石", 2); });
    onClick("Panel/TopPanel/Gold/AddButton", [=] { exchange("点击增加金币", 1); });
    onClick("Panel/TopPanel/Tili/AddButton", [&windows] { windows.ShowPanel("UI_BuyTiliWindow"); });
    onClick("Panel/TopPanel/Role/ClickImage", [&windows] { windows.ShowPanel("UI_RoleInfoWindow"); });
}

void UI_TopMessageWindow::shown() {
    // Effects left visible from before would otherwise show again together with the bar.
    for (const char* effect : {"jinbi", "yuanbao", "tili", "beibao"}) hide(std::string(effects) + effect);
    RefreshTips();
    // Paired with hidden(): a hidden bar does not react to these events.
    EventManager::Subscribe(this, &UI_TopMessageWindow::ShowPower);
    UserProxy::CheckGuide();
}

void UI_TopMessageWindow::hidden() { EventManager::Unsubscribe(this, &UI_TopMessageWindow::ShowPower); }

void UI_TopMessageWindow::ShowPower(const FightPowerChangedEvent& event) {
    // A loss or an unchanged value shows nothing.
    if (event.OldFightPower < event.NewFightPower) UI_PowerUpWindow::Show(event.OldFightPower, event.ChangedValue(), 3);
}

void UI_TopMessageWindow::SetTopMessageType(TopMessageType type) {
    // poll() reads this too. The last amount of the type not shown stands still meanwhile, so a
    // change is noticed at the first poll after switching back.
    messageType = type;
    if (type != TopMessageType::TiLi && type != TopMessageType::LingLi) return;
    show("Panel/TopPanel/Tili", type == TopMessageType::TiLi);
    show("Panel/TopPanel/Lingzhi", type == TopMessageType::LingLi);
}

// Leaves out Lingli, which only poll() writes. The last amounts are not touched either, so the
// next poll may write the same number once more.
void UI_TopMessageWindow::RefreshRES() const {
    text(yuanbaoNum, player().baseInfo.cash);
    text(goldNum, player().baseInfo.gold);
    text(tiliNum, tiliText());
}

void UI_TopMessageWindow::RefreshTips() const { show("Panel/TopPanel/Role/Tips", UserProxy::isExistNewHeadImg()); }
void UI_TopMessageWindow::RefreshName() const { text("Panel/TopPanel/Role/RoleName", player().baseInfo.name); }

void UI_TopMessageWindow::RefreshHeadImg() const {
    IconManager::Instance().SetIcon(
        find<Image>("Panel/TopPanel/Role/BGImage/Mask/RoleIcon"), IconPrefixConst::RoleIcon, player().baseInfo.headImg);
}

void UI_TopMessageWindow::Jiandan() const {
    // Turns off only the background image; hiding the object would take the amounts, its children,
    // with it.
    find<Image>("Panel/TopPanel").drawn = false;
    hide(role);
}

void UI_TopMessageWindow::Fuza() const {
    find<Image>("Panel/TopPanel").drawn = true;
    show(role);
}

void UI_TopMessageWindow::showLevel() const {
    const auto& [xp, maxXp] = std::pair(player().baseInfo.xp, player().baseInfo.maxXp);
    // The filled part of the bar: 250 of 1000 gives 0.25. A maximum of 0 gives an empty bar
    // instead of a division by zero.
    find<Image>("Panel/TopPanel/Role/BGImage/SliderImage").amount = maxXp > 0 ? float(xp) / float(maxXp) : 0;
    text("Panel/TopPanel/Role/LVText", player().baseInfo.level);
}

void UI_TopMessageWindow::frame() {
    timer -= Clock::gameDelta();
    if (timer > 0) return;
    // Starts afresh instead of adding, so a long frame causes one poll and not several to catch
    // up.
    timer = 0.5f;
    poll();
}

void UI_TopMessageWindow::poll() {
    const auto follow = [&](int& last, int now, const char* path) {
        // Stores the new amount and compares the old one: with 100 seen last and 150 now, it
        // writes 150 and is quiet until the next change.
        if (std::exchange(last, now) != now) text(path, now);
    };
    follow(lastYuanbao, player().baseInfo.cash, yuanbaoNum);
    follow(lastGold, player().baseInfo.gold, goldNum);
    if (messageType != TopMessageType::TiLi) {
        const int* count = player().store.items.find(lingliItem);
        // An item that the player does not have is not found and counts as 0.
        follow(lastLingli, count ? *count : 0, lingliNum);
    } else if (std::exchange(lastTili, player().CurTili()) != player().CurTili()) {
        text(tiliNum, tiliText());
    }
    showLevel();
}

// Hidden and shown again, it plays from its start.
void UI_TopMessageWindow::restart(const std::string& effect) const {
    hide(effects + effect);
    show(effects + effect);
}

void UI_TopMessageWindow::GetGoldEffect() const {
    UIAudioManager::PlayUISound("huodeyuanbao");
    restart("jinbi");
}

void UI_TopMessageWindow::GetYuanbaoEffect() const {
    UIAudioManager::PlayUISound("huodeyuanbao");
    restart("yuanbao");
}

void UI_TopMessageWindow::ResetBeibao() const {
    // Slots keep their icon and stay visible until this call, so it belongs before the
    // SetBeibaoEffect() calls of a new set; GetBeibaoEffect() then plays them all through their
    // parent.
    for (int slot = 1; slot <= bagSlots; ++slot) hide(effects + ("beibao/" + std::to_string(slot)));
}

void UI_TopMessageWindow::SetBeibaoEffect(int index, const std::string& icon) const {
    // Slots count from 1. A tenth item is left out without notice.
    if (index < 1 || index > bagSlots) return;
    const std::string slot = effects + ("beibao/" + std::to_string(index));
    show(slot);
    IconManager::Instance().SetIcon(find<Image>(slot), IconPrefixConst::ItemIcon, icon);
}
